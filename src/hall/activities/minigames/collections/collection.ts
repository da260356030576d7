import { Grade, type GradedTask } from '../../taskPages/gradedTasks.ts';

export interface CollectionTask extends GradedTask {
  /** Address of the task's picture, if it has one. */
  url?: string;
  /** When its last grade was claimed, in seconds. */
  task_time?: number;
}

/** Tasks that belong together, with a gift for players who have completed all of them. */
export interface TaskGroup {
  /** A "\n" in it, written as two characters, starts a second line. */
  task_name: string;
  task_list: CollectionTask[];
  /** The state of the gift, with the same values as that of a grade. */
  all_task_status: number;
  all_task_point: number;
  /** When the gift was claimed, in seconds. */
  all_task_time: number;
  /** Row of `rewardConfig` for the gift. */
  final_reward: number;
}

export interface CollectionData {
  table: TaskGroup[];
}

export const hasClaimableReward = ({ all_task_status, task_list }: TaskGroup): boolean =>
  all_task_status === Grade.OPEN || task_list.some(({ status }) => status.includes(Grade.OPEN));

/** Returns how many grades have to be reached for the gift. */
export const gradeCount = ({ task_list }: TaskGroup): number =>
  task_list.reduce((sum, { status }) => sum + status.length, 0);
