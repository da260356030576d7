import { ClaimState, claimStateOf } from '../src/core/wire/ClaimState.ts';
import type { GradedTask } from '../src/hall/activities/taskPages/gradedTasks.ts';
import { isPeriodOver, type PeriodOf, today } from './days.ts';
import type { Prop } from './handlers/bagItems.ts';
import { type Player, playerData } from './Players.ts';
import { rewardOf } from './rewards.ts';
import { type Counts, TaskRequirement } from './taskRequirement.ts';

export interface Task extends Omit<GradedTask, 'status' | 'progress'> {
  /** For each grade of the task: the count to reach, and the reward for it. */
  param_a: number[];
  pool_id: number[];
  /** The event that advances the task, by its number in `TaskRequirement`. */
  counts?: number;
}

export interface TaskList {
  /** After which period the tasks start again, for example every day. */
  period?: PeriodOf;
  tasks: Task[];
}

interface Progress {
  progress: number;
  /** The grades of the task whose reward the player has claimed. */
  claimed: number[];
}

interface ProgressList {
  /** The number of the last day on which the player's progress in these tasks was updated. */
  day: number;
  /** The progress in each task, by the task's id. */
  tasks: Record<number, Progress>;
}

/** For each grade of the task, whether its reward can be claimed. */
export const gradeStatesOf = ({ progress, claimed }: Progress, { param_a }: Task): ClaimState[] =>
  param_a.map((target, grade) => claimStateOf({ isReached: progress >= target, isClaimed: claimed.includes(grade) }));

/** The player's progress in the tasks of all activities, by activity id. */
const progressListsOf = (player: Player) =>
  playerData<Record<number, ProgressList>>(player, 'activityTasks', () => ({}));

/** A task, and what a player has achieved in it. */
interface PlayerTask {
  task: Task;
  achieved: Progress;
}

function advance(playerTasks: readonly PlayerTask[], counts: Counts): void {
  for (const { task, achieved } of playerTasks) achieved.progress += counts[task.counts ?? 0] ?? 0;
}

/** The tasks of activities, by activity id: the players' progress, and the rewards they have claimed. */
export class TaskLists {
  constructor(private readonly lists: Record<number, TaskList>) {}

  /** The tasks in the format that the client expects. */
  shown(player: Player, actId: number): GradedTask[] {
    return this.tasksOf(player, actId).map(({ task, achieved }) => {
      const { counts, ...shownFields } = task;
      return { jump: 0, ...shownFields, status: gradeStatesOf(achieved, task), progress: achieved.progress };
    });
  }

  allStatus(player: Player, actId: number): number[] {
    return this.tasksOf(player, actId).flatMap(({ task, achieved }) => gradeStatesOf(achieved, task));
  }

  claimableCount(player: Player, actId: number): number {
    return this.allStatus(player, actId).filter((status) => status === ClaimState.CLAIMABLE).length;
  }

  /**
   * Claims the reward for a task of an activity. Returns the task and its reward, or null if there is nothing to claim.
   */
  claim(player: Player, actId: number, taskId = 0, grade = 0): { task: Task; reward: Prop[] } | null {
    const playerTask = this.tasksOf(player, actId).find(({ task }) => task.task_id === taskId);
    if (!playerTask) return null;

    const { task, achieved } = playerTask;
    if (gradeStatesOf(achieved, task)[grade] !== ClaimState.CLAIMABLE) return null;

    achieved.claimed.push(grade);
    return { task, reward: rewardOf(task.pool_id[grade]) };
  }

  /** Completes all grades of a task. */
  finish(player: Player, actId: number, finishedTask: Task): void {
    const { achieved } = this.tasksOf(player, actId).find(({ task }) => task === finishedTask)!;
    achieved.progress = finishedTask.param_a.at(-1)!;
  }

  /** Starts an activity's tasks again for this player, as if they had never seen them. */
  restart(player: Player, actId: number): void {
    delete progressListsOf(player)[actId];
  }

  /**
   * Advances the tasks of activities by what the player has done. Called at least once on each day on which the player
   * connects, so that tasks can also count days.
   */
  counted(player: Player, counts: Counts): void {
    for (const actId of Object.keys(this.lists)) advance(this.tasksOf(player, Number(actId)), counts);
  }

  /** Returns the tasks of an activity with the player's progress. Starts a new day first, if necessary. */
  private tasksOf(player: Player, actId: number): PlayerTask[] {
    const list = this.lists[actId];
    if (!list) return [];

    const progressLists = progressListsOf(player);
    progressLists[actId] ??= { day: 0, tasks: {} };
    const stored = progressLists[actId];

    // Some activities begin their tasks again after a period, such as a day or a month.
    if (isPeriodOver(stored.day, list.period)) stored.tasks = {};

    const playerTasks = list.tasks.map((task) => {
      stored.tasks[task.task_id] ??= { progress: 0, claimed: [] };
      return { task, achieved: stored.tasks[task.task_id]! };
    });

    // Some tasks count on how many days the player has connected.
    const isNewDay = stored.day !== today();
    if (isNewDay) advance(playerTasks, { [TaskRequirement.days]: 1 });
    stored.day = today();

    return playerTasks;
  }
}
