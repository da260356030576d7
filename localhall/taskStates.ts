import { ClaimState, claimStateOf } from '../src/core/wire/ClaimState.ts';
import { everyDay, isPeriodOver, monthOf, type PeriodOf, today, weekOf } from './days.ts';
import { type Player, playerData } from './Players.ts';
import { taskList } from './tables/taskList.ts';
import { type Counts, TaskRequirement } from './taskRequirement.ts';

type Row = (typeof taskList.rows)[number];

interface Tasks {
  /** The number of the last day on which the player's progress in these tasks was updated. */
  day: number;
  /** How far each task has progressed, by task id. */
  progress: Record<number, number>;
  /** Ids of the tasks whose reward was claimed. */
  claimed: number[];
  /**
   * Ids of the chests that the player has opened. Each chest requires a number of points, which the player gets for
   * tasks.
   */
  chests: number[];
}

/** The task lists of the hall, of the make-ten game, and of the bounty pass. */
export const TaskType = {
  ...{ DAY: 1, WEEK: 2, GROWTH: 3 },
  ...{ TEN_DAY: 8, TEN_LASTING: 9, TEN_WEEK: 10 },
  ...{ BOUNTY_DAY: 601, BOUNTY_WEEK: 602, BOUNTY_SEASON: 603 },
} as const;

/** The periods after which task lists start again. Lists without a period never do. */
const PERIODS: Record<number, PeriodOf | undefined> = {
  [TaskType.DAY]: everyDay,
  [TaskType.WEEK]: weekOf,
  [TaskType.TEN_DAY]: everyDay,
  [TaskType.TEN_WEEK]: weekOf,
  [TaskType.BOUNTY_DAY]: everyDay,
  [TaskType.BOUNTY_WEEK]: weekOf,
  [TaskType.BOUNTY_SEASON]: monthOf,
};

/** Returns the task list that a task or chest belongs to: its id without the last two digits. */
export const typeOf = (id: number): number => Math.floor(id / 100);

export const tasksIn = (type: number): Row[] => taskList.rows.filter(({ id }) => typeOf(id) === type);

const newTasks = (): Tasks => ({ day: 0, progress: {}, claimed: [], chests: [] });

/** The player's progress in all tasks. Starts a new day first, if necessary. */
export function tasksOf(player: Player): Tasks {
  const tasks = playerData(player, 'tasks', newTasks);
  if (tasks.day !== today()) beginDay(tasks);
  return tasks;
}

/** Resets the player's progress in the task lists that start again, for example in daily tasks at midnight. */
function beginDay(tasks: Tasks): void {
  // Fields that are missing in the stored data start with their initial values.
  const { day: lastDay, progress, claimed, chests } = { ...newTasks(), ...tasks };
  const isOngoing = (id: number) => !isPeriodOver(lastDay, PERIODS[typeOf(id)]);
  const ongoingProgress = Object.entries(progress).filter(([id]) => isOngoing(Number(id)));

  tasks.day = today();
  tasks.progress = Object.fromEntries(ongoingProgress);
  tasks.claimed = claimed.filter(isOngoing);
  tasks.chests = chests.filter(isOngoing);
  addProgress(tasks, { [TaskRequirement.days]: 1 });
}

function addProgress({ progress }: Tasks, counts: Counts): void {
  for (const { id, requirement } of taskList.rows) {
    const increase = counts[requirement ?? 0];
    if (increase) progress[id] = (progress[id] ?? 0) + increase;
  }
}

export const recordProgress = (player: Player, counts: Counts): void => addProgress(tasksOf(player), counts);

/** A task as it is sent to the client. `status` is a `ClaimState`. */
export function stateOf(player: Player, { id, Parameter1 }: Pick<Row, 'id' | 'Parameter1'>) {
  const { claimed, progress } = tasksOf(player);
  const reached = Math.min(progress[id] ?? 0, Parameter1);
  const status = claimStateOf({ isReached: reached >= Parameter1, isClaimed: claimed.includes(id) });
  return { id, progress: reached, status };
}

/**
 * True if the task's reward can be claimed. A task that follows another one (`Fid`) isn't shown before that one was
 * claimed.
 */
export function isClaimable(player: Player, row: Row): boolean {
  const isShown = !row.Fid || tasksOf(player).claimed.includes(row.Fid);
  return isShown && stateOf(player, row).status === ClaimState.CLAIMABLE;
}

export const claimableTaskCount = (player: Player, type: number): number =>
  tasksIn(type).filter((row) => isClaimable(player, row)).length;
