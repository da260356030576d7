import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { ClaimScope, RewardKind, RewardState, Track } from '../../src/hall/activities/minigames/ladder/ladder.ts';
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

const prop = (prop_id: number, prop_num: number): Prop => ({ prop_id, prop_num });

interface Level {
  /** How many games the player has to play to reach this level, counted from the start of the activity. */
  games: number;
  free: [Prop];
  /** Additional rewards of this level, only for players who have bought `UNLOCK_GOODS`. */
  superior: [Prop, Prop];
}
const LEVELS: Level[] = [
  { games: 1, free: [prop(COINS, 1000)], superior: [prop(COINS, 3000), prop(DOUBLE_CARD, 1)] },
  { games: 3, free: [prop(DOUBLE_CARD, 1)], superior: [prop(COINS, 5000), prop(DIAMONDS, 10)] },
  { games: 6, free: [prop(COINS, 2000)], superior: [prop(MEGAPHONE, 2), prop(DIAMONDS, 15)] },
  { games: 10, free: [prop(MEGAPHONE, 1)], superior: [prop(COINS, 8000), prop(DOUBLE_CARD, 2)] },
  { games: 15, free: [prop(COINS, 3000)], superior: [prop(ROOM_CARD, 1), prop(DIAMONDS, 20)] },
  { games: 20, free: [prop(DIAMONDS, 10)], superior: [prop(COINS, 12000), prop(DOUBLE_CARD, 3)] },
  { games: 30, free: [prop(COINS, 5000)], superior: [prop(904, 3), prop(DIAMONDS, 30)] },
  { games: 50, free: [prop(DIAMONDS, 30)], superior: [prop(COINS, 30000), prop(20002, 1)] },
];

interface Climb {
  games: number;
  /** Whether the player has unlocked the superior rewards. */
  isOpen: boolean;
  /** The levels whose free or superior rewards the player has claimed, counted from 1. */
  free: number[];
  superior: number[];
}
type TrackName = 'free' | 'superior';

const climbOf = (player: Player) =>
  playerData<Climb>(player, 'ladder', () => ({ games: 0, isOpen: false, free: [], superior: [] }));

/**
 * The state of each level's reward on a track (free or superior). Doesn't check whether the player has unlocked the
 * superior one.
 */
const statesOf = (climb: Climb, track: TrackName) =>
  LEVELS.map(({ games }, index) => {
    if (climb[track].includes(index + 1)) return RewardState.CLAIMED;
    return climb.games >= games ? RewardState.OPEN : RewardState.AHEAD;
  });

/** The levels whose reward on this track can be claimed, counted from 1. */
function claimableLevels(climb: Climb, track: TrackName): number[] {
  if (track === 'superior' && !climb.isOpen) return [];
  const states = statesOf(climb, track);
  const levels = LEVELS.map((_, index) => index + 1);
  return levels.filter((level) => states[level - 1] === RewardState.OPEN);
}

/** Marks these levels as claimed. Returns their rewards. */
function claimLevels(climb: Climb, track: TrackName, levels: number[]): Prop[] {
  climb[track].push(...levels);
  return levels.flatMap((level) => LEVELS[level - 1]![track]);
}

export const activities: LocalActivity[] = [{ act_id: 2123, act_type, act_name: '对局奖励', scenes: [5] }];

export const kinds: ActivityKinds = {
  [act_type]: {
    data: (player) => {
      const climb = climbOf(player);
      return {
        goods_id: UNLOCK_GOODS,
        confs: LEVELS.map(({ games, free: [free], superior: [superiorA, superiorB] }, index) => ({
          id: index + 1,
          desk_num: games,
          reward: free.prop_id,
          reward_num: free.prop_num,
          reward_higha: superiorA.prop_id,
          reward_higha_num: superiorA.prop_num,
          reward_highb: superiorB.prop_id,
          reward_highb_num: superiorB.prop_num,
        })),
        u_data: {
          game_count: climb.games,
          normal_info: statesOf(climb, 'free').map((is_receive) => ({ is_receive })),
          superior_info: statesOf(climb, 'superior').map((is_receive) => ({ is_receive })),
          is_unlock_superior: climb.isOpen ? Track.OPEN : Track.FOR_SALE,
        },
      };
    },
    claimable: (player) => {
      const climb = climbOf(player);
      return claimableLevels(climb, 'free').length + claimableLevels(climb, 'superior').length;
    },
    claim: (hall, player, { receive_type, reward_type, index }) => {
      const climb = climbOf(player);
      const props: Prop[] = [];
      if (receive_type === ClaimScope.ALL) {
        props.push(...claimLevels(climb, 'free', claimableLevels(climb, 'free')));
        props.push(...claimLevels(climb, 'superior', claimableLevels(climb, 'superior')));
      } else {
        const track = reward_type === RewardKind.FREE ? 'free' : 'superior';
        const requestedLevels = claimableLevels(climb, track).filter((level) => level === index);
        props.push(...claimLevels(climb, track, requestedLevels));
      }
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
