import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { ClaimState, claimStateOf, toOneBased } from '../../src/core/wire/ClaimState.ts';
import { ClaimScope, type LadderData, RewardKind, Track } from '../../src/hall/activities/minigames/ladder/ladder.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { monthlyPlayerData } from '../days.ts';
import type { HallServer } from '../HallServer.ts';
import { refuse } from '../handler.ts';
import { addAndShowItems, type Prop } from '../handlers/bagItems.ts';
import { sendMail } from '../handlers/mails.ts';
import { COINS, DIAMONDS, DOUBLE_CARD, MEGAPHONE, ROOM_CARD } from '../items.ts';
import { type Player, playerData } from '../Players.ts';
import { mergeProps } from '../rewards.ts';
import { ActivityError } from '../tables/activityErrors.ts';
import { TaskRequirement } from '../taskRequirement.ts';

const { ActTypeGameRward: act_type } = ActiveType;
/** The goods that unlock the superior rewards. */
const UNLOCK_GOODS = 2401;

const prop = (prop_id: number, prop_num: number): Prop => ({ prop_id, prop_num });

interface Level {
  /** How many games the player has to play to reach this level, counted from the start of the month. */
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

const newClimb = (): Climb => ({ games: 0, isOpen: false, free: [], superior: [] });

/** Returns the player's progress this month. The first call of a month mails the rewards left from the last one. */
const climbOf = (hall: HallServer, player: Player): Climb =>
  monthlyPlayerData(player, 'ladder', newClimb, (ended) => mailRewards(hall, player, ended));

/**
 * The state of each level's reward on a track (free or superior). Doesn't check whether the player has unlocked the
 * superior one.
 */
const statesOf = (climb: Climb, track: TrackName) =>
  LEVELS.map(({ games }, index) =>
    claimStateOf({ isReached: climb.games >= games, isClaimed: climb[track].includes(index + 1) }),
  );

/** The levels whose reward on this track can be claimed, counted from 1. */
function claimableLevels(climb: Climb, track: TrackName): number[] {
  if (track === 'superior' && !climb.isOpen) return [];
  const states = statesOf(climb, track);
  const levels = LEVELS.map((_, index) => index + 1);
  return levels.filter((level) => states[level - 1] === ClaimState.CLAIMABLE);
}

/** Marks these levels as claimed. Returns their rewards. */
function claimLevels(climb: Climb, track: TrackName, levels: number[]): Prop[] {
  climb[track].push(...levels);
  return levels.flatMap((level) => LEVELS[level - 1]![track]);
}

/** Marks all rewards that the player can claim as claimed, and returns them. */
const claimAll = (climb: Climb): Prop[] => [
  ...claimLevels(climb, 'free', claimableLevels(climb, 'free')),
  ...claimLevels(climb, 'superior', claimableLevels(climb, 'superior')),
];

/** Mails the rewards that the player hasn't claimed in a month that has ended. They may have paid for them. */
function mailRewards(hall: HallServer, player: Player, ended: Climb): void {
  const prop_info = mergeProps(claimAll(ended));
  if (!prop_info.length) return;
  sendMail(hall, player, { title: '对局奖励', info: '本期对局奖励已结束，请查收未领取的奖励。', prop_info });
}

export const activities: LocalActivity[] = [{ act_id: 2123, act_type, act_name: '对局奖励', scenes: ['HALL'] }];

export const kinds: ActivityKinds = {
  [act_type]: {
    data: (player, _, { hall }): LadderData => {
      const climb = climbOf(hall, player);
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
          normal_info: statesOf(climb, 'free').map((state) => ({ is_receive: toOneBased(state) })),
          superior_info: statesOf(climb, 'superior').map((state) => ({ is_receive: toOneBased(state) })),
          is_unlock_superior: climb.isOpen ? Track.OPEN : Track.FOR_SALE,
        },
      };
    },
    claimable: (player) => {
      const climb = playerData(player, 'ladder', newClimb);
      return claimableLevels(climb, 'free').length + claimableLevels(climb, 'superior').length;
    },
    claim: (hall, player, { receive_type, reward_type, index }) => {
      const climb = climbOf(hall, player);
      const props: Prop[] = [];
      if (receive_type === ClaimScope.ALL) {
        props.push(...claimAll(climb));
      } else {
        const track = reward_type === RewardKind.FREE ? 'free' : 'superior';
        const requestedLevels = claimableLevels(climb, track).filter((level) => level === index);
        props.push(...claimLevels(climb, track, requestedLevels));
      }
      if (!props.length) return refuse(ActivityError.NOTHING_TO_CLAIM);

      addAndShowItems(hall, player, props);

      return {};
    },
    counted: (hall, player, counts) => {
      climbOf(hall, player).games += counts[TaskRequirement.hands] ?? 0;
    },
    sold: (hall, player, { goods_id }) => {
      if (goods_id === UNLOCK_GOODS) climbOf(hall, player).isOpen = true;
    },
  },
};
