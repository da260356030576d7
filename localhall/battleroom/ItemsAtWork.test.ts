/*
 * Checks how a player's items alter a series of wins and losses within one hand. Each case lists
 * the items held by id and count, the sums before items apply, and the sums expected afterwards.
 */
import { expect, test } from 'vitest';
import { HallServer } from '../HallServer.ts';
import type { Player } from '../Players.ts';
import { ItemsAtWork } from './ItemsAtWork.ts';

/** Returns what a player with these items actually wins or loses, for several payments of one hand. */
function changes(items: Record<number, number>, sums: readonly number[]): (number | undefined)[] {
  const held = Object.entries(items).map(([id, num]) => ({ id: Number(id), num, endtime: 0 }));
  const player = { user_id: 500_001, more: { battleRole: { items: held } } } as unknown as Player;
  // One instance handles all sums, because a card used up by the first payment must no longer
  // affect the second.
  const work = new ItemsAtWork(new HallServer());
  return sums.map((sum) => work.change(player, sum).gold_num);
}

// With 100135 and two of 100301, the first win is 100 + 200 + 30 = 330: the bonuses are added, not
// multiplied, which would give 390. The second win gets only the other card's 30.
test.each<[string, Record<number, number>, number[], number[]]>([
  ['none', {}, [100, -100], [100, -100]],
  ['a card for a single win raises only the first win', { 100301: 1 }, [100, 100], [130, 100]],
  [
    'the better of two cards that raise wins is used, and it raises all wins of the hand',
    { 100301: 1, 100302: 1 },
    [100, 100],
    [150, 150],
  ],
  [
    'the bonuses of a card for wins and of an item that triples a win are added up',
    { 100135: 1, 100301: 2 },
    [100, 100],
    [330, 130],
  ],
  ['a card that reduces losses doesn’t change wins', { 100305: 1 }, [100, -100, -100], [100, -70, -100]],
  [
    'insurance, which covers a whole loss, is used before a card that only reduces losses',
    { 100131: 1, 100308: 1 },
    [-100, -100],
    [0, -50],
  ],
])('a player’s items change what they win or lose: %s', (_, items, sums, expected) => {
  expect(changes(items, sums)).toEqual(expected);
});
