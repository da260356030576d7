import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { ActMainTagType } from '../../src/core/constants/activityKinds.ts';
import { GAME_ID } from '../../src/core/constants/GAME_ID.ts';
import { sum } from '../../src/core/tools/sum.ts';
import { ClaimState, claimStateOf } from '../../src/core/wire/ClaimState.ts';
import { Hall } from '../../src/core/wire/hallMessages.ts';
import type {
  CollectionData,
  CollectionTask,
  TaskGroup,
} from '../../src/hall/activities/minigames/collections/collection.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { monthlyPlayerData, monthOf } from '../days.ts';
import type { HallServer } from '../HallServer.ts';
import { type Answer, refuse } from '../handler.ts';
import { addAndShowItems } from '../handlers/bagItems.ts';
import { type Player, seconds } from '../Players.ts';
import { recordWaiting } from '../redDots.ts';
import { rewardOf } from '../rewards.ts';
import { ActivityError } from '../tables/activityErrors.ts';
import { BLOOD_LOBBY } from '../tables/systemUI.ts';
import { type Task, TaskLists } from '../taskLists.ts';
import { TaskRequirement, winsOn, winsWith } from '../taskRequirement.ts';

const { ActTypeCollection: act_type } = ActiveType;
const ACTIVITY_ID = 2059;
/** Added to a group's number in requests that claim its final reward. */
const GIFT_OFFSET = 1000;

interface Group {
  task_name: string;
  final_reward: number;
  tasks: Task[];
}

/** Winning patterns in blood battle mahjong. */
const PLAIN = 1;
const ALL_TRIPLETS = 2;
/** The value of the tile seven of dots. */
const SEVEN_OF_DOTS = 38;

/** The fields of a task to win with a certain pattern in blood battle mahjong. */
const patternTask = (pattern: number) => ({
  task_type: 92,
  param_b: GAME_ID.xuezdd_ma_jiang,
  param_d: pattern,
  jump: BLOOD_LOBBY,
  counts: winsWith(pattern),
});

/** Task groups, by the number that identifies them in claims. */
const GROUPS: Record<number, Group> = {
  1: {
    task_name: '初来乍到',
    final_reward: 5541,
    // biome-ignore format: a table
    tasks: [
      { task_id: 1, task_type: 0, task_des: '完成对局', param_a: [1], pool_id: [402], jump: 1, counts: TaskRequirement.hands },
      { task_id: 2, task_type: 0, task_des: '赢得对局', param_a: [1], pool_id: [401], jump: 1, counts: TaskRequirement.wins },
    ],
  },
  2: {
    task_name: '牌桌常客',
    final_reward: 5542,
    // biome-ignore format: a table
    tasks: [
      { task_id: 11, task_type: 0, task_des: '累计完成对局', param_a: [3, 10], pool_id: [401, 403], jump: 1, counts: TaskRequirement.hands },
      { task_id: 12, task_type: 0, task_des: '累计赢得对局', param_a: [3, 8], pool_id: [402, 404], jump: 1, counts: TaskRequirement.wins },
      { task_id: 13, task_type: 0, task_des: '挑战三十局', param_a: [30], pool_id: [405], jump: 1, counts: TaskRequirement.hands },
    ],
  },
  3: {
    task_name: '胡牌高手',
    final_reward: 5543,
    // biome-ignore format: a table
    tasks: [
      { task_id: 21, ...patternTask(PLAIN), task_des: '平胡高手', param_a: [3, 10], pool_id: [401, 403] },
      { task_id: 22, ...patternTask(ALL_TRIPLETS), task_des: '对对胡高手', param_a: [1], pool_id: [405] },
      { task_id: 23, task_type: 93, task_des: '幸运七筒', param_d: SEVEN_OF_DOTS, param_a: [1], pool_id: [404], jump: 1, counts: winsOn(SEVEN_OF_DOTS) },
    ],
  },
};
const taskListId = (group: number) => 10 * ACTIVITY_ID + group;
const groups = Object.keys(GROUPS).map(Number);
const taskLists = new TaskLists(
  Object.fromEntries(groups.map((group) => [taskListId(group), { period: monthOf, tasks: GROUPS[group]!.tasks }])),
);

/**
 * When the player last claimed a reward of each task this month, and when they claimed the final reward of each group,
 * in seconds.
 */
const claimTimesOf = (player: Player) =>
  monthlyPlayerData(player, 'collection', () => ({
    tasks: {} as Record<number, number>,
    gifts: {} as Record<number, number>,
  }));

