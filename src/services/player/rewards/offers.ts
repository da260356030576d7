import { D } from '../../../core/config/D.ts';
import { navTo } from '../../../core/tools/navigation.ts';
import { watchAd } from '../../../core/tools/watchAd.ts';
import { hub } from '../../../hub.ts';
import { AdSceneType } from '../../../net/adverts/AdSceneType.ts';
import { request } from '../../../net/request.ts';
import { SharePointType } from '../../../net/share/SharePointType.ts';
import { doneOrTold } from '../../shared/replies.ts';
import { closing, FORM, type PopupButton } from './buttons.ts';
import type { PopupData } from './UiPropRewards.ts';

declare module '../../../core/tools/navigation.ts' {
  interface SystemUIRow {
    /** What a button that leads there says. */
    des?: string | null;
  }
}

/** What the server offers with a reward. */
export interface RewardOptions {
  /** Each with a value: a multiple, or a place to go to. */
  reward_type?: number[];
  reward_multiple?: number[];
  act_id?: number;
  act_type?: number;
  reward_time?: number;
}

type Button = [node: PopupButton['node'], run: () => void, label?: string];

/** What a button offers besides closing, by `reward_type`: the reward many times over, or a place to go to. */
const OFFERS: Record<number, ((value: number, multiply: () => void, data: PopupData) => Button) | undefined> = {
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

/** The buttons for it. */
export function offersOf(options: RewardOptions, data: PopupData): PopupButton[] {
  const { act_id, act_type, reward_time, reward_type: types = [], reward_multiple: values = [] } = options;
  return types.flatMap((reward_type, at) => {
    const reward_multiple = values[at] ?? 0;
    // The rest of the reward comes as a push of its own.
    const more = { act_id, act_type, reward_multiple, reward_time, push_client: 1, reward_type };
    const multiply = async () => void doneOrTold(await request(108025, more, { spends: true }));
    const button = OFFERS[reward_type]?.(reward_multiple, () => void multiply(), data);
    return button ? [closing(data.window?.form ?? FORM, ...button)] : [];
  });
}
