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

/** A row of the table `redPoint`. */
const BOUNTY_DOT = 1070;
const LEVEL_EXP = 100;
/** Task lists, by the name of their red dot. */
const TASK_LISTS = { task_1: TaskType.BOUNTY_DAY, task_2: TaskType.BOUNTY_WEEK, task_3: TaskType.BOUNTY_SEASON };
const [SEASON] = BountyConfig.rows;
const MAX_LEVEL = Bountyreward.rows.length;

interface State {
  start: number;
  user_lv: number;
  exp: number;
  isBought: boolean;
  /** Ids of the rows whose reward was claimed, for each track. */
  free: number[];
  paid: number[];
}

/** The player's progress in the current season, which lasts a calendar month. */
function stateOf(player: Player): State {
  const [start] = seasonTime();
  const newState = (): State => ({ start, user_lv: 1, exp: 0, isBought: false, free: [], paid: [] });
  const state = playerData(player, 'bountyPass', newState);
  if (state.start !== start) Object.assign(state, newState());
  return state;
}

function rewardsOf({ user_lv, free, paid, isBought }: State): BountyReward[] {
  return Bountyreward.rows.map(({ id, bounty_lv, normal_gift, high_gift }) => {
    const rewardid = Number(id);
    const open = Number(bounty_lv <= user_lv);
    // A level without a reward on this track counts as claimed.
    const status = (claimed: number[], gift?: number[]) => (!gift || claimed.includes(rewardid) ? 2 : open);
    return { rewardid, status1: status(free, normal_gift), status2: isBought ? status(paid, high_gift) : 0 };
  });
}

export function sendBountyDots(hall: HallServer, player: Player): void {
  const rewards = rewardsOf(stateOf(player)).flatMap(({ status1, status2 }) => [status1, status2]);
  const tasks = Object.entries(TASK_LISTS).map(([dot, type]) => [dot, claimableTaskCount(player, type)]);
  const reward = rewards.filter((status) => status === 1).length;
  sendDots(hall, player, BOUNTY_DOT, { reward, ...Object.fromEntries(tasks) });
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
    const claimed = new Set<number>();
    for (const { rewardid, status1, status2 } of rewardsOf(state).filter((row) => reward_id.includes(row.rewardid))) {
      const row = Bountyreward.rows.find(({ id }) => id === rewardid)!;
      const claimReward = (ids: number[], items?: number[], counts?: number[]) => {
        ids.push(rewardid);
        claimed.add(rewardid);
        props.push(...propsOf(items, counts));
      };
      if (status1 === 1 && reward_type !== Track.PAID) claimReward(state.free, row.normal_gift, row.normal_num);
      if (status2 === 1 && reward_type !== Track.FREE) claimReward(state.paid, row.high_gift, row.high_num);
    }
    if (!claimed.size) return refuse(ActivityError.NOTHING_TO_CLAIM);
    sendBountyDots(hall, player);
    if (props.length) addAndShowItems(hall, player, props);
    return { reward_type, reward_id: [...claimed] };
  },

  claimBountyTasks: ({ hall, player, fields: { task_id } }) => {
    const state = stateOf(player);
    const open = Object.values(TASK_LISTS)
      .flatMap(tasksIn)
      .filter((row) => (!task_id || row.id === task_id) && isClaimable(player, row));
    if (!open.length) return refuse(ActivityError.NOTHING_TO_CLAIM);
    const get_user_exp = open.reduce((sum, { taskValue = 0 }) => sum + taskValue, 0);
    tasksOf(player).claimed.push(...open.map(({ id }) => id));
    const exp = state.exp + get_user_exp;
    const levels = Math.min(MAX_LEVEL - state.user_lv, Math.floor(exp / LEVEL_EXP));
    state.user_lv += levels;
    state.exp = state.user_lv >= MAX_LEVEL ? 0 : exp - levels * LEVEL_EXP;
    sendBountyDots(hall, player);
    return { get_user_exp, task_id: open.map(({ id }) => id) };
  },
};