/** The tasks of all groups with the player's progress. */
const tasksOf = (player: Player) => groups.flatMap((group) => taskLists.shown(player, taskListId(group)));

/** How many rewards of a task the player has earned. */
const earnedCount = ({ status }: { status: number[] }) => status.filter((state) => state !== ClaimState.NOT_YET).length;

/** A group of tasks with the player's progress, as the client shows it. */
function groupFields(player: Player, group: number): TaskGroup {
  const { task_name, final_reward } = GROUPS[group]!;
  const { tasks: taskTimes, gifts: giftTimes } = claimTimesOf(player);

  // The states of all task rewards in the group. A task can have several.
  const rewardStates = taskLists.allStatus(player, taskListId(group));
  const reachedCount = rewardStates.filter((state) => state !== ClaimState.NOT_YET).length;
  const isGroupComplete = reachedCount === rewardStates.length;

  const task_list = taskLists.shown(player, taskListId(group)).map((task): CollectionTask => {
    const picture = task.task_des.includes('赢') ? 'trophy-silver' : 'game-tiles';
    return { ...task, task_time: taskTimes[task.task_id] ?? 0, url: `art://${picture}` };
  });

  return {
    task_name,
    final_reward,
    task_list,
    all_task_status: claimStateOf({ isReached: isGroupComplete, isClaimed: !!giftTimes[group] }),
    all_task_point: reachedCount,
    all_task_time: giftTimes[group] ?? 0,
  };
}

/** Claims the reward for completing all tasks of a group. */
function claimGift(hall: HallServer, player: Player, group: number): Answer<'claimActivityReward'> {
  const { all_task_status, final_reward } = groupFields(player, group);
  if (all_task_status !== ClaimState.CLAIMABLE) return refuse(ActivityError.NOTHING_TO_CLAIM);
  claimTimesOf(player).gifts[group] = seconds();
  addAndShowItems(hall, player, rewardOf(final_reward));
  return {};
}

/**
 * Claims a reward of a task. If the task has several, claims the first one that the player has earned but not claimed.
 */
function claimTask(hall: HallServer, player: Player, group: number, taskId = 0): Answer<'claimActivityReward'> {
  const listId = taskListId(group);
  const task = taskLists.shown(player, listId).find(({ task_id }) => task_id === taskId);
  // The task has a state for each of its rewards.
  const rewardIndex = task?.status.indexOf(ClaimState.CLAIMABLE);
  const claimed = taskLists.claim(player, listId, taskId, rewardIndex);
  if (!claimed) return refuse(ActivityError.NOTHING_TO_CLAIM);

  claimTimesOf(player).tasks[taskId] = seconds();
  addAndShowItems(hall, player, claimed.reward);

  return {};
}

/** The number of rewards that the player can claim: those of tasks, and the final ones of groups. */
function claimableCount(player: Player): number {
  const isGiftOpen = (group: number) => groupFields(player, group).all_task_status === ClaimState.CLAIMABLE;
  const taskCounts = groups.map((group) => taskLists.claimableCount(player, taskListId(group)));
  return sum(taskCounts) + groups.filter(isGiftOpen).length;
}

export const activities: LocalActivity[] = [
  { act_id: ACTIVITY_ID, act_type, act_name: '集福', scenes: ['FREE_COINS'], page: ActMainTagType.Act },
];

export const kinds: ActivityKinds = {
  [act_type]: {
    data: (player): CollectionData => ({ table: groups.map((group) => groupFields(player, group)) }),
    claimable: claimableCount,
    claim: (hall, player, { seven_type = 0, seven_task_id }) => {
      const group = seven_type % GIFT_OFFSET;
      if (!GROUPS[group]) return refuse(ActivityError.NOTHING_TO_CLAIM);
      const isGift = seven_type > GIFT_OFFSET;
      return isGift ? claimGift(hall, player, group) : claimTask(hall, player, group, seven_task_id);
    },
    counted: (hall, player, counts) => {
      const previousCount = claimableCount(player);
      const previousTasks = tasksOf(player);
      taskLists.counted(player, counts);
      const completed = tasksOf(player).find((task, index) => earnedCount(task) > earnedCount(previousTasks[index]!));
      if (!completed) return;

      // Stores the same count that the client will show: it adds one when it receives the message below.
      recordWaiting(hall, player, { act_id: ACTIVITY_ID, count: previousCount + 1 });
      hall.push(player.user_id, Hall.collectionTaskCompleted, {
        act_id: ACTIVITY_ID,
        task_name: completed.task_des,
        time: seconds(),
      });
    },
  },
};
