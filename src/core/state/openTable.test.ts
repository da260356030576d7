/*
 * Checks that the open table's data is returned only if it is an instance of the requested class,
 * and what happens otherwise.
 */
import { beforeEach, expect, test } from 'vitest';
import { setSession } from '../../demo/setSession.ts';
import { tableClientOrNull, tableData, tableDataOrNull } from './openTable.ts';

class Mahjong {
  wall = 70;
}
class Blood extends Mahjong {}
/**
 * Shares no base class with `Mahjong`, so `instanceof` fails.
 */
class Cards {}

const open = (gameData: object | undefined) => setSession({ gameID: 4041, gameData });
// Vitest runs the returned function after each test, so no table stays open for the next one.
beforeEach(() => () => open(undefined));

test('returns the data of the open table, also as an instance of its base class', () => {
  open(new Blood());
  expect([tableData(Mahjong).wall, tableDataOrNull(Blood)?.wall]).toEqual([70, 70]);
});

test.each([
  [
    'throws an error that names both tables if another kind of table is open',
    new Cards(),
    'expected a table with Mahjong, but Cards is open (game 4041)',
  ],
  [
    'throws an error that names the expected table if no table is open',
    undefined,
    'expected a table with Mahjong, but no table is open',
  ],
])('%s', (_, data, message) => {
  open(data);
  expect(() => tableData(Mahjong)).toThrow(message);
  // The variants with `OrNull` don't throw in the same situations.
  expect([tableDataOrNull(Mahjong), tableClientOrNull(Mahjong)]).toEqual([null, null]);
});
