/*
 * Checks which choices a player gets after a hand, and at what price. Cases override parts of one
 * base run, and the resulting choices are flattened into a short text that is compared as a whole,
 * so an unexpected extra choice fails too.
 */
import { expect, test } from 'vitest';
import type { TreasureRun } from '../../core/wire/hall/beastRooms.ts';
import { runOptions } from './run.ts';

/**
 * Indexed by the number of the hand just played: hand 1 reads type 1, an advert, and hand 2 reads
 * type 2 with 20 diamonds.
 */
const room = { ticketsType: [0, 1, 2], ticketsCounts: [0, 0, 20] };
const run: TreasureRun = {
  room_id: 1,
  ju: 1,
  ju_limit: 3,
  total_score: 500,
  single_type: 0,
  single_cost: 0,
  multi_n: 2,
  multi_cost: 30,
};

test.each<[string, Partial<TreasureRun>, boolean, string]>([
  ['in the middle of a run of hands, the player can play on or take the treasure', {}, true, 'again:ad take:free'],
  ['before the last hand of a run, playing on costs diamonds', { ju: 2 }, true, 'again:20 take:free'],
  [
    'a player whose run of hands has brought nothing yet can play on, but has nothing to take',
    { total_score: 0 },
    true,
    'again:ad',
  ],
  [
    'after the last hand of a run, the player can take the treasure, or a multiple of it for diamonds',
    { ju: 3 },
    true,
    'take:free takeMore:30',
  ],
  [
    'after the last hand of a run, a player who has won nothing can only leave',
    { ju: 3, total_score: 0 },
    true,
    'leave',
  ],
  [
    'after the room has closed, the player can take the treasure but not play on, and loses it by leaving',
    { single_type: 2, single_cost: 8 },
    false,
    'take:8 takeMore:30 losesAll',
  ],
  [
    'after the last hand, a reward that can’t be multiplied can only be taken as it is',
    { ju: 3, multi_n: 1, single_type: 1 },
    true,
    'take:ad',
  ],
])('%s', (_, overrides, isOpen, expected) => {
  const described = Object.entries(runOptions({ ...run, ...overrides }, room, isOpen)).flatMap(([name, option]) => {
    // Drops null prices and false flags, so only choices that apply are listed.
    if (!option) return [];
    // A flag that is true prints its name alone, and a price of 0 diamonds without an advert
    // prints as free.
    return [option === true ? name : `${name}:${option.hasAdvert ? 'ad' : option.diamonds || 'free'}`];
  });
  expect(described.join(' ')).toBe(expected);
});
