import { retryUntilReply } from '../../../core/tools/retryUntilReply.ts';
import { withWaitingOverlay } from '../../../core/tools/withWaitingOverlay.ts';
import { request } from '../../../net/request.ts';
import { errorFreeOrNull, replyOrToast, successOrShowError } from '../../../services/shared/replies.ts';

declare module '../../../hub.ts' {
  interface Hub {
    taskService: typeof taskService;
  }
}

export const TaskStatus = { RUNNING: 0, FINISHED: 1, CLAIMED: 2 } as const;

/**
 * The requests for tasks. They return null if refused or without a response; a failed claim also shows the player an
 * error.
 */
export const taskService = {
  getTaskStates: async (fields: { task_type: number }) =>
    errorFreeOrNull(await retryUntilReply(() => request(107001, fields))),
  getTaskReward: async (fields: { task_id: number }) =>
    successOrShowError(await replyOrToast(withWaitingOverlay(request(107003, fields)))),
};
