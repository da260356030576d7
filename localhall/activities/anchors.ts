/*
 * Provides three activities about streamers, of which only the live-stream rewards keep state.
 * Reports from the client increment counters in a daily record of the player, and the task table
 * turns those counters into a state for each goal. The window's data, the number of claimable
 * rewards and the check before a claim all use these same states, so they agree with each other. A
 * claim is written back to the same record, next to the counters.
 */
import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { ActMainTagType } from '../../src/core/constants/activityKinds.ts';
import { ClaimState } from '../../src/core/wire/ClaimState.ts';
import { ActivityAction } from '../../src/core/wire/hall/activities.ts';
import type { AnchorCodeData } from '../../src/hall/company/anchors/code/UiActAnchor.ts';
import type { HuntData } from '../../src/hall/company/anchors/hunt/hunts.ts';
import type { LiveData } from '../../src/hall/company/anchors/live/uiActLiveReward.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { dailyPlayerData } from '../days.ts';
import { refuse } from '../handler.ts';
import { addAndShowItems } from '../handlers/bagItems.ts';
import { huntTargets } from '../hunts.ts';
import type { Player } from '../Players.ts';
import { rewardOf } from '../rewards.ts';
import { ActivityError } from '../tables/activityErrors.ts';
import { gradeStatesOf, type Task } from '../taskLists.ts';

const { ActTypeAnchor, ActTypeLiveReward, ActTypeSnipeZB } = ActiveType;
const { Act, Welfare } = ActMainTagType;

/** What the client reports about a live stream, and the counter that each report increments. */
const ACTION_COUNTERS: Record<number, keyof Stream | undefined> = {
  [ActivityAction.STREAM_BEGUN]: 'starts',
  [ActivityAction.STREAM_MINUTE]: 'minutes',
  [ActivityAction.STREAM_TABLE]: 'hands',
};

interface Stream {
  starts: number;
  /**
   * Counted in minutes here and in the goals of the tasks, but sent to the client multiplied by 60
   * as `day_time`: 30 becomes 1800.
   */
  minutes: number;
  hands: number;
}

interface LiveDay extends Stream {
  /**
   * The grades of each live-stream task whose rewards the player has claimed, by task id. A grade is one of the task's
   * goals.
   */
  claimed: Record<number, number[] | undefined>;
}

interface StreamTask extends Task {
  /** The counter in the player's live-stream statistics that advances the task. */
  of: keyof Stream;
}

// biome-ignore format: a table
const TASKS: StreamTask[] = [
  { task_id: 1, task_type: 0, of: 'minutes', task_des: '累计直播分钟', param_a: [30, 60, 120], pool_id: [25121, 25122, 25123] },
  { task_id: 2, task_type: 0, of: 'hands', task_des: '直播中完成对局', param_a: [1, 3], pool_id: [25124, 25125] },
  { task_id: 3, task_type: 0, of: 'starts', task_des: '今日开播两次', param_a: [2], pool_id: [25124] },
];

/**
 * Callers change the returned record directly to count reports and store claims, so it has to be
 * the stored object and not a copy.
 */
const streamStatsOf = (player: Player): LiveDay =>
  dailyPlayerData(player, 'streams', () => ({ starts: 0, minutes: 0, hands: 0, claimed: {} }));

/**
 * The states are in the order of the task's goals. A claim uses the same index for `pool_id`, so
 * `param_a` and `pool_id` need equal lengths.
 */
const statusOf = (live: LiveDay, task: StreamTask): ClaimState[] =>
  gradeStatesOf({ progress: live[task.of], claimed: live.claimed[task.task_id] ?? [] }, task);

/** The number of rewards for live streams that the player can claim. */
function claimableCountOf(player: Player): number {
  // Flattens the states of all tasks, so each goal counts separately: at most 3 + 2 + 1 = 6
  // rewards.
  const allGrades = TASKS.flatMap((task) => statusOf(streamStatsOf(player), task));
  return allGrades.filter((state) => state === ClaimState.CLAIMABLE).length;
}

export const activities: LocalActivity[] = [
  { act_id: 2501, act_type: ActTypeAnchor, act_name: '主播兑换码', scenes: [], page: Welfare },
  { act_id: 2502, act_type: ActTypeLiveReward, act_name: '直播奖励', scenes: [], page: Act },
  { act_id: 2503, act_type: ActTypeSnipeZB, act_name: '主播狙击', scenes: ['HALL', 'STREAMER_HUNT'] },
];

export const kinds: ActivityKinds = {
  [ActTypeAnchor]: { data: (): AnchorCodeData => ({ url: 'art://banner-code' }) },

  [ActTypeSnipeZB]: { data: (player, _, { hall }): HuntData => huntTargets(hall, player) },

  [ActTypeLiveReward]: {
    data: (player): LiveData => {
      const live = streamStatsOf(player);
      return {
        des: '开播就有礼，播得越久奖励越多',
        day_ju: live.hands,
        day_time: 60 * live.minutes,
        task_list: TASKS.map((task) => {
          // `of` only tells the server which counter to read, so it is left out of the task that
          // the client gets.
          const { of: counter, ...taskFields } = task;
          return { ...taskFields, progress: live[counter], status: statusOf(live, task) };
        }),
      };
    },
    claimable: claimableCountOf,
    claim: (hall, player, { task_id = 0, grade = 0 }) => {
      const live = streamStatsOf(player);
      const task = TASKS.find((other) => other.task_id === task_id);
      // A missing `task_id` becomes 0, which no task has, and a grade outside the task's goals
      // yields undefined, so both are refused here. A missing grade means the first goal.
      if (!task || statusOf(live, task)[grade] !== ClaimState.CLAIMABLE) return refuse(ActivityError.NOTHING_TO_CLAIM);
      live.claimed[task_id] = [...(live.claimed[task_id] ?? []), grade];
      // The grade is an index: grade 2 of task 1 stands for 120 minutes and takes its reward from
      // pool 25123.
      addAndShowItems(hall, player, rewardOf(task.pool_id[grade]));
      return {};
    },
    act: (_, player, { action_type }) => {
      const counter = ACTION_COUNTERS[action_type];
      // Action types without a counter are refused before the player's record is touched.
      if (!counter) return refuse(ActivityError.NO_SUCH_ACTION);
      streamStatsOf(player)[counter]++;
      return {};
    },
  },
};
