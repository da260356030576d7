import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { today } from '../days.ts';
import { refuse } from '../handler.ts';
import { addAndShowItems } from '../handlers/bagItems.ts';
import { type Player, playerData } from '../Players.ts';
import { rewardOf } from '../rewards.ts';
import { isSoldOut } from '../sales/giftSales.ts';
import { ActivityError } from '../tables/activityErrors.ts';

const { ActTypeThreeDaysGift, ActTypeSurpriseGift } = ActiveType;
const SURPRISE = 83001;
const PRIZES = [115001, 115002, 115003, 115004];
const GRAND_PRIZE_INDEX = 3;

export const activities: LocalActivity[] = [
  { act_id: 1883, act_type: ActTypeSurpriseGift, act_name: '惊喜礼包', scenes: [999, 5] },
  { act_id: 1915, act_type: ActTypeThreeDaysGift, act_name: '三日好礼', scenes: [999, 5] },
];

/**
 * State of each reward: 0 not earned, 1 claimable, 2 claimed. The first day only requires a login, the next two require
 * playing a hand. The last reward is claimable once the others have been claimed.
 */
const rewardStateOf = (player: Player) =>
  playerData(player, 'threeDays', () => ({ since: today(), states: [1, 0, 0, 0] }));
const daysSinceStart = (player: Player) => today() - rewardStateOf(player).since;

export const kinds: ActivityKinds = {
  [ActTypeSurpriseGift]: {
    data: () => ({ goods_id: SURPRISE, extra_reward_id: 83100 }),
    isGone: (player) => isSoldOut(player, SURPRISE),
  },
  [ActTypeThreeDaysGift]: {
    data: (player) => {
      const [one, two, three, grand] = rewardStateOf(player).states;
      return {
        user_info: {
          day_num: daysSinceStart(player) + 1,
          day_one_receive_status: one,
          day_two_receive_status: two,
          day_three_receive_status: three,
          big_reward_receive_statue: grand,
        },
        prize_confs: PRIZES.map((prize_id, index) => ({ day_num: index + 1, prize_id })),
      };
    },
    isGone: (player) =>
      daysSinceStart(player) > GRAND_PRIZE_INDEX || rewardStateOf(player).states[GRAND_PRIZE_INDEX] === 2,
    claimable: (player) => rewardStateOf(player).states.filter((state) => state === 1).length,
    played: (_, player) => {
      const { states } = rewardStateOf(player);
      const day = daysSinceStart(player);
      if (day < GRAND_PRIZE_INDEX && !states[day]) states[day] = 1;
    },
    claim: (hall, player, { day_index = 0 }) => {
      const { states } = rewardStateOf(player);
      const index = day_index - 1;
      if (states[index] !== 1) return refuse(ActivityError.NOTHING_TO_CLAIM);
      states[index] = 2;
      if (states.slice(0, GRAND_PRIZE_INDEX).every((state) => state === 2) && !states[GRAND_PRIZE_INDEX])
        states[GRAND_PRIZE_INDEX] = 1;
      addAndShowItems(hall, player, rewardOf(PRIZES[index]));
      return {};
    },
  },
};
