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
const GRAND = 3;

export const activities: LocalActivity[] = [
  { act_id: 1883, act_type: ActTypeSurpriseGift, act_name: '惊喜礼包', scenes: [999, 5] },
  { act_id: 1915, act_type: ActTypeThreeDaysGift, act_name: '三日好礼', scenes: [999, 5] },
];

/**
 * State of each reward: 0 not earned, 1 claimable, 2 claimed. The first day only requires a login, the next two require
 * playing a hand. The last reward is claimable once the others have been claimed.
 */
const daysOf = (player: Player) => playerData(player, 'threeDays', () => ({ since: today(), states: [1, 0, 0, 0] }));
const dayOf = (player: Player) => today() - daysOf(player).since;

export const kinds: ActivityKinds = {
  [ActTypeSurpriseGift]: {
    data: () => ({ goods_id: SURPRISE, extra_reward_id: 83100 }),
    isGone: (player) => isSoldOut(player, SURPRISE),
  },
  [ActTypeThreeDaysGift]: {
    data: (player) => {
      const [one, two, three, grand] = daysOf(player).states;
      return {
        user_info: {
          day_num: dayOf(player) + 1,
          day_one_receive_status: one,
          day_two_receive_status: two,
          day_three_receive_status: three,
          big_reward_receive_statue: grand,
        },
        prize_confs: PRIZES.map((prize_id, at) => ({ day_num: at + 1, prize_id })),
      };
    },
    isGone: (player) => dayOf(player) > GRAND || daysOf(player).states[GRAND] === 2,
    claimable: (player) => daysOf(player).states.filter((state) => state === 1).length,
    played: (_, player) => {
      const { states } = daysOf(player);
      const day = dayOf(player);
      if (day < GRAND && !states[day]) states[day] = 1;
    },
    claim: (hall, player, { day_index = 0 }) => {
      const { states } = daysOf(player);
      const at = day_index - 1;
      if (states[at] !== 1) return refuse(ActivityError.NOTHING_TO_CLAIM);
      states[at] = 2;
      if (states.slice(0, GRAND).every((state) => state === 2) && !states[GRAND]) states[GRAND] = 1;
      addAndShowItems(hall, player, rewardOf(PRIZES[at]));
      return {};
    },
  },
};
