import { formatDate } from '../../../../core/tools/times.ts';
import type { ActivityDetail } from '../../../../core/wire/hall/activities.ts';

/** Returns the first and the last day of an activity as text. */
export const periodText = ({ act_time1 = 0, act_time2 = 0 }: ActivityDetail, pattern = 'M月d日'): string =>
  [act_time1, act_time2].map((time) => formatDate(pattern, 1000 * time)).join('-');
