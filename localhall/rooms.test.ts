import { expect, test } from 'vitest';
import { rowOf } from './rowOf.ts';
import { gameRule } from './tables/gameRule.ts';
import './tables.ts';

test('nobody is too rich for a game', () => {
  const closed = gameRule.rows.filter(({ roomid }) => {
    const rooms = (roomid as number[]).map(rowOf).filter(Boolean);
    return rooms.length && rooms.every(({ maxcoins }) => maxcoins !== -1);
  });
  expect(closed.map(({ rulename }) => rulename)).toEqual([]);
  expect(gameRule.rows.length).toBeGreaterThan(30);
});
