import { D } from '../../../core/config/D.ts';
import { navTo } from '../../../core/tools/navigation.ts';
import { successOrShowRefusal } from '../../../core/tools/replies.ts';
import { watchAd } from '../../../core/tools/watchAd.ts';
import type { RewardOptions } from '../../../core/wire/hall/bag.ts';
import { Hall } from '../../../core/wire/hallMessages.ts';
import { hub } from '../../../hub.ts';
import { AdSceneType } from '../../../net/adverts/AdSceneType.ts';
import { request } from '../../../net/request.ts';
import { SharePointType } from '../../../net/share/SharePointType.ts';
import { closeFormButton, type PopupButton, REWARD_FORM } from './buttons.ts';
import type { PopupData } from './UiPropRewards.ts';

declare module '../../../core/tools/navigation.ts' {
  interface SystemUIRow {
    /** Label of the buttons that open this place. */
    des?: string | null;
  }
}

type ButtonArguments = [node: PopupButton['node'], run: () => void, label?: string];

/** Buttons in addition to the close button, by `reward_type`. They multiply the reward or open another place. */
const OFFERS: Record<number, ((value: number, multiply: () => void, data: PopupData) => ButtonArguments) | undefined> =
  {
    2: (value, multiply, { adCallback = () => watchAd(AdSceneType.ad_28, multiply) }) => [
      'adConfirmBtn',
      adCallback,
      `${value}倍领取`,
    ],
    3: (value, multiply, { shareCallback = () => hub.shareHelper.doShare(SharePointType.type_39, {}, multiply) }) => [
      'shareConfirmBtn',
      shareCallback,
      `${value}倍领取`,
    ],
    4: (value, _multiply, { gotoCallback = () => navTo(value) }) => [
      'gotoBtn',
      gotoCallback,
      D.systemUI[value]?.des ?? undefined,
    ],
  };

/** Creates the buttons for the offers. */
export function offersOf(options: RewardOptions, data: PopupData): PopupButton[] {
  const { act_id, act_type, reward_time, reward_type: types = [], reward_multiple: values = [] } = options;
  return types.flatMap((reward_type, index) => {
    const reward_multiple = values[index] ?? 0;
    // With `push_client`, the rest of the reward arrives as a separate push message.
    const fields = { act_id, act_type, reward_multiple, reward_time, push_client: 1, reward_type };
    const multiply = async () =>
      void successOrShowRefusal(await request(Hall.multiplyReward, fields, { spends: true }));
    const button = OFFERS[reward_type]?.(reward_multiple, () => void multiply(), data);
    return button ? [closeFormButton(data.window?.form ?? REWARD_FORM, ...button)] : [];
  });
}
