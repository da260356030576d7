import { expect, test } from 'vitest';
import { type Run, waysOn } from './run.ts';

const room = { ticketsType: [0, 1, 2], ticketsCounts: [0, 0, 20] };
const run: Run = {
  room_id: 1,
  ju: 1,
  ju_limit: 3,
  total_score: 500,
  single_type: 0,
  single_cost: 0,
  multi_n: 2,
  multi_cost: 30,
};

test.each<[string, Partial<Run>, boolean, string]>([
  ['in the middle', {}, true, 'again:ad take:free'],
  ['before the last hand', { ju: 2 }, true, 'again:20 take:free'],
  ['nothing won yet', { total_score: 0 }, true, 'again:ad'],
  ['after the last hand', { ju: 3 }, true, 'take:free takeMore:30'],
  ['after the last hand without a treasure', { ju: 3, total_score: 0 }, true, 'leave'],
  ['the room has closed', { single_type: 2, single_cost: 8 }, false, 'take:8 takeMore:30 losesAll'],
  ['nothing more to be had', { ju: 3, multi_n: 1, single_type: 1 }, true, 'take:ad'],
])('%s', (_, more, isOpen, expected) => {
  const words = Object.entries(waysOn({ ...run, ...more }, room, isOpen)).flatMap(([name, way]) => {
    if (!way) return [];
    return [way === true ? name : `${name}:${way.hasAdvert ? 'ad' : way.diamonds || 'free'}`];
  });
  expect(words.join(' ')).toBe(expected);
});
