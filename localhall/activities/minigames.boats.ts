import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { today } from '../days.ts';
import { refuse } from '../handler.ts';
import { reward } from '../handlers/bagItems.ts';
import { own, type Player } from '../Players.ts';
import { ActivityError } from '../tables/activityErrors.ts';

const { ActTypeBoat: act_type } = ActiveType;

/** Metres for a hand, and more for one that was won. */
const HAND = { played: 300, won: 200 };
const LEAST = 1000;
const MAHJONG = 1;
const SHOWN = 5;

const MOVE_REWARDS = [
  { dis: 500, id: 2, num: 2000 },
  { dis: 1500, id: 901, num: 1 },
  { dis: 3000, id: 2, num: 8000 },
  { dis: 5000, id: 1, num: 20 },
  { dis: 8000, id: 903, num: 2 },
  { dis: 12000, id: 1, num: 60 },
];
const RANK_REWARDS = [
  { st: 1, en: 3, rid: 5141 },
  { st: 4, en: 10, rid: 5142 },
];
/** Computer players, and how far they get in a day. */
const RIVALS = [210007, 230018, 250029, 270031, 290042, 310053, 330064, 350075, 370086, 390097];

interface Boat {
  dis: number;
  claimed: number[];
}

/** Both races count the same hands. */
const boatOf = (player: Player) => own<Boat>(player, 'boat', () => ({ dis: 0, claimed: [] }));

/** Everybody who is far enough, the first one first. */
function ranking(player: Player): { uid: number; dis: number }[] {
  const rivals = RIVALS.map((uid, at) => ({ uid, dis: 900 + 430 * (RIVALS.length - at) + 40 * (today() % 30) }));
  const all = [...rivals, { uid: player.user_id, dis: boatOf(player).dis }];
  return all.filter(({ dis }) => dis >= LEAST).sort((one, other) => other.dis - one.dis);
}

const stateOf = ({ dis, claimed }: Boat, goal: number) => (claimed.includes(goal) ? 2 : Number(dis >= goal));

const STYLES: Record<number, number> = { 2101: 4, 2191: 5 };

export const activities: LocalActivity[] = [
  { act_id: 2101, act_type, act_name: '赛龙舟', scenes: [5, 202] },
  { act_id: 2191, act_type, act_name: '中秋泛舟', scenes: [5] },
];

export const kinds: ActivityKinds = {
  [act_type]: {
    data: (player, { act_id }) => {
      const boat = boatOf(player);
      const racers = ranking(player).map((racer, rank) => ({ ...racer, rank }));
      return {
        uistyle: STYLES[act_id],
        dis: boat.dis,
        rank: racers.findIndex(({ uid }) => uid === player.user_id),
        rank_min: LEAST,
        quick_goto: MAHJONG,
        top_10: racers.slice(0, 10),
        show_boat: racers.slice(0, SHOWN),
        move_rewards: MOVE_REWARDS.map((step) => ({ ...step, state: stateOf(boat, step.dis) })),
        rank_rewards: RANK_REWARDS,
      };
    },
    claim: (hall, player, { distance = -1 }) => {
      const boat = boatOf(player);
      const step = MOVE_REWARDS.find(({ dis }) => dis === distance);
      if (!step || stateOf(boat, distance) !== 1) return refuse(ActivityError.NOTHING_TO_CLAIM);
      boat.claimed.push(distance);
      reward(hall, player, [{ prop_id: step.id, prop_num: step.num }]);
      return {};
    },
    played: (_hall, player, _desk, score) => {
      boatOf(player).dis += HAND.played + (score > 0 ? HAND.won : 0);
    },
  },
};
