/*
 * Gives a login reward for four time slots of the day, which a player claims one by one. `dataOf`
 * builds what the window shows, and `isClaimable` passes the same data to the client's own
 * `slotState`, so the hall and the window judge a slot by one rule. The ids of claimed slots are
 * the stored state behind this: a claim adds to them, and they start empty again each day.
 */
import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { PayMethod } from '../../src/hall/activities/signIn/sevenDays.ts';
import { slotState, type TimeLoginData } from '../../src/hall/activities/signIn/timeSlots.ts';
import { dayNumber } from '../../src/hall/activities/signIn/vipDigits.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { dailyPlayerData } from '../days.ts';
import { refuse } from '../handler.ts';
import { addItems } from '../handlers/bagItems.ts';
import { type Player, seconds } from '../Players.ts';
import { multiplyProps, rewardOf } from '../rewards.ts';
import { ActivityError } from '../tables/activityErrors.ts';

const { ActTypeTimeLogin: act_type } = ActiveType;
const AD_MULTIPLIER = 2;
const SLOTS = [
  { id: 1, stime: '06:00', etime: '12:00', reward: 401 },
  { id: 2, stime: '12:00', etime: '17:00', reward: 402 },
  { id: 3, stime: '17:00', etime: '21:00', reward: 407 },
  { id: 4, stime: '21:00', etime: '24:00', reward: 405 },
];

/** The times of day whose login reward the player has claimed today, as ids of time slots. */
const claimedSlots = (player: Player): number[] => dailyPlayerData(player, 'timeLogin', () => ({ slots: [] })).slots;

const dataOf = (player: Player): TimeLoginData => ({
  prize_list: SLOTS.map(({ reward, ...slot }) => ({ ...slot, prop: rewardOf(reward) })),
  today: dayNumber(1000 * seconds()),
  receive_step: claimedSlots(player),
  reissue_type: PayMethod.ADVERT,
  times_type: PayMethod.ADVERT,
  times_num: AD_MULTIPLIER,
});

/**
 * An id without a slot yields false, such as the 0 that `claim` assumes if the request has no
 * `prize_id`.
 */
const isClaimable = (player: Player, id: number) => {
  const data = dataOf(player);
  const slot = data.prize_list.find((other) => other.id === id);
  return !!slot && ['open', 'late'].includes(slotState(data, slot, 1000 * seconds()));
};

export const activities: LocalActivity[] = [
  { act_id: 1077, act_type, act_name: '限时登录', scenes: ['HALL', 'FREE_COINS'] },
];

export const kinds: ActivityKinds = {
  [act_type]: {
    data: dataOf,
    claimable: (player) => SLOTS.filter(({ id }) => isClaimable(player, id)).length,
    // Comparing lengths relies on no id being stored twice, so `claim` checks the slot before it
    // adds one.
    isOver: (player) => claimedSlots(player).length === SLOTS.length,
    claim: (hall, player, { prize_id = 0, double_reward }) => {
      if (!isClaimable(player, prize_id)) return refuse(ActivityError.NOTHING_TO_CLAIM);
      // The push must reach the stored list, so `claimedSlots` may not return a copy.
      claimedSlots(player).push(prize_id);
      const props = rewardOf(SLOTS.find(({ id }) => id === prize_id)?.reward);
      const reward_new = multiplyProps(props, double_reward ? AD_MULTIPLIER : 1);
      addItems(hall, player, reward_new);
      return { reward_new };
    },
  },
};
