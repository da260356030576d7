import { ClaimState } from '../../../core/wire/ClaimState.ts';
import type { Task } from '../../../core/wire/hall/tasks.ts';

declare module '../../../core/config/D.ts' {
  interface Tables {
    taskList: TaskRow;
  }
}

export interface TaskRow {
  id: number;
  /** The task that has to be claimed before this one is shown. */
  Fid?: number;
  /** The number that the player has to reach to complete the task. */
  Parameter1: number;
  itemId?: number[];
  itemCount?: number[];
  /** The link to where the task can be done: the id of a row in `systemUI`. */
  goto?: number;
  taskDes: string;
}

export interface ListedTask extends Task {
  row: TaskRow;
}

export function progressRatio({ progress, row }: ListedTask): number {
  return row.Parameter1 ? progress / row.Parameter1 : 0;
}

/**
 * Returns the tasks that the player sees: first those that can be claimed, then the unfinished ones, starting with the
 * most advanced, then those that were claimed.
 */
export function listedTasks(tasks: readonly Task[], rows: Record<number, TaskRow | undefined>): ListedTask[] {
  const knownTasks: ListedTask[] = [];
  for (const task of tasks) {
    const row = rows[task.id];
    if (row) knownTasks.push({ ...task, row });
  }

  // Some tasks only appear once the task before them has been claimed.
  const claimedIds = new Set(knownTasks.filter((task) => task.status === ClaimState.CLAIMED).map((task) => task.id));
  const visibleTasks = knownTasks.filter(({ row }) => !row.Fid || claimedIds.has(row.Fid));

  const finished = visibleTasks.filter((task) => task.status === ClaimState.CLAIMABLE);
  const running = visibleTasks.filter((task) => task.status === ClaimState.NOT_YET);
  const claimed = visibleTasks.filter((task) => task.status === ClaimState.CLAIMED);
  running.sort((a, b) => progressRatio(b) - progressRatio(a));

  return [...finished, ...running, ...claimed];
}
