/*
 * Offers one-time rewards for four things a player can do on the mini-game platform. Each player
 * has a record of states by task id, and a state only moves forward: `act` turns a missing one
 * into done, and `claim` turns done into claimed and gives the reward. `data`, `claimable` and
 * `isOver` derive what they return from the same record.
 */
import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { ActMainTagType } from '../../src/core/constants/activityKinds.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { refuse } from '../handler.ts';
import { give } from '../handlers/bagItems.ts';
import { own, type Player } from '../Players.ts';
import { rewardOf } from '../rewards.ts';
import { ActivityError } from '../tables/activityErrors.ts';

const { ActTypeTask: act_type } = ActiveType;
const DONE = 1;
const CLAIMED = 2;

/** What the mini-game platform is asked to do; kinds as in `TaskType`. The id is also the action that reports it. */
const TASKS = [
  { task_id: 1, task_type: 88, task_des: '收藏游戏', pool_id: [202] },
  { task_id: 2, task_type: 89, task_des: '订阅消息', pool_id: [201] },
  { task_id: 3, task_type: 90, task_des: '添加到桌面', pool_id: [202] },
  { task_id: 4, task_type: 91, task_des: '联系客服领取', pool_id: [201] },
];

/** Of each task: nothing yet, done, claimed. */
const statesOf = (player: Player) => own<Record<number, number>>(player, 'platformTasks', () => ({}));

export const activities: LocalActivity[] = [
  { act_id: 1002, act_type, act_name: '平台任务', scenes: [5, 30], page: ActMainTagType.Welfare },
];

export const kinds: ActivityKinds = {
  [act_type]: {
    data: (player) => {
      const states = statesOf(player);
      const task_list = TASKS.map((task) => {
        const status = states[task.task_id] ?? 0;
        // Progress is 1 for both done and claimed, matching the single goal of 1 in `param_a`;
        // `status` tells the two apart.
        return { ...task, status: [status], progress: Number(status > 0), param_a: [1], jump: 0 };
      });
      return { page_type: 3, task_list };
    },
    claimable: (player) => Object.values(statesOf(player)).filter((status) => status === DONE).length,
    // Goes through `TASKS` rather than the stored states, because an empty record would otherwise
    // count as all claimed.
    isOver: (player) => TASKS.every(({ task_id }) => statesOf(player)[task_id] === CLAIMED),
    claim: (hall, player, { task_id = 0 }) => {
      const states = statesOf(player);
      const task = TASKS.find((row) => row.task_id === task_id);
      if (!task || states[task_id] !== DONE) return refuse(ActivityError.NOTHING_TO_CLAIM);
      // Marked before the reward is given, so that a repeated claim fails the check above.
      states[task_id] = CLAIMED;
      const reward = task.pool_id.flatMap(rewardOf);
      give(hall, player, reward);
      return { reward, act_data: JSON.stringify({ task_type: task.task_type }) };
    },
    act: (_, player, { action_type }) => {
      if (!TASKS.some(({ task_id }) => task_id === action_type)) return refuse(ActivityError.NO_SUCH_ACTION);
      // `||=` leaves a claimed task at 2. A plain assignment would set it back to 1, and reporting
      // the action again would earn the reward twice.
      statesOf(player)[action_type] ||= DONE;
      return {};
    },
  },
};
