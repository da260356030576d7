import type { ClaimState } from '../ClaimState.ts';
import { defineMessages, request } from '../defineMessages.ts';
import type { Chest } from './makeTenPages.ts';

export const taskMessages = defineMessages({
  /**
   * Fetches the tasks of a type. `sub_type` selects a group of tasks, if the type has several. The points and the next
   * chest are only included if the tasks earn any.
   */
  getTasks: request(107001, { task_type: 'int', sub_type: 'int?' }).returns<{
    task_list: Task[];
    active_point?: number;
    active_point_list?: Chest[];
  }>({ task_list: [{ status: 0, progress: 0 }], active_point_list: [{ status: 0 }] }),
  claimTask: request(107003, { task_id: 'int' }),
  /** Reports that the player shares something. */
  reportShare: request(107007, { share_type: 'int', task_type: 'int' }),
});

export interface Task {
  id: number;
  status: ClaimState;
  progress: number;
}
