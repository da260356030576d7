import { isToday } from '../../../core/tools/today.ts';
import type { HallReply } from '../../../core/wire/hallMessages.ts';

/** How the daily tasks stand, unless some are open. */
export const TasksAre = { UNKNOWN: -1, DONE: 1, PAID: 2 } as const;

/** As `TasksAre`; while some are open, when each was last done. */
export function tasksAre(reply: HallReply<134036> | null) {
  if (reply?.ret !== 1) return TasksAre.UNKNOWN;
  const { task_info, recive_tm } = reply;
  const { t1, t2, t3, t4, t5 } = task_info;
  if (![t1, t2, t3, t4, t5].every((time) => isToday(1000 * time))) return task_info;
  return isToday(1000 * recive_tm) ? TasksAre.PAID : TasksAre.DONE;
}
