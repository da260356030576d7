import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { RewardKind, RewardState, Track } from '../../src/hall/activities/minigames/ladder/ladder.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { refuse } from '../handler.ts';
import { addAndShowItems, type Prop } from '../handlers/bagItems.ts';
import { COINS, DIAMONDS, DOUBLE_CARD, MEGAPHONE, ROOM_CARD } from '../items.ts';
import { type Player, playerData } from '../Players.ts';
import { ActivityError } from '../tables/activityErrors.ts';
import { TaskRequirement } from '../taskRequirement.ts';

const { ActTypeGameRward: act_type } = ActiveType;
/** The goods that unlock the superior rewards. */
const UNLOCK_GOODS = 2401;
const CLAIM_ALL = 2;

type Reward = readonly [item: number, count: number];
/** For each level: how many games it takes, its free reward and its two superior ones. */
const LEVELS: readonly (readonly [games: number, free: Reward, ...superior: [Reward, Reward]])[] = [
  [1, [COINS, 1000], [COINS, 3000], [DOUBLE_CARD, 1]],
  [3, [DOUBLE_CARD, 1], [COINS, 5000], [DIAMONDS, 10]],
  [6, [COINS, 2000], [MEGAPHONE, 2], [DIAMONDS, 15]],
  [10, [MEGAPHONE, 1], [COINS, 8000], [DOUBLE_CARD, 2]],
  [15, [COINS, 3000], [ROOM_CARD, 1], [DIAMONDS, 20]],
  [20, [DIAMONDS, 10], [COINS, 12000], [DOUBLE_CARD, 3]],
  [30, [COINS, 5000], [904, 3], [DIAMONDS, 30]],
  [50, [DIAMONDS, 30], [COINS, 30000], [20002, 1]],
];

interface Climb {
  games: number;
  isOpen: boolean;
  free: number[];
  superior: number[];
}

const climbOf = (player: Player) =>
  playerData<Climb>(player, 'ladder', () => ({ games: 0, isOpen: false, free: [], superior: [] }));

const statesOf = ({ games }: Climb, claimed: number[]) =>
  LEVELS.map(([needed], at) => {
    if (claimed.includes(at + 1)) return RewardState.CLAIMED;
    return games >= needed ? RewardState.OPEN : RewardState.AHEAD;
  });

/** The levels with a reward to claim on the free or the superior track. */
function claimableLevels(climb: Climb, isFree: boolean): number[] {
  if (!isFree && !climb.isOpen) return [];
  const states = statesOf(climb, isFree ? climb.free : climb.superior);
  return states.flatMap((state, at) => (state === RewardState.OPEN ? [at + 1] : []));
}

const prop = ([prop_id, prop_num]: Reward): Prop => ({ prop_id, prop_num });

function claimLevels(climb: Climb, isFree: boolean, levels: number[]): Prop[] {
  (isFree ? climb.free : climb.superior).push(...levels);
  return levels.flatMap((level) => {
    const [, free, ...superior] = LEVELS[level - 1]!;
    return isFree ? [prop(free)] : superior.map(prop);
  });
}

export const activities: LocalActivity[] = [{ act_id: 2123, act_type, act_name: '对局奖励', scenes: [5] }];

export const kinds: ActivityKinds = {
  [act_type]: {
    data: (player) => {
      const climb = climbOf(player);
      return {
        goods_id: UNLOCK_GOODS,
        confs: LEVELS.map(([desk_num, free, higha, highb], at) => ({
          id: at + 1,
          desk_num,
          reward: free[0],
          reward_num: free[1],
          reward_higha: higha[0],
          reward_higha_num: higha[1],
          reward_highb: highb[0],
          reward_highb_num: highb[1],
        })),
        u_data: {
          game_count: climb.games,
          normal_info: statesOf(climb, climb.free).map((is_receive) => ({ is_receive })),
          superior_info: statesOf(climb, climb.superior).map((is_receive) => ({ is_receive })),
          is_unlock_superior: climb.isOpen ? Track.OPEN : Track.FOR_SALE,
        },
      };
    },
    claimable: (player) =>
      claimableLevels(climbOf(player), true).length + claimableLevels(climbOf(player), false).length,
    claim: (hall, player, { receive_type, reward_type, index }) => {
      const climb = climbOf(player);
      const isRequested = (isFree: boolean) => (level: number) =>
        receive_type === CLAIM_ALL || (level === index && isFree === (reward_type === RewardKind.FREE));
      const props = [true, false].flatMap((isFree) =>
        claimLevels(climb, isFree, claimableLevels(climb, isFree).filter(isRequested(isFree))),
      );
      if (!props.length) return refuse(ActivityError.NOTHING_TO_CLAIM);
      addAndShowItems(hall, player, props);
      return {};
    },
    counted: (_, player, counts) => {
      climbOf(player).games += counts[TaskRequirement.hands] ?? 0;
    },
    sold: (_, player, { goods_id }) => {
      if (goods_id === UNLOCK_GOODS) climbOf(player).isOpen = true;
    },
  },
};
