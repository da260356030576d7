import { covered } from '../../../core/tools/covered.ts';
import { insist } from '../../../core/tools/insist.ts';
import { request } from '../../../net/request.ts';
import { doneOrTold, doneWithoutError, heard } from '../../../services/shared/replies.ts';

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
  getTaskStates: async (question: { task_type: number }) =>
    doneWithoutError(await insist(() => request(107001, question))),
  getTaskReward: async (question: { task_id: number }) => doneOrTold(await heard(covered(request(107003, question)))),
};
