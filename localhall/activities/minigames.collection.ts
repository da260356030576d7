import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { ActMainTagType } from '../../src/core/constants/activityKinds.ts';
import { Hall } from '../../src/core/wire/hallMessages.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { refuse } from '../handler.ts';
import { addAndShowItems } from '../handlers/bagItems.ts';
import { type Player, playerData, seconds } from '../Players.ts';
import { recordWaiting } from '../redDots.ts';
import { rewardOf } from '../rewards.ts';
import { ActivityError } from '../tables/activityErrors.ts';
import { type Task, TaskLists } from '../taskLists.ts';
import { TaskRequirement } from '../taskRequirement.ts';

const { ActTypeCollection: act_type } = ActiveType;
const ACTIVITY_ID = 2059;
const RUNNING = 0;
const OPEN = 1;
const CLAIMED = 2;
/** Added to a group's number in requests that claim its final reward. */
const GIFT_OFFSET = 1000;

const task = (task_id: number, task_des: string, counts: number, param_a: number[], pool_id: number[]) => ({
  ...{ task_id, task_type: 0, task_des, counts, param_a, pool_id, jump: 1 },
});

interface Group {
  task_name: string;
  final_reward: number;
  tasks: Task[];
}

/** Task groups, by the number that identifies them in claims. */
const GROUPS: Record<number, Group> = {
  1: {
    task_name: '初来乍到',
    final_reward: 5541,
    tasks: [
      task(1, '完成对局', TaskRequirement.hands, [1], [402]),
      task(2, '赢得对局', TaskRequirement.wins, [1], [401]),
    ],
  },
  2: {
    task_name: '牌桌常客',
    final_reward: 5542,
    tasks: [
      task(11, '累计完成对局', TaskRequirement.hands, [3, 10], [401, 403]),
      task(12, '累计赢得对局', TaskRequirement.wins, [3, 8], [402, 404]),
      task(13, '挑战三十局', TaskRequirement.hands, [30], [405]),
    ],
  },
};
const taskListId = (group: number) => 10 * ACTIVITY_ID + group;
const groups = Object.keys(GROUPS).map(Number);
const taskLists = new TaskLists(Object.fromEntries(groups.map((group) => [taskListId(group), GROUPS[group]!])));

/**
 * When the player last claimed a reward of each task, and when they claimed the final reward of each group, in seconds.
 */
const claimTimesOf = (player: Player) =>
  playerData(player, 'collection', () => ({
    tasks: {} as Record<number, number>,
    gifts: {} as Record<number, number>,
  }));

function groupFields(player: Player, group: number) {
  const { task_name, final_reward } = GROUPS[group]!;
  const { tasks, gifts } = claimTimesOf(player);
  const grades = taskLists.allStatus(player, taskListId(group));
  const reachedCount = grades.filter((status) => status !== RUNNING).length;
  return {
    task_name,
    final_reward,
    task_list: taskLists.shown(player, taskListId(group)).map((entry) => ({
      ...entry,
      task_time: tasks[entry.task_id] ?? 0,
      url: `art://${entry.task_des.includes('赢') ? 'trophy-silver' : 'game-tiles'}`,
    })),
    all_task_status: gifts[group] ? CLAIMED : reachedCount === grades.length ? OPEN : RUNNING,
    all_task_point: reachedCount,
    all_task_time: gifts[group] ?? 0,
  };
}

const claimable = (player: Player) =>
  groups.reduce((sum, group) => sum + taskLists.claimableCount(player, taskListId(group)), 0);

export const activities: LocalActivity[] = [
  { act_id: ACTIVITY_ID, act_type, act_name: '集福', scenes: [30], page: ActMainTagType.Act },
];

export const kinds: ActivityKinds = {
  [act_type]: {
    data: (player) => ({ table: groups.map((group) => groupFields(player, group)) }),
    claimable,
    claim: (hall, player, { seven_type = 0, seven_task_id }) => {
      const { tasks, gifts } = claimTimesOf(player);
      const group = seven_type % GIFT_OFFSET;
      if (!GROUPS[group]) return refuse(ActivityError.NOTHING_TO_CLAIM);
      if (seven_type > GIFT_OFFSET) {
        if (groupFields(player, group).all_task_status !== OPEN) return refuse(ActivityError.NOTHING_TO_CLAIM);
        gifts[group] = seconds();
        addAndShowItems(hall, player, rewardOf(GROUPS[group].final_reward));
        return {};
      }
      const shownTask = taskLists.shown(player, taskListId(group)).find(({ task_id }) => task_id === seven_task_id);
      const claimed = taskLists.claim(player, taskListId(group), seven_task_id, shownTask?.status.indexOf(OPEN));
      if (!claimed) return refuse(ActivityError.NOTHING_TO_CLAIM);
      tasks[claimed.task.task_id] = seconds();
      addAndShowItems(hall, player, claimed.reward);
      return {};
    },
    counted: (hall, player, counts) => {
      const previousCount = claimable(player);
      taskLists.counted(player, counts);
      if (claimable(player) === previousCount) return;
      // The client adds one to its own count when it receives the message below.
      recordWaiting(hall, player, { act_id: ACTIVITY_ID, count: previousCount + 1 });
      hall.push(player.user_id, Hall.collectionTaskCompleted, {
        act_id: ACTIVITY_ID,
        task_name: '集福任务已完成',
        time: seconds(),
      });
    },
  },
};
