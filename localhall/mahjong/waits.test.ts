/*
 * Checks that `waitsOf` leaves out tiles that a game doesn't have, using desks made by the games'
 * own factories.
 */
import { expect, test } from 'vitest';
import { ruleWith } from '../../src/services/rooms/roomOptions.ts';
import { tileValues } from '../../src/table/board/notation.ts';
import { SUITED_VALUES } from '../../src/table/rules/blocks.ts';
import { WILD_TILE } from '../../src/variants/gyzj/chickens.ts';
import { localDesk } from '../../testing/localDesk.ts';
import { games } from '../Desk.ts';
import { ZHONG } from '../hzmj/RedHand.ts';
import type { MahjongDesk } from './MahjongDesk.ts';

test.each([
  ['红中麻将', 4127, [], ZHONG, [ZHONG]],
  ['疯狂红中, where a hand with two red dragons can’t win', 4142, [], ZHONG, []],
  ['贵阳捉鸡 with a wild tile', 4133, ruleWith(4133, { wild: 1 }), WILD_TILE, []],
])('a hand that any tile completes only waits for tiles of its game: %s', (_, gameId, rule, wild, others) => {
  const { hand } = games[gameId]!(localDesk({ gameId, rule })) as MahjongDesk;
  // Four complete groups and a single wild tile: 9 + 3 + 1 = 13 tiles. Whatever is drawn forms the
  // pair with the wild tile.
  const waits = hand.waitsOf(0, [...tileValues('123456789万 345条'), wild]);
  // Both sides are sorted, so the order of the waits doesn't matter.
  expect(waits.sort()).toEqual([...SUITED_VALUES, ...others].sort());
});
