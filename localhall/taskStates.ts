import { today, weekOf } from './days.ts';
import { own, type Player } from './Players.ts';
import { taskList } from './tables/taskList.ts';

/** By type, tasks that come again: of the day and of the week, in the hall and in the make-ten game. */
const PERIODS: Record<number, () => number> = { 1: today, 2: thisWeek, 8: today, 10: thisWeek };

interface Tasks {
  claimed: number[];
  progress: Record<number, number>;
  begun: Record<number, number>;
  lastDay: number;
}

function thisWeek(): number {
  return weekOf(today());
}

/** The hundreds of an id say whether it is of the day, of the week or for good. */
export const typeOf = (id: number): number => Math.floor(id / 100);

/** Whether what belongs to a type begins anew: true once a day or week. `begun` notes when that was. */
export function beginsAnew(begun: Record<number, number>, type: number): boolean {
  const period = PERIODS[type]!();
  const isOver = begun[type] !== period;
  begun[type] = period;
  return isOver;
}

export function tasksOf(player: Player): Tasks {
  const tasks = own<Tasks>(player, 'tasks', () => ({ claimed: [], progress: {}, begun: {}, lastDay: 0 }));
  // Files of earlier days lack it.
  tasks.begun ??= {};
  for (const type of Object.keys(PERIODS).map(Number)) {
    if (!beginsAnew(tasks.begun, type)) continue;
    tasks.claimed = tasks.claimed.filter((id) => typeOf(id) !== type);
    for (const id of Object.keys(tasks.progress).map(Number)) if (typeOf(id) === type) delete tasks.progress[id];
  }
  if (tasks.lastDay !== today()) {
    tasks.lastDay = today();
    count(tasks, { days: 1 });
  }
  return tasks;
}

/** Adds to the hall's tasks, by what counts for them. */
export function count({ progress }: Tasks, brought: Record<string, number>): void {
  for (const { id, counts, taskType2 } of taskList.rows)
    if (!taskType2) progress[id] = (progress[id] ?? 0) + (brought[String(counts)] ?? 0);
}

export function stateOf(player: Player, { id, Parameter1 }: { id: number; Parameter1: number }) {
  const { claimed, progress } = tasksOf(player);
  const reached = Math.min(progress[id] ?? 0, Parameter1);
  return { id, progress: reached, status: claimed.includes(id) ? 2 : Number(reached >= Parameter1) };
}
