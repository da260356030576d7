import type { Task } from '../../../core/wire/hall/tasks.ts';
import { TaskStatus } from './TaskService.ts';

declare module '../../../core/config/D.ts' {
  interface Tables {
    taskList: TaskRow;
  }
}

export interface TaskRow {
  id: number;
  /** The task that has to be claimed before this one shows. */
  Fid?: number;
  /** What the progress is counted towards. */
  Parameter1: number;
  itemId?: number[];
  itemCount?: number[];
  /** Row of `systemUI` where the task is done. */
  goto?: number;
  taskDes: string;
}

export interface ListedTask extends Task {
  row: TaskRow;
}

export function ratioOf({ progress, row }: ListedTask): number {
  return row.Parameter1 ? progress / row.Parameter1 : 0;
}

/** What the player gets to see: what can be claimed first, then what is nearest to its end, then the rest. */
export function listedTasks(tasks: readonly Task[], rows: Record<number, TaskRow | undefined>): ListedTask[] {
  const known = tasks.flatMap((task) => {
    const row = rows[task.id];
    return row ? { ...task, row } : [];
  });
  const claimed = new Set(known.filter((task) => task.status === TaskStatus.CLAIMED).map((task) => task.id));
  const open = known.filter(({ row }) => !row.Fid || claimed.has(row.Fid));
  const of = (status: number) => open.filter((task) => task.status === status);
  const running = of(TaskStatus.RUNNING).sort((a, b) => ratioOf(b) - ratioOf(a));
  return [...of(TaskStatus.FINISHED), ...running, ...of(TaskStatus.CLAIMED)];
}
