/*
 * Sells packs for a player's first payment and runs a gift that pays out over three days. Of the
 * two single packs, at most one is due: which one depends on whether the player registered today,
 * and neither is after a top-up. For the three-day gift, `sold` opens the stored state,
 * `dayStateOf` derives the state of each day from it, and `claim` moves it on by one day. The
 * data, the red dot count and the claim check all use `dayStateOf`, so they agree on what can be
 * taken.
 */
import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { ClaimState, claimStateOf } from '../../src/core/wire/ClaimState.ts';
import type { FirstDays } from '../../src/hall/activities/gifts/first/firstDays.ts';
import type { LabelledPack } from '../../src/hall/activities/gifts/first/firstPack.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { dayOf, today } from '../days.ts';
import { refuse } from '../handler.ts';
import { addAndShowItems } from '../handlers/bagItems.ts';
import { hasToppedUp } from '../handlers/orders.ts';
import { COINS, DIAMONDS, DOUBLE_CARD } from '../items.ts';
import { type Player, playerData } from '../Players.ts';
import { isSoldOut } from '../sales/giftSales.ts';
import { ActivityError } from '../tables/activityErrors.ts';

const { ActTypeFirstPay, ActTypeFirstPayGift } = ActiveType;
/** Ids of the activities that sell a pack for the player's first payment. */
const NEWCOMER_OFFER = 1830;
const LABELLED_OFFER = 2830;
/** A button next to the hall's games sells `NEWCOMER_GOODS` on the player's first day, then `LABELLED_GOODS`. */
const NEWCOMER_GOODS = 30001;
const LABELLED_GOODS = 30002;
/** The goods whose purchase starts the three-day gift. */
const THREE_DAY_GOODS = 50001;

const REWARDS = {
  1: [{ id: COINS, num: 20000, day_title: '当日可领' }],
  2: [{ id: DOUBLE_CARD, num: 3, day_title: '次日可领' }],
  3: [
    { id: DIAMONDS, num: 30, day_title: '第三日可领' },
    { id: COINS, num: 30000 },
  ],
};
type Day = keyof typeof REWARDS;
/**
 * Must match the keys of `REWARDS`. A day added only there would be neither claimable nor listed
 * in `take_day`, and the gift would be gone before it.
 */
const DAYS = [1, 2, 3] as const;

/**
 * Days are claimed in order, so a count is enough: with `taken` at 2, days 1 and 2 are claimed and
 * day 3 is next.
 */
interface GiftState {
  /** How many days of the three-day gift the player has claimed, and the date of the last claim. */
  taken: number;
  last: number;
  isOpen: boolean;
}
const giftOf = (player: Player) =>
  playerData<GiftState>(player, 'firstPayGift', () => ({ taken: 0, last: 0, isOpen: false }));

/** Returns the state of a day's reward in the three-day gift. Players can claim one reward per day, in order. */
function dayStateOf(player: Player, day: Day): ClaimState {
  const { taken, last, isOpen } = giftOf(player);
  // After day 1 is claimed, `taken` is 1 and `last` is today, so day 2 is next but not reached
  // until the date changes. Only a claim on the same date blocks the next one, so a player who
  // stays away for a week still continues with day 2.
  const isNextDay = day === taken + 1 && last !== today();
  return claimStateOf({ isReached: isOpen && isNextDay, isClaimed: day <= taken });
}
const isAnyDayClaimable = (player: Player) => DAYS.some((day) => dayStateOf(player, day) === ClaimState.CLAIMABLE);

const isNew = ({ register_time }: Player) => dayOf(register_time) === today();

export const activities: LocalActivity[] = [
  {
    act_id: 1003,
    act_type: ActTypeFirstPayGift,
    act_name: '首充礼包',
    scenes: ['HALL', 'COIN_LOBBY', 'MISSING_DIAMONDS'],
    // Buying the gift can itself count as a top-up, so an open gift stays due regardless;
    // otherwise the buyer couldn't get to the rewards.
    isDue: (player) => giftOf(player).isOpen || !hasToppedUp(player),
  },
  {
    act_id: NEWCOMER_OFFER,
    act_type: ActTypeFirstPay,
    act_name: '首充礼包',
    scenes: ['ACTIVITY_CENTRE', 'HALL_TOP_RIGHT'],
    isDue: (player) => !hasToppedUp(player) && isNew(player),
  },
  {
    act_id: LABELLED_OFFER,
    act_type: ActTypeFirstPay,
    act_name: '首充豪礼',
    scenes: ['ACTIVITY_CENTRE', 'HALL_TOP_RIGHT'],
    isDue: (player) => !hasToppedUp(player) && !isNew(player),
  },
];

export const kinds: ActivityKinds = {
  [ActTypeFirstPay]: {
    data: (_, { act_id }): LabelledPack =>
      act_id === NEWCOMER_OFFER
        ? { shop_id: NEWCOMER_GOODS, url: 'animation' }
        : {
            shop_id: LABELLED_GOODS,
            url: '',
            label: [
              { label_num: 1, label_text: '稀有' },
              { label_num: 3, label_text: '超值' },
            ],
          },
    isGone: (player, { act_id }) => isSoldOut(player, act_id === NEWCOMER_OFFER ? NEWCOMER_GOODS : LABELLED_GOODS),
  },
  [ActTypeFirstPayGift]: {
    data: (player): FirstDays => ({
      activity_title: '首充三日礼',
      special: THREE_DAY_GOODS,
      take_special: giftOf(player).isOpen ? 2 : 0,
      join_method: 2,
      share: 0,
      see_sd: 0,
      activate: Number(giftOf(player).isOpen),
      take_day: Object.fromEntries(DAYS.map((day) => [day, dayStateOf(player, day)])),
      reward: REWARDS,
    }),
    claimable: (player) => Number(isAnyDayClaimable(player)),
    // Hides the gift for the rest of the day after a claim. Before the purchase `isOpen` is false,
    // so the offer to buy it still shows.
    isOver: (player) => giftOf(player).isOpen && !isAnyDayClaimable(player),
    isGone: (player) => giftOf(player).taken === DAYS.length,
    claim: (hall, player, { day_index = 0 }) => {
      const day = day_index as Day;
      // The cast checks nothing at run time, so `DAYS` has to. After all three claims, day 4 would
      // pass `dayStateOf` on a later date because 4 is `taken` + 1, and `REWARDS` has no entry for
      // it. The default of 0 is refused too.
      const isClaimable = DAYS.includes(day) && dayStateOf(player, day) === ClaimState.CLAIMABLE;
      if (!isClaimable) return refuse(ActivityError.NOTHING_TO_CLAIM);

      Object.assign(giftOf(player), { taken: day, last: today() });
      const reward = REWARDS[day].map(({ id, num }) => ({ prop_id: id, prop_num: num }));
      addAndShowItems(hall, player, reward);

      return {};
    },
    sold: (_, player, { goods_id }) => {
      if (goods_id === THREE_DAY_GOODS) giftOf(player).isOpen = true;
    },
  },
};
