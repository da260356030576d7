import { successOrNull } from '../../../core/tools/replies.ts';
import { isToday } from '../../../core/tools/today.ts';
import type { HallReply } from '../../../core/wire/hallMessages.ts';

/** State of the daily tasks, unless some of them are still open. */
export const TaskStatus = { UNKNOWN: -1, DONE: 1, PAID: 2 } as const;

/** What to do with the daily tasks: `get_reward` in the request `getTownTasks`. */
export const TaskRequest = { FETCH: 0, CLAIM_REWARD: 1 } as const;

/** Returns a value of `TaskStatus`, or the times when each task was last done if some are still open. */
export function taskStatusOf(response: HallReply<'getTownTasks'> | null) {
  const tasks = successOrNull(response);
  if (!tasks) return TaskStatus.UNKNOWN;
  const { task_info: completionTimes, recive_tm: rewardTime } = tasks;
  const { t1, t2, t3, t4, t5 } = completionTimes;
  const isAllDoneToday = [t1, t2, t3, t4, t5].every((seconds) => isToday(1000 * seconds));
  if (!isAllDoneToday) return completionTimes;
  return isToday(1000 * rewardTime) ? TaskStatus.PAID : TaskStatus.DONE;
}
