import { everyDay, isPeriodOver, monthOf, type PeriodOf, today, weekOf } from './days.ts';
import { type Player, playerData } from './Players.ts';
import { taskList } from './tables/taskList.ts';
import { type Counts, TaskRequirement } from './taskRequirement.ts';

type Row = (typeof taskList.rows)[number];

interface Tasks {
  /** The last day on which these tasks were updated. */
  day: number;
  progress: Record<number, number>;
  claimed: number[];
  /** Chests that were claimed for the points that tasks give. */
  chests: number[];
}

/** The task lists of the hall, of the make-ten game, and of the bounty pass. */
export const TaskType = {
  ...{ DAY: 1, WEEK: 2, GROWTH: 3 },
  ...{ TEN_DAY: 8, TEN_LASTING: 9, TEN_WEEK: 10 },
  ...{ BOUNTY_DAY: 601, BOUNTY_WEEK: 602, BOUNTY_SEASON: 603 },
} as const;

/** The periods after which lists start again. Other lists never do. */
const PERIODS: Record<number, PeriodOf | undefined> = {
  [TaskType.DAY]: everyDay,
  [TaskType.WEEK]: weekOf,
  [TaskType.TEN_DAY]: everyDay,
  [TaskType.TEN_WEEK]: weekOf,
  [TaskType.BOUNTY_DAY]: everyDay,
  [TaskType.BOUNTY_WEEK]: weekOf,
  [TaskType.BOUNTY_SEASON]: monthOf,
};

/** A task's or chest's id without its last two digits is the list that it belongs to. */
export const typeOf = (id: number): number => Math.floor(id / 100);

export const tasksIn = (type: number): Row[] => taskList.rows.filter(({ id }) => typeOf(id) === type);

const newTasks = (): Tasks => ({ day: 0, progress: {}, claimed: [], chests: [] });

export function tasksOf(player: Player): Tasks {
  const tasks = playerData(player, 'tasks', newTasks);
  if (tasks.day !== today()) beginDay(tasks);
  return tasks;
}

/** Resets what was done and claimed in lists that start again. */
function beginDay(tasks: Tasks): void {
  const { day, progress, claimed, chests } = { ...newTasks(), ...tasks };
  const isOngoing = (id: number) => !isPeriodOver(day, PERIODS[typeOf(id)]);
  Object.assign(tasks, {
    day: today(),
    progress: Object.fromEntries(Object.entries(progress).filter(([id]) => isOngoing(Number(id)))),
    claimed: claimed.filter(isOngoing),
    chests: chests.filter(isOngoing),
  });
  addProgress(tasks, { [TaskRequirement.days]: 1 });
}

function addProgress({ progress }: Tasks, counts: Counts): void {
  for (const { id, requirement } of taskList.rows) {
    const increase = counts[requirement ?? 0];
    if (increase) progress[id] = (progress[id] ?? 0) + increase;
  }
}

export const recordProgress = (player: Player, counts: Counts): void => addProgress(tasksOf(player), counts);

export function stateOf(player: Player, { id, Parameter1 }: Pick<Row, 'id' | 'Parameter1'>) {
  const { claimed, progress } = tasksOf(player);
  const reached = Math.min(progress[id] ?? 0, Parameter1);
  return { id, progress: reached, status: claimed.includes(id) ? 2 : Number(reached >= Parameter1) };
}

/**
 * True if the task's reward can be claimed. A task that follows another one (`Fid`) isn't shown before that one was
 * claimed.
 */
export const isClaimable = (player: Player, row: Row): boolean =>
  stateOf(player, row).status === 1 && (!row.Fid || tasksOf(player).claimed.includes(row.Fid));

export const claimableTaskCount = (player: Player, type: number): number =>
  tasksIn(type).filter((row) => isClaimable(player, row)).length;
