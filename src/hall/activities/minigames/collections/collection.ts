import { ClaimState } from '../../../../core/wire/ClaimState.ts';
import type { GradedTask } from '../../taskPages/gradedTasks.ts';

export interface CollectionTask extends GradedTask {
  /** Address of the task's picture, if it has one. */
  url?: string;
  /** When the task's last reward was claimed, in seconds. */
  task_time?: number;
}

/** Tasks that belong together, with a gift for players who have completed all of them. */
export interface TaskGroup {
  /** The name of the group. The two characters "\n" in it start a second line. */
  task_name: string;
  task_list: CollectionTask[];
  /** The state of the gift for completing the group's tasks. */
  all_task_status: ClaimState;
  all_task_point: number;
  /** When the player claimed the gift for completing the group's tasks, in seconds. */
  all_task_time: number;
  /** The row of `rewardConfig` with the gift for completing the group's tasks. */
  final_reward: number;
}

export interface CollectionData {
  table: TaskGroup[];
}

/** Returns how many rewards the player can claim in a group: those of its tasks, and the gift for completing them all. */
export function claimableCount({ all_task_status, task_list }: TaskGroup): number {
  const states = [all_task_status, ...task_list.flatMap(({ status }) => status)];
  return states.filter((state) => state === ClaimState.CLAIMABLE).length;
}

/** Returns how many grades (steps with a reward) the tasks have in total. The gift requires all of them. */
export const gradeCount = ({ task_list }: TaskGroup): number =>
  task_list.reduce((sum, { status }) => sum + status.length, 0);
