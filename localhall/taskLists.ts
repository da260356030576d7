import type { GradedTask } from '../src/hall/activities/taskPages/gradedTasks.ts';
import { isPeriodOver, type PeriodOf, today } from './days.ts';
import type { Prop } from './handlers/bagItems.ts';
import { type Player, playerData } from './Players.ts';
import { ClaimState, claimStateOf, rewardOf } from './rewards.ts';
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
  tasks: Record<number, Progress | undefined>;
}

/** For each grade of the task, whether its reward can be claimed (`ClaimState`). */
export const gradeStatesOf = ({ progress, claimed }: Progress, { param_a }: Task): number[] =>
  param_a.map((target, grade) => claimStateOf({ isReached: progress >= target, isClaimed: claimed.includes(grade) }));

function progressIn(list: ProgressList['tasks'], id: number): Progress {
  list[id] ??= { progress: 0, claimed: [] };
  return list[id];
}

function addProgress(list: ProgressList['tasks'], tasks: readonly Task[], increases: Counts): void {
  for (const { task_id, counts: requirement = 0 } of tasks) {
    const increase = increases[requirement];
    if (increase) progressIn(list, task_id).progress += increase;
  }
}

/** The player's progress in the tasks of all activities, by activity id. */
const progressListsOf = (player: Player) =>
  playerData<Record<number, ProgressList>>(player, 'activityTasks', () => ({}));

/** The tasks of activities, by activity id: the players' progress, and the rewards they have claimed. */
export class TaskLists {
  constructor(private readonly lists: Record<number, TaskList>) {}

  /** The tasks in the format that the client expects. */
  shown(player: Player, actId: number): GradedTask[] {
    return this.tasksOf(actId).map(({ counts, ...task }) => {
      const { progress } = this.progressOf(player, actId, task);
      return { jump: 0, ...task, status: this.statusOf(player, actId, task), progress };
    });
  }

  allStatus(player: Player, actId: number): number[] {
    return this.tasksOf(actId).flatMap((task) => this.statusOf(player, actId, task));
  }

  claimableCount(player: Player, actId: number): number {
    return this.allStatus(player, actId).filter((status) => status === ClaimState.CLAIMABLE).length;
  }

  /**
   * Claims the reward for a task of an activity. Returns the task and its reward, or null if there is nothing to claim.
   */
  claim(player: Player, actId: number, taskId = 0, grade = 0): { task: Task; reward: Prop[] } | null {
    const task = this.tasksOf(actId).find(({ task_id }) => task_id === taskId);
    if (!task || this.statusOf(player, actId, task)[grade] !== ClaimState.CLAIMABLE) return null;
    this.progressOf(player, actId, task).claimed.push(grade);
    return { task, reward: rewardOf(task.pool_id[grade]) };
  }

  /** Completes all grades of a task. */
  finish(player: Player, actId: number, task: Task): void {
    this.progressOf(player, actId, task).progress = task.param_a.at(-1)!;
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
    for (const [actId, { tasks }] of Object.entries(this.lists))
      addProgress(this.currentProgressOf(player, Number(actId)), tasks, counts);
  }

  private tasksOf(actId: number): Task[] {
    return this.lists[actId]?.tasks ?? [];
  }

  /** The player's progress in an activity's tasks. Starts a new day first, if necessary. */
  private currentProgressOf(player: Player, actId: number): ProgressList['tasks'] {
    const all = progressListsOf(player);
    all[actId] ??= { day: 0, tasks: {} };

    const list = all[actId];
    if (list.day === today()) return list.tasks;

    // Some activities begin their tasks again after a period, such as a day or a month.
    const { period, tasks } = this.lists[actId]!;
    if (isPeriodOver(list.day, period)) list.tasks = {};
    list.day = today();

    // Some tasks count on how many days the player has connected.
    addProgress(list.tasks, tasks, { [TaskRequirement.days]: 1 });
    return list.tasks;
  }

  private progressOf(player: Player, actId: number, { task_id }: Task): Progress {
    return progressIn(this.currentProgressOf(player, actId), task_id);
  }

  private statusOf(player: Player, actId: number, task: Task): number[] {
    return gradeStatesOf(this.progressOf(player, actId, task), task);
  }
}
