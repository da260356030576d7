/*
 * Keeps the daily, weekly and lasting tasks of the make-ten game, the chests that their points
 * open, and the red dots for both. Player events raise the progress of tasks; claimed tasks give
 * points, and enough points let the next chest be opened with request 107004. Opened chests are
 * read through `periodsOf`, which first deals with a change of day or week, so the stored object
 * should not be read directly.
 */
import { GAME_ID } from '../../src/core/constants/GAME_ID.ts';
import type { Chest } from '../../src/core/wire/hall/makeTenPages.ts';
import { c10_prop_id } from '../../src/puzzles/maketen/c10_prop_id.ts';
import { STAMINA } from '../../src/puzzles/shared/propIds.ts';
import { today } from '../days.ts';
import type { HallServer } from '../HallServer.ts';
import { type Handlers, refuse } from '../handler.ts';
import { own, type Player } from '../Players.ts';
import type { PlayerEvents } from '../playerEvents.ts';
import { propsOf } from '../rewards.ts';
import { activePoint } from '../tables/activePoint.ts';
import { MailError } from '../tables/mailErrors.ts';
import { Counted } from '../tables/taskList.makeTenPages.ts';
import { taskList } from '../tables/taskList.ts';
import { beginsAnew, stateOf, tasksOf, typeOf } from '../taskStates.ts';
import { give } from './bagItems.ts';

/** Types of tasks; the hundreds of an id say which. */
const [DAILY, LASTING, WEEKLY] = [8, 9, 10];
const PROPS: number[] = Object.values(c10_prop_id);

interface Periods {
  /** When the points of each type were last begun anew. */
  begun: Record<number, number>;
  /**
   * Ids of the chests already opened. Daily and weekly ones are dropped when their period ends;
   * lasting ones stay.
   */
  chests: number[];
  lastDay: number;
}

export const isMakeTen = (id: number): boolean => typeOf(id) >= DAILY && typeOf(id) <= WEEKLY;

/** A new day or week closes the chests again. */
function periodsOf(player: Player): Periods {
  const periods = own<Periods>(player, 'makeTenPeriods', () => ({ begun: {}, chests: [], lastDay: 0 }));
  for (const type of [DAILY, WEEKLY]) {
    if (beginsAnew(periods.begun, type)) periods.chests = periods.chests.filter((id) => typeOf(id) !== type);
  }
  // Counts a day once, however often this is called. A new player starts with 0, so their first
  // call counts too.
  if (periods.lastDay !== today()) {
    periods.lastDay = today();
    count(player, Counted.days, 1);
  }
  return periods;
}

/**
 * Raises all make-ten tasks with this requirement, whatever their type, so one win can advance a
 * daily and a weekly task together. Progress is not capped here.
 */
function count(player: Player, what: number, times: number): void {
  const { progress } = tasksOf(player);
  for (const { id, requirement } of taskList.rows)
    if (isMakeTen(id) && requirement === what) progress[id] = (progress[id] ?? 0) + times;
}

/**
 * Sums the tasks whose reward has been claimed; a task that is merely finished adds nothing yet.
 */
const pointsOf = (player: Player, type: number): number =>
  taskList.rows
    .filter(({ id }) => typeOf(id) === type && tasksOf(player).claimed.includes(id))
    .reduce((sum, { taskValue = 0 }) => sum + taskValue, 0);

/** The chest that comes next, or the last one. */
function chestOf(player: Player, type: number): Chest | undefined {
  const { chests } = periodsOf(player);
  const all = activePoint.rows.filter(({ id }) => typeOf(id) === type);
  // The first unopened chest in table order, so none can be skipped.
  const next = all.find(({ id }) => !chests.includes(id));
  if (!next) return all.length ? { id: all.at(-1)!.id, status: 2 } : undefined;
  // With 40 points, a chest that needs 40 gets status 1, and one that needs 41 gets status 0.
  return { id: next.id, status: Number(pointsOf(player, type) >= next.activeRank) };
}

/** What a list of tasks says beside them. */
export function periodOf(player: Player, type: number): { active_point?: number; active_point_list?: Chest[] } {
  if (type < DAILY || type > WEEKLY) return {};
  const chest = chestOf(player, type);
  if (type === LASTING || !chest) return {};
  return { active_point: pointsOf(player, type), active_point_list: [chest] };
}

/** How many rewards of a type wait. */
function waitingOf(player: Player, type: number): number {
  const isChestOpen = chestOf(player, type)?.status === 1;
  const tasks = taskList.rows.filter((row) => typeOf(row.id) === type && stateOf(player, row).status === 1);
  return tasks.length + Number(isChestOpen);
}

/** What the red dots of the game count. */
export const tenDots = (player: Player) => ({
  ten_day: waitingOf(player, DAILY),
  ten_week: waitingOf(player, WEEKLY),
  ten_achieve: waitingOf(player, LASTING),
});

/** Shows red dots for what is reached meanwhile. */
function counting(hall: HallServer, player: Player, change: () => void): void {
  // Taking the numbers first also runs `periodsOf`, so chests closed by a new day don't appear as
  // an effect of `change`.
  const before = tenDots(player);
  change();
  // Differences, not totals: if `ten_day` goes from 2 to 3, the client is sent 1.
  const dots = Object.entries(tenDots(player)).map(([name, now]) => [name, now - before[name as keyof typeof before]]);
  if (!dots.some(([, more]) => more)) return;
  hall.push(player.user_id, 11, { module_id: 1, data: JSON.stringify(Object.fromEntries(dots)) });
}

export const events: PlayerEvents = {
  // Called for its side effect, which counts the day as soon as the player enters.
  entered: (_, player) => void periodsOf(player),
  used: (hall, player, props) =>
    counting(hall, player, () => {
      for (const { prop_id, prop_num } of props) {
        // A payment of stamina counts as one game, whatever its amount; the other props count by
        // number.
        if (prop_id === STAMINA) count(player, Counted.games, 1);
        else if (PROPS.includes(prop_id)) count(player, Counted.props, prop_num);
      }
    }),
  played: (hall, player, desk, score) => {
    if (desk.plan.gameId !== GAME_ID.c10ttl) return;
    counting(hall, player, () => {
      count(player, Counted.matches, 1);
      // A score of 0 counts as a match but not as a win.
      if (score > 0) count(player, Counted.wins, 1);
    });
  },
};

export const handlers: Handlers = {
  107004: ({ hall, player, fields: { active_id } }) => {
    const chest = chestOf(player, typeOf(active_id));
    const row = activePoint.rows.find(({ id }) => id === active_id);
    // After the last chest, `chestOf` still returns its id, but with status 2. Comparing the ids
    // alone would pay that chest again.
    if (!row || chest?.id !== active_id || chest.status !== 1) return refuse(MailError.NOTHING_TO_CLAIM);
    // `periodsOf` replaces the array when a period ends, so the id has to go into the current one.
    periodsOf(player).chests.push(active_id);
    const rewards = propsOf(row.itemId, row.itemCount);
    give(hall, player, rewards);
    return { rewards };
  },
};
