import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { ActMainTagType } from '../../src/core/constants/activityKinds.ts';
import { ClaimState } from '../../src/core/wire/ClaimState.ts';
import type { TasksData } from '../../src/hall/activities/taskPages/TaskPage.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { everyDay, monthOf } from '../days.ts';
import { refuse } from '../handler.ts';
import { addItems } from '../handlers/bagItems.ts';
import { isOnPlatform, type Player } from '../Players.ts';
import { ActivityError } from '../tables/activityErrors.ts';
import { BLOOD_LOBBY } from '../tables/systemUI.ts';
import { type Task, type TaskList, TaskLists } from '../taskLists.ts';
import { TaskRequirement, winsOn, winsWith } from '../taskRequirement.ts';

const { ActTypeTask: act_type } = ActiveType;
const { Act, Welfare } = ActMainTagType;

/** A task list, with the window design that shows it and its background picture. */
type Page = TaskList & Pick<TasksData, 'page_type' | 'banner'>;

const PLATFORM = 1002;
const RETURNING = 1083;
/** Links to the list of all mahjong games, and to the lobby of blood battle mahjong for 穗贝. */
const [MAHJONG, CRYSTAL_LOBBY] = [1, 411];
const BLOOD = 4041;

/** Tasks on the mini-game platform. The id of a task is also the action with which the client reports it as done. */
const platformTasks: Task[] = [
  { task_id: 1, task_type: 88, task_des: '收藏游戏', param_a: [1], pool_id: [202] },
  { task_id: 2, task_type: 89, task_des: '订阅消息', param_a: [1], pool_id: [201] },
  { task_id: 3, task_type: 90, task_des: '添加到桌面', param_a: [1], pool_id: [202] },
  { task_id: 4, task_type: 91, task_des: '联系客服领取', param_a: [1], pool_id: [201] },
];
/** A winning pattern in blood battle mahjong. */
const ONE_SUIT = 3;
/** The value of the tile five of bamboo. */
const FIVE_OF_BAMBOO = 14;
const winTask: Omit<Task, 'task_id' | 'param_a' | 'pool_id'> = {
  task_type: 92,
  task_des: '',
  param_b: BLOOD,
  param_d: ONE_SUIT,
  counts: winsWith(ONE_SUIT),
  jump: BLOOD_LOBBY,
};

// biome-ignore format: a table
const dailyTasks: Task[] = [
  { task_id: 11, task_type: 1, task_des: '完成对局', param_a: [1, 3, 5], pool_id: [401, 403, 405], jump: MAHJONG, counts: TaskRequirement.hands },
  { task_id: 12, task_type: 2, task_des: '赢得对局', param_a: [1, 2], pool_id: [402, 404], jump: MAHJONG, counts: TaskRequirement.wins },
  { task_id: 13, ...winTask, param_a: [1], pool_id: [405] },
  { task_id: 14, task_type: 107, task_des: '赢得穗贝', param_a: [50], pool_id: [406], jump: CRYSTAL_LOBBY, counts: TaskRequirement.secondCoinsWon },
];
// biome-ignore format: a table
const festivalTasks: Task[] = [
  { task_id: 21, task_type: 1, task_des: '灯会期间完成对局', param_a: [1, 5, 10], pool_id: [411, 412, 412], jump: MAHJONG, counts: TaskRequirement.hands },
  { task_id: 22, task_type: 2, task_des: '灯会期间赢得对局', param_a: [1, 3], pool_id: [411, 412], jump: MAHJONG, counts: TaskRequirement.wins },
  { task_id: 23, task_type: 93, task_des: '', param_d: FIVE_OF_BAMBOO, counts: winsOn(FIVE_OF_BAMBOO), jump: MAHJONG, param_a: [1], pool_id: [412] },
  { task_id: 24, task_type: 1, task_des: '参加一次比赛', param_a: [1], pool_id: [411], jump: 8, counts: TaskRequirement.tournaments },
  { task_id: 25, task_type: 1, task_des: '登录游戏', param_a: [1], pool_id: [411], counts: TaskRequirement.days },
];
// biome-ignore format: a table
const returningTasks: Task[] = [
  { task_id: 31, task_type: 1, task_des: '欢迎回来', param_a: [1], pool_id: [407], counts: TaskRequirement.days },
  { task_id: 32, task_type: 1, task_des: '完成对局', param_a: [2, 6], pool_id: [403, 405], jump: MAHJONG, counts: TaskRequirement.hands },
];

const LISTS: Record<number, Page> = {
  [PLATFORM]: { page_type: 3, tasks: platformTasks },
  1008: { page_type: 3, tasks: dailyTasks, period: everyDay },
  1009: { page_type: 5, tasks: festivalTasks, period: monthOf, banner: 'art://banner-festival' },
  [RETURNING]: { page_type: 4, tasks: returningTasks },
};

/**
 * In the hall (scene 5), the client expects the mini-game platform's tasks in the first task list, so no other list may
 * have a lower id there.
 */
export const activities: LocalActivity[] = [
  { act_id: PLATFORM, act_type, act_name: '平台任务', scenes: ['HALL', 'FREE_COINS'], page: Welfare },
  {
    act_id: 1008,
    act_type,
    act_name: '每日任务',
    scenes: ['HALL'],
    page: Act,
    // Its button in the hall would look like that of the platform's tasks, so only one of them is shown.
    isDue: (player) => !isOnPlatform(player),
  },
  { act_id: 1009, act_type, act_name: '花灯节', act_corner: 4, scenes: [], page: Welfare },
  { act_id: RETURNING, act_type, act_name: '回归任务', scenes: ['COMEBACK'] },
];

const taskLists = new TaskLists(LISTS);

/** Called when the player returns after a long absence. */
export const restartReturningTasks = (player: Player): void => taskLists.restart(player, RETURNING);

export const kinds: ActivityKinds = {
  [act_type]: {
    data: (player, { act_id }): TasksData => {
      const { page_type, banner = '' } = LISTS[act_id]!;
      return { page_type, banner, task_list: taskLists.shown(player, act_id) };
    },
    // Players elsewhere couldn't do the platform's tasks.
    isGone: (player, { act_id }) => act_id === PLATFORM && !isOnPlatform(player),
    claimable: (player, { act_id }) => taskLists.claimableCount(player, act_id),
    isOver: (player, { act_id }) =>
      taskLists.allStatus(player, act_id).every((status) => status === ClaimState.CLAIMED),
    claim: (hall, player, { act_id, task_id, grade }) => {
      const claimed = taskLists.claim(player, act_id, task_id, grade);
      if (!claimed) return refuse(ActivityError.NOTHING_TO_CLAIM);
      const { task, reward } = claimed;
      addItems(hall, player, reward);
      return { reward, act_data: JSON.stringify({ task_type: task.task_type }) };
    },
    act: (_, player, { act_id, action_type }) => {
      const task = platformTasks.find(({ task_id }) => task_id === action_type);
      if (!task || LISTS[act_id]?.tasks !== platformTasks) return refuse(ActivityError.NO_SUCH_ACTION);
      taskLists.finish(player, act_id, task);
      return {};
    },
    counted: (_, player, counts) => taskLists.counted(player, counts),
  },
};
