import { successOrNull, successOrShowFailure } from '../../../core/tools/replies.ts';
import { retryUntilReply } from '../../../core/tools/retryUntilReply.ts';
import { withWaitingOverlay } from '../../../core/tools/withWaitingOverlay.ts';
import { Hall } from '../../../core/wire/hallMessages.ts';
import { request } from '../../../net/request.ts';

declare module '../../../hub.ts' {
  interface Hub {
    taskService: typeof taskService;
  }
}

/**
 * The requests for tasks. They return null if refused or without a response; a failed claim also shows the player an
 * error.
 */
export const taskService = {
  getTaskStates: async (fields: { task_type: number }) =>
    successOrNull(await retryUntilReply(() => request(Hall.getTasks, fields))),
  getTaskReward: async (fields: { task_id: number }) =>
    successOrShowFailure(await withWaitingOverlay(request(Hall.claimTask, fields))),
};
