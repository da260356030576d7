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
/** The window type for drawn rewards, which are neither added up nor sorted. */
const DRAWN_WINDOW_TYPE = 80;

/** Windows that replace the general popup, by `window_type`. */
const POPUPS_BY_TYPE: Record<number, ((data: { props: Reward[] }, isReplaced: boolean) => Popup) | undefined> = {
  78: vipPopup,
  79: vipPopup,
  [DRAWN_WINDOW_TYPE]: panicPopup,
  81: windowOf('UiQslPropReward'),
  83: (data, isReplaced) => {
    eventMananger.sendEvent(EventName.on_qsl_buy);
    eventMananger.sendEvent(EventName.on_qsl_refreshexp);
    return popupWith(data, [], isReplaced);
  },
  250: windowOf('uiSnipeSubsidy'),
};

/** Returns the feature's own window, or the general popup if that window isn't registered. */
function windowOf(form: 'UiQslPropReward' | 'uiSnipeSubsidy'): NonNullable<(typeof POPUPS_BY_TYPE)[number]> {
  return (data, isReplaced) =>
    UI_CONFIG[form] ? popup(form, (openedForm) => openedForm.show(data)) : popupWith(data, [], isReplaced);
}

/** Returns the popups that show the rewards of a push message. */
export function stepsOf(push: RewardPush): PopupStep[] {
  return pagesOf(push).map((props) => () => popupOf(props, push));
}

export function pagesOf({ window_type, data, extra_compensate }: RewardPush): Reward[][] {
  const props = data ?? [];
  const rewards: Reward[] =
    window_type === DRAWN_WINDOW_TYPE ? props : mergeProps(props).sort((a, b) => a.prop_id - b.prop_id);
  return groupNumbers(
    rewards.map((reward) => withReplacement(reward, extra_compensate ?? [])),
    PAGE_SIZE,
  );
}

function withReplacement(
  { prop_id, prop_num }: Prop,
  compensations: NonNullable<RewardPush['extra_compensate']>,
): Reward {
  const compensation = compensations.find(({ origin_prop_id }) => origin_prop_id === prop_id);
  if (!compensation) return { prop_id, prop_num };
  return { prop_id, prop_num, replacement: { prop_id: compensation.prop_id, prop_num: compensation.prop_num } };
}

/** Called only when the popup is about to open, because the summon window may have opened by then. */
export function popupOf(props: Reward[], push: RewardPush): Popup {
  const isReplaced = !!push.extra_compensate?.length;
  if (globalData.isSummonOpened) return panicPopup({ props });
  const window = push.reward_type?.length ? undefined : POPUPS_BY_TYPE[push.window_type];
  return window ? window({ props }, isReplaced) : popupWith({ props }, offersOf(push, { props }), isReplaced);
}
