import { successOrNull } from '../../../core/tools/replies.ts';
import { isToday } from '../../../core/tools/today.ts';
import { ClaimState } from '../../../core/wire/ClaimState.ts';
import type { HallReply } from '../../../core/wire/hallMessages.ts';

/** Returned instead of the state of the daily tasks if the request has failed. */
export const UNKNOWN = -1;

/** What to do with the daily tasks: `get_reward` in the request `getTownTasks`. */
export const TaskRequest = { FETCH: 0, CLAIM_REWARD: 1 } as const;

/** Used if the server leaves out the record because all of its fields are 0. */
const NOTHING_DONE = { t1: 0, t2: 0, t3: 0, t4: 0, t5: 0 };

/**
 * Returns whether the reward for the daily tasks can be claimed. If some tasks are still open, returns when each of the
 * five tasks was last done instead.
 */
export function taskStatusOf(response: HallReply<'getTownTasks'> | null) {
  const tasks = successOrNull(response);
  if (!tasks) return UNKNOWN;

  const { task_info: completionTimes = NOTHING_DONE, recive_tm: rewardTime } = tasks;
  const { t1, t2, t3, t4, t5 } = completionTimes;
  const isAllDoneToday = [t1, t2, t3, t4, t5].every((seconds) => isToday(1000 * seconds));
  if (!isAllDoneToday) return completionTimes;

  return isToday(1000 * rewardTime) ? ClaimState.CLAIMED : ClaimState.CLAIMABLE;
}
