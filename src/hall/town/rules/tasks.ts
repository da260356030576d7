import { successOrNull } from '../../../core/tools/replies.ts';
import { isToday } from '../../../core/tools/today.ts';
import type { HallReply } from '../../../core/wire/hallMessages.ts';

/**
 * State of the daily tasks. There is no value for "some are still open", because `taskStatusOf` then returns when each
 * task was last done.
 */
export const TaskStatus = { UNKNOWN: -1, DONE: 1, PAID: 2 } as const;

/** What to do with the daily tasks: `get_reward` in the request `getTownTasks`. */
export const TaskRequest = { FETCH: 0, CLAIM_REWARD: 1 } as const;

/** Used if the server leaves out the record because all of its fields are 0. */
const NOTHING_DONE = { t1: 0, t2: 0, t3: 0, t4: 0, t5: 0 };

/**
 * Returns a value of `TaskStatus`. If some tasks are still open, returns when each of the five tasks was last done
 * instead.
 */
export function taskStatusOf(response: HallReply<'getTownTasks'> | null) {
  const tasks = successOrNull(response);
  if (!tasks) return TaskStatus.UNKNOWN;

  const { task_info: completionTimes = NOTHING_DONE, recive_tm: rewardTime } = tasks;
  const { t1, t2, t3, t4, t5 } = completionTimes;
  const isAllDoneToday = [t1, t2, t3, t4, t5].every((seconds) => isToday(1000 * seconds));
  if (!isAllDoneToday) return completionTimes;

  return isToday(1000 * rewardTime) ? TaskStatus.PAID : TaskStatus.DONE;
}
