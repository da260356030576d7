import { Grade, type GradedTask } from '../../taskPages/gradedTasks.ts';

export interface CollectionTask extends GradedTask {
  /** Address of its picture; it may have none. */
  url?: string;
  /** When its last grade was claimed, in seconds. */
  task_time?: number;
}

/** Tasks that belong together, with a gift for who has done them all. */
export interface TaskGroup {
  /** A "\n" in it, written as two signs, begins a second line. */
  task_name: string;
  task_list: CollectionTask[];
  /** Of the gift: as a grade's. */
  all_task_status: number;
  all_task_point: number;
  /** When the gift was claimed, in seconds. */
  all_task_time: number;
  /** Of `rewardConfig`. */
  final_reward: number;
}

export interface CollectionData {
  table: TaskGroup[];
}

export const hasNews = ({ all_task_status, task_list }: TaskGroup): boolean =>
  all_task_status === Grade.OPEN || task_list.some(({ status }) => status.includes(Grade.OPEN));

/** Grades to reach for the gift. */
export const gradesIn = ({ task_list }: TaskGroup): number =>
  task_list.reduce((sum, { status }) => sum + status.length, 0);
