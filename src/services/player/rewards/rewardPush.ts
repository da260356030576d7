import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { groupNumbers } from '../../../core/tools/objects.ts';
import type { RewardPush } from '../../../core/wire/hall/bag.ts';
import type { Prop } from '../../../core/wire/Prop.ts';
import { UI_CONFIG } from '../../../ui/forms/UI_CONFIG.ts';
import { mergeProps } from '../items.ts';
import { type Popup, type PopupStep, popup } from '../PopupQueue.ts';
import { offersOf } from './offers.ts';
import type { Reward } from './rewards.ts';
import { popupWith } from './UiPropRewards.ts';
import { vipPopup } from './UiPropRewards_Vip.ts';
import { panicPopup } from './uiPanicReward.ts';

declare module '../../../core/events/Events.ts' {
  interface Events {
    on_qsl_buy: [];
    on_qsl_refreshexp: [];
  }
}

const PAGE_SIZE = 10;
/**
 * Values of `window_type`, which selects the popup that shows the received items. All other values open the general
 * popup.
 */
const WindowType = {
  DAILY_TOP_UP: 78,
  /** Opens the same popup as `DAILY_TOP_UP`. */
  OTHER_TOP_UP: 79,
  /** Items won in a prize draw. They are neither added up nor sorted. */
  DRAWN: 80,
  SEASON_PASS: 81,
  /** Sent when the player has bought the season pass. The received items appear in the general popup. */
  SEASON_PASS_BOUGHT: 83,
  STREAMER_HUNT: 250,
} as const;

/** Functions that create the popup for received items, by `window_type`. */
const POPUPS_BY_TYPE: Record<number, ((data: { props: Reward[] }, isReplaced: boolean) => Popup) | undefined> = {
  [WindowType.DAILY_TOP_UP]: vipPopup,
  [WindowType.OTHER_TOP_UP]: vipPopup,
  [WindowType.DRAWN]: panicPopup,
  [WindowType.SEASON_PASS]: windowOf('UiQslPropReward'),
  [WindowType.SEASON_PASS_BOUGHT]: (data, isReplaced) => {
    eventMananger.sendEvent(EventName.on_qsl_buy);
    eventMananger.sendEvent(EventName.on_qsl_refreshexp);
    return popupWith(data, [], isReplaced);
  },
  [WindowType.STREAMER_HUNT]: windowOf('uiSnipeSubsidy'),
};

/** Returns a function that creates a popup in this window, or in the general one if this window isn't registered. */
function windowOf(form: 'UiQslPropReward' | 'uiSnipeSubsidy'): NonNullable<(typeof POPUPS_BY_TYPE)[number]> {
  return (data, isReplaced) => {
    if (!UI_CONFIG[form]) return popupWith(data, [], isReplaced);
    return popup(form, (openedForm) => openedForm.show(data));
  };
}

/** Returns the popups that show the items of a push message. */
export function stepsOf(push: RewardPush): PopupStep[] {
  return pagesOf(push).map((props) => () => popupOf(props, push));
}

/**
 * Splits received items into pages for the popups. Items from a prize draw stay as they are. For all others, duplicates
 * are added up and the items are sorted by id.
 */
export function pagesOf({ window_type, data, extra_compensate }: RewardPush): Reward[][] {
  const props = data ?? [];
  const isDrawn = window_type === WindowType.DRAWN;
  const listedProps = isDrawn ? props : mergeProps(props).sort((a, b) => a.prop_id - b.prop_id);
  const rewards = listedProps.map((prop) => withReplacement(prop, extra_compensate ?? []));
  return groupNumbers(rewards, PAGE_SIZE);
}

/** Adds what the player has received instead of an item that they already own. */
function withReplacement(
  { prop_id, prop_num }: Prop,
  compensations: NonNullable<RewardPush['extra_compensate']>,
): Reward {
  const compensation = compensations.find(({ origin_prop_id }) => origin_prop_id === prop_id);
  if (!compensation) return { prop_id, prop_num };

  const replacement = { prop_id: compensation.prop_id, prop_num: compensation.prop_num };
  return { prop_id, prop_num, replacement };
}

/**
 * Returns the popup for a page of received items. Called only when the popup is about to open, because its kind depends
 * on whether the window of the prize draw is open then.
 */
export function popupOf(props: Reward[], push: RewardPush): Popup {
  if (globalData.isSummonOpened) return panicPopup({ props });

  const isReplaced = !!push.extra_compensate?.length;
  // Only the general popup has buttons for additional offers.
  const hasOffers = !!push.reward_type?.length;
  if (hasOffers) return popupWith({ props }, offersOf(push, { props }), isReplaced);

  const createSpecialPopup = POPUPS_BY_TYPE[push.window_type];
  return createSpecialPopup ? createSpecialPopup({ props }, isReplaced) : popupWith({ props }, [], isReplaced);
}
