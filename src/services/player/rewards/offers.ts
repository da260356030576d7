import { D } from '../../../core/config/D.ts';
import { navTo } from '../../../core/tools/navigation.ts';
import { successOrShowRefusal } from '../../../core/tools/replies.ts';
import { canShare, shareFor } from '../../../core/tools/shareFor.ts';
import { watchAd } from '../../../core/tools/watchAd.ts';
import type { RewardOptions } from '../../../core/wire/hall/bag.ts';
import { Hall } from '../../../core/wire/hallMessages.ts';
import { AdSceneType } from '../../../net/commercials/AdSceneType.ts';
import { request } from '../../../net/request.ts';
import { SharePointType } from '../../../net/share/SharePointType.ts';
import { closeFormButton, type PopupButton, REWARD_FORM } from './buttons.ts';
import type { PopupData } from './UiPropRewards.ts';

declare module '../../../core/tools/navigation.ts' {
  interface SystemUIRow {
    /** Label of the buttons that open this window or place. */
    des?: string | null;
  }
}

/**
 * Values of `reward_type`: additional offers in the popup for received items. Players who watch an advertisement or
 * share get the items several times.
 */
const OfferType = { WATCH_ADVERT: 2, SHARE: 3, OPEN_PLACE: 4 } as const;
const SHARE_WAY = { point: SharePointType.type_39 };

interface OfferButton {
  node: PopupButton['node'];
  label?: string;
  run(): void;
}

/**
 * Creates the button for an additional offer. `value` is the factor by which the received items are multiplied or, for
 * `OPEN_PLACE`, the id of the window to open. If `data` contains a callback for the button, it replaces the usual
 * action.
 */
type CreateButton = (value: number, multiply: () => void, data: PopupData) => OfferButton;

const OFFERS: Record<number, CreateButton | undefined> = {
  [OfferType.WATCH_ADVERT]: (factor, multiply, { adCallback }) => ({
    node: 'adConfirmBtn',
    label: `${factor}倍领取`,
    run: adCallback ?? (() => watchAd(AdSceneType.ad_28, multiply)),
  }),
  [OfferType.SHARE]: (factor, multiply, { shareCallback }) => ({
    node: 'shareConfirmBtn',
    label: `${factor}倍领取`,
    run: shareCallback ?? (() => shareFor({ isValid: true }, SHARE_WAY, multiply)),
  }),
  [OfferType.OPEN_PLACE]: (place, _multiply, { gotoCallback }) => ({
    node: 'gotoBtn',
    label: D.systemUI[place]?.des ?? undefined,
    run: gotoCallback ?? (() => navTo(place)),
  }),
};

/** Requests the received items again, so that the player gets them `factor` times in total. */
async function multiplyItems(options: RewardOptions, reward_type: number, factor: number): Promise<void> {
  const { act_id, act_type, reward_time } = options;
  // With `push_client`, the additional items arrive as a separate push message.
  const fields = { act_id, act_type, reward_multiple: factor, reward_time, push_client: 1, reward_type };
  successOrShowRefusal(await request(Hall.multiplyReward, fields, { spends: true }));
}

/** Creates the buttons for the additional offers that the server sends with received items. */
export function offersOf(options: RewardOptions, data: PopupData): PopupButton[] {
  // The server sends the types of the offers in one list, and their values in another.
  const { reward_type: types = [], reward_multiple: values = [] } = options;
  const form = data.window?.form ?? REWARD_FORM;

  const buttons: PopupButton[] = [];
  for (const [index, type] of types.entries()) {
    const createButton = OFFERS[type];
    const cannotShare = type === OfferType.SHARE && !data.shareCallback && !canShare(SHARE_WAY);
    if (!createButton || cannotShare) continue;

    const value = values[index] ?? 0;
    const multiply = () => void multiplyItems(options, type, value);
    const { node, run, label } = createButton(value, multiply, data);
    buttons.push(closeFormButton(form, node, run, label));
  }

  return buttons;
}
