import { formatTime_obj } from '../../../../core/tools/times.ts';
import { Grade, type GradedTask, standingOf } from '../../../activities/taskPages/gradedTasks.ts';

/** Today's stream in words; whole days don't count. */
export function liveTimeWords(seconds: number): string {
  const { h, m } = formatTime_obj(seconds);
  return `今日直播时长：${h ? `${h}时` : ''}${m}分`;
}

/** A task that is done shows its last reward, and all that was reached. */
export function asShown(task: GradedTask): GradedTask {
  if (standingOf(task) !== Grade.CLAIMED) return task;
  return { ...task, param_a: [task.progress], pool_id: task.pool_id?.slice(-1) };
}
