import { ClaimState, claimStateOf } from '../../src/core/wire/ClaimState.ts';
import type { BountyReward } from '../../src/core/wire/hall/bounty.ts';
import { Track } from '../../src/hall/activities/passes/track/levels.ts';
import type { HallServer } from '../HallServer.ts';
import { type Handlers, refuse } from '../handler.ts';
import { type Player, playerData } from '../Players.ts';
import { seasonTime } from '../passSeason.ts';
import type { PlayerEvents } from '../playerEvents.ts';
import { sendDots } from '../redDots.ts';
import { propsOf } from '../rewards.ts';
import { ActivityError } from '../tables/activityErrors.ts';
import { BountyConfig } from '../tables/BountyConfig.ts';
import { Bountyreward } from '../tables/Bountyreward.ts';
import { claimableTaskCount, isClaimable, TaskType, tasksIn, tasksOf } from '../taskStates.ts';
import { addAndShowItems, type Prop } from './bagItems.ts';

/** The `moduleId` of the bounty pass in the configuration table `redPoint`. */
const BOUNTY_DOT = 1070;
/** The experience that each level of the bounty pass takes. */
const LEVEL_EXP = 100;
/** Task lists, by the name of their red dot. */
const TASK_LISTS = { task_1: TaskType.BOUNTY_DAY, task_2: TaskType.BOUNTY_WEEK, task_3: TaskType.BOUNTY_SEASON };
const [SEASON] = BountyConfig.rows;
const MAX_LEVEL = Bountyreward.rows.length;

/** The player's progress in a season of the bounty pass. */
interface State {
  /** When the season began, in seconds. */
  start: number;
  user_lv: number;
  /** The experience that the player has collected since reaching the current level. */
  exp: number;
  isBought: boolean;
  /** Ids of the rows whose reward was claimed, for each track. */
  free: number[];
  paid: number[];
}

/** The player's progress in the current season, which lasts a calendar month. Starts again in a new season. */
function stateOf(player: Player): State {
  const [start] = seasonTime();
  const newState = (): State => ({ start, user_lv: 1, exp: 0, isBought: false, free: [], paid: [] });
  const state = playerData(player, 'bountyPass', newState);
  if (state.start !== start) Object.assign(state, newState());
  return state;
}

/** The state of each level's rewards: `status1` on the free track, `status2` on the paid one. */
function rewardsOf({ user_lv, free, paid, isBought }: State): BountyReward[] {
  return Bountyreward.rows.map(({ id, bounty_lv, normal_gift, high_gift }) => {
    const rewardid = Number(id);
    const isReached = bounty_lv <= user_lv;
    // A level without a reward on a track counts as claimed there.
    const isFreeClaimed = !normal_gift || free.includes(rewardid);
    const isPaidClaimed = !high_gift || paid.includes(rewardid);
    return {
      rewardid,
      status1: claimStateOf({ isReached, isClaimed: isFreeClaimed }),
      status2: isBought ? claimStateOf({ isReached, isClaimed: isPaidClaimed }) : ClaimState.NOT_YET,
    };
  });
}

/** Updates the red dots for the pass: the rewards that can be claimed for levels, and for each list of tasks. */
export function sendBountyDots(hall: HallServer, player: Player): void {
  const states = rewardsOf(stateOf(player)).flatMap(({ status1, status2 }) => [status1, status2]);
  const reward = states.filter((state) => state === ClaimState.CLAIMABLE).length;
  const tasks = Object.entries(TASK_LISTS).map(([dot, type]) => [dot, claimableTaskCount(player, type)]);
  sendDots(hall, player, BOUNTY_DOT, { reward, ...Object.fromEntries(tasks) });
}

/** Adds experience and raises the level accordingly. At the highest level, experience is lost. */
function addExperience(state: State, gained: number): void {
  const exp = state.exp + gained;
  const levels = Math.min(MAX_LEVEL - state.user_lv, Math.floor(exp / LEVEL_EXP));
  state.user_lv += levels;
  state.exp = state.user_lv >= MAX_LEVEL ? 0 : exp - levels * LEVEL_EXP;
}

export const events: PlayerEvents = {
  sold: (hall, player, { goods_id }) => {
    if (!SEASON!.shop_id.includes(goods_id)) return;
    stateOf(player).isBought = true;
    sendBountyDots(hall, player);
  },
};

export const handlers: Handlers = {
  getBountyRewards: ({ player }) => ({ state_list: rewardsOf(stateOf(player)) }),

  getBountyPass: ({ player }) => {
    const { user_lv, exp, isBought } = stateOf(player);
    const [start_data, end_data] = seasonTime();
    return {
      task_bounty_schedule: {
        user_lv,
        current_exp: exp,
        next_exp: LEVEL_EXP,
        schedule_state: Number(user_lv >= MAX_LEVEL),
      },
      activity_id: Number(SEASON!.id),
      start_data,
      end_data,
      bounty_block: Number(isBought),
    };
  },

  claimBountyRewards: ({ hall, player, fields: { reward_type, reward_id } }) => {
    const state = stateOf(player);
    const props: Prop[] = [];
    const claimedIds = new Set<number>();
    const requestedRewards = rewardsOf(state).filter(({ rewardid }) => reward_id.includes(rewardid));
    for (const { rewardid, status1, status2 } of requestedRewards) {
      const row = Bountyreward.rows.find(({ id }) => id === rewardid)!;
      if (status1 === ClaimState.CLAIMABLE && reward_type !== Track.PAID) {
        state.free.push(rewardid);
        claimedIds.add(rewardid);
        props.push(...propsOf(row.normal_gift, row.normal_num));
      }
      if (status2 === ClaimState.CLAIMABLE && reward_type !== Track.FREE) {
        state.paid.push(rewardid);
        claimedIds.add(rewardid);
        props.push(...propsOf(row.high_gift, row.high_num));
      }
    }
    if (!claimedIds.size) return refuse(ActivityError.NOTHING_TO_CLAIM);

    sendBountyDots(hall, player);
    if (props.length) addAndShowItems(hall, player, props);

    return { reward_type, reward_id: [...claimedIds] };
  },

  claimBountyTasks: ({ hall, player, fields: { task_id } }) => {
    // Claims the reward for one task of the bounty pass or, if `task_id` is 0, for all finished ones.
    const claimable = Object.values(TASK_LISTS)
      .flatMap(tasksIn)
      .filter((row) => (!task_id || row.id === task_id) && isClaimable(player, row));
    if (!claimable.length) return refuse(ActivityError.NOTHING_TO_CLAIM);

    const ids = claimable.map(({ id }) => id);
    const get_user_exp = claimable.reduce((sum, { taskValue = 0 }) => sum + taskValue, 0);

    tasksOf(player).claimed.push(...ids);
    addExperience(stateOf(player), get_user_exp);
    sendBountyDots(hall, player);

    return { get_user_exp, task_id: ids };
  },
};
