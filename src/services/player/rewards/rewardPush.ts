import { D } from '../../../core/config/D.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { navTo } from '../../../core/tools/navigation.ts';
import { groupNumbers } from '../../../core/tools/objects.ts';
import { watchAd } from '../../../core/tools/watchAd.ts';
import { hub } from '../../../hub.ts';
import { AdSceneType } from '../../../net/adverts/AdSceneType.ts';
import { request } from '../../../net/request.ts';
import { SharePointType } from '../../../net/share/SharePointType.ts';
import { UI_CONFIG } from '../../../ui/forms/UI_CONFIG.ts';
import type { Prop } from '../items.ts';
import { type Popup, type PopupStep, popup } from '../PopupQueue.ts';
import { closing, type PopupButton } from './buttons.ts';
import type { Reward } from './rewards.ts';
import { FORM, popupWith } from './UiPropRewards.ts';
import { vipPopup } from './UiPropRewards_Vip.ts';
import { panicPopup } from './uiPanicReward.ts';

declare module '../../../core/tools/navigation.ts' {
  interface SystemUIRow {
    /** What a button that leads there says. */
    des?: string | null;
  }
}

/** Push 5700. */
export interface RewardPush {
  window_type: number;
  data?: Prop[];
  extra_compensate?: (Prop & { origin_prop_id: number })[];
  /** What the popup offers besides closing it, with a value for each: a multiple, or a place to go to. */
  reward_type?: number[];
  reward_multiple?: number[];
  act_id?: number;
  act_type?: number;
  reward_time?: number;
}

const PAGE = 10;
/** Each reward of this window stays for itself. */
const DRAWN = 80;

/** Windows other than the general one, by `window_type`. */
const WINDOWS: Record<number, ((data: { props: Reward[] }, isReplaced: boolean) => Popup) | undefined> = {
  78: vipPopup,
  79: vipPopup,
  [DRAWN]: panicPopup,
  81: windowOf('UiQslPropReward'),
  83: (data, isReplaced) => {
    eventMananger.sendEvent(EventName.on_qsl_buy);
    eventMananger.sendEvent(EventName.on_qsl_refreshexp);
    return popupWith(data, [], isReplaced);
  },
  250: windowOf('uiSnipeSubsidy'),
};

/** The window of a feature; while there is none the general one tells of the reward. */
function windowOf(form: string): NonNullable<(typeof WINDOWS)[number]> {
  return (data, isReplaced) =>
    UI_CONFIG[form] ? popup(form, (own: any) => own.show(data)) : popupWith(data, [], isReplaced);
}

/** What a button offers besides closing, by `reward_type`: the reward many times over, or a place to go to. */
const OFFERS: Record<number, ((value: number, multiply: () => void) => PopupButton) | undefined> = {
  2: (value, multiply) => closing(FORM, 'adConfirmBtn', () => watchAd(AdSceneType.ad_28, multiply), `${value}倍领取`),
  3: (value, multiply) => {
    const share = () => hub.shareHelper.doShare(SharePointType.type_39, {}, multiply);
    return closing(FORM, 'shareConfirmBtn', share, `${value}倍领取`);
  },
  4: (value) => closing(FORM, 'gotoBtn', () => navTo(value), D.systemUI[value]?.des ?? undefined),
};

/** The popups that show what was pushed. */
export function stepsOf(push: RewardPush): PopupStep[] {
  return pagesOf(push).map((props) => () => popupOf(props, push));
}

export function pagesOf({ window_type, data, extra_compensate }: RewardPush): Reward[][] {
  const rewards: Reward[] = window_type === DRAWN ? (data ?? []) : summed(data ?? []);
  return groupNumbers(
    rewards.map((reward) => replaced(reward, extra_compensate ?? [])),
    PAGE,
  );
}

/** All of one item together, by item id. */
function summed(props: Prop[]): Prop[] {
  const sums = new Map<number, number>();
  for (const { prop_id, prop_num } of props) sums.set(prop_id, (sums.get(prop_id) ?? 0) + Number(prop_num));
  return Array.from(sums, ([prop_id, prop_num]) => ({ prop_id, prop_num })).sort((a, b) => a.prop_id - b.prop_id);
}

function replaced({ prop_id, prop_num }: Prop, compensations: NonNullable<RewardPush['extra_compensate']>): Reward {
  const other = compensations.find(({ origin_prop_id }) => origin_prop_id === prop_id);
  if (!other) return { prop_id, prop_num };
  return { prop_id, prop_num, replacement: { prop_id: other.prop_id, prop_num: other.prop_num } };
}

/** Asked when the popup's turn has come, as the summon window may be open by then. */
export function popupOf(props: Reward[], push: RewardPush): Popup {
  const isReplaced = !!push.extra_compensate?.length;
  if (globalData.isSummonOpened) return panicPopup({ props });
  const window = push.reward_type ? undefined : WINDOWS[push.window_type];
  return window ? window({ props }, isReplaced) : popupWith({ props }, offersOf(push), isReplaced);
}

function offersOf(push: RewardPush): PopupButton[] {
  return (push.reward_type ?? []).flatMap((type, at) => {
    const value = push.reward_multiple?.[at] ?? 0;
    const offer = OFFERS[type];
    return offer ? [offer(value, () => getMulReward(push, type, value))] : [];
  });
}

/** The rest of the reward comes as a push of its own. */
function getMulReward(
  { act_id, act_type, reward_time }: RewardPush,
  reward_type: number,
  reward_multiple: number,
): void {
  void request(108025, { act_id, act_type, reward_multiple, reward_time, push_client: 1, reward_type });
}
