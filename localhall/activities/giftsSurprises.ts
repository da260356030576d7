import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { ClaimState } from '../../src/core/wire/ClaimState.ts';
import type { ThreeDaysData } from '../../src/hall/activities/gifts/surprises/threeDays.ts';
import type { SurpriseData } from '../../src/hall/activities/gifts/surprises/uiactsurprisegift.ts';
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
/** The ids of the prizes of the three-day gift: one for each day, and a grand prize for claiming them all. */
const PRIZES = [115001, 115002, 115003, 115004];
const DAYS = 3;
const GRAND_PRIZE_INDEX = DAYS;
const { NOT_YET, CLAIMABLE, CLAIMED } = ClaimState;

export const activities: LocalActivity[] = [
  { act_id: 1883, act_type: ActTypeSurpriseGift, act_name: '惊喜礼包', scenes: ['ACTIVITY_CENTRE', 'HALL'] },
  { act_id: 1915, act_type: ActTypeThreeDaysGift, act_name: '三日好礼', scenes: ['ACTIVITY_CENTRE', 'HALL'] },
];

interface ThreeDays {
  /** The first day of the player's three-day gift. */
  since: number;
  /** The `ClaimState` of each reward of the three-day gift: those of the three days, and the grand prize. */
  states: [one: number, two: number, three: number, grand: number];
}

/** The first day's reward only requires a login, those of the next two days require playing a hand. */
const threeDaysOf = (player: Player) =>
  playerData<ThreeDays>(player, 'threeDays', () => ({
    since: today(),
    states: [CLAIMABLE, NOT_YET, NOT_YET, NOT_YET],
  }));
const daysSinceStart = (player: Player) => today() - threeDaysOf(player).since;

export const kinds: ActivityKinds = {
  [ActTypeSurpriseGift]: {
    data: (): SurpriseData => ({ goods_id: SURPRISE, extra_reward_id: 83100 }),
    isGone: (player) => isSoldOut(player, SURPRISE),
  },
  [ActTypeThreeDaysGift]: {
    data: (player): ThreeDaysData => {
      const [one, two, three, grand] = threeDaysOf(player).states;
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
    // After the three days, the player has one more day to claim the rewards that they have earned.
    isGone: (player) => daysSinceStart(player) > DAYS || threeDaysOf(player).states[GRAND_PRIZE_INDEX] === CLAIMED,
    claimable: (player) => threeDaysOf(player).states.filter((state) => state === CLAIMABLE).length,
    played: (_, player) => {
      const { states } = threeDaysOf(player);
      const day = daysSinceStart(player);
      if (day < DAYS && states[day] === NOT_YET) states[day] = CLAIMABLE;
    },
    claim: (hall, player, { day_index = 0 }) => {
      const { states } = threeDaysOf(player);
      const index = day_index - 1;
      if (states[index] !== CLAIMABLE) return refuse(ActivityError.NOTHING_TO_CLAIM);

      states[index] = CLAIMED;
      const areAllDaysClaimed = states.slice(0, DAYS).every((state) => state === CLAIMED);
      if (areAllDaysClaimed && states[GRAND_PRIZE_INDEX] === NOT_YET) states[GRAND_PRIZE_INDEX] = CLAIMABLE;
      addAndShowItems(hall, player, rewardOf(PRIZES[index]));

      return {};
    },
  },
};
