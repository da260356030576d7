/*
 * Tests the hand with chickens together with the debts worked out from it. Random hands played to
 * the end check what must hold for any deal, a staged discard checks the points for a first
 * chicken, and a table checks the names.
 */
import { expect, test } from 'vitest';
import { tiles, tileValues } from '../../src/table/board/notation.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { SUITED_VALUES } from '../../src/table/rules/blocks.ts';
import { chickenName, PLAIN } from '../../src/variants/gyzj/chickens.ts';
import { playOut } from '../../testing/playOut.ts';
import { seededRandom } from '../mahjong/seededRandom.ts';
import { shuffled } from '../mahjong/Wall.ts';
import { balanceOf, chickensOf, debtsOf } from './debts.ts';
import { GuiyangHand } from './GuiyangHand.ts';

test('bots finish every hand, no tile gets lost, and all scores add up to zero', () => {
  // Entries join the message id and `jipaiFlg`; a message without that flag ends in a space.
  const sent = new Set<string>();
  for (let seed = 1; seed <= 100; seed++) {
    const rules = { chow: false, winOnDiscard: true, undrawnTiles: 1 };
    const wall = { tiles: shuffled(SUITED_VALUES, seededRandom(seed)) };
    // The remainder runs through seats 0 to 3, and the seeded shuffle lets a failing hand be
    // repeated.
    const hand = new GuiyangHand(seed % 4, wall, rules, (id, { jipaiFlg = '' }: any) => sent.add(`${id} ${jipaiFlg}`));
    hand.deal();
    hand.begin();
    const onTable = playOut(hand);
    expect(onTable.length + hand.tilesLeft, `${seed}`).toBe(108);
    const seats = [0, 1, 2, 3];
    const chickens = seats.map((seat) => chickensOf(hand, seat, [10, 39]));
    // The winner counts as ready without a check, as in `GuiyangDesk`.
    const isReady = seats.map((seat) => seat === hand.outcome!.winner || hand.isReady(seat));
    const debts = debtsOf(hand, isReady, chickens);
    // A debt takes from one seat what it gives another, so the balances cancel out.
    expect(seats.reduce((sum, seat) => sum + balanceOf(debts, seat), 0)).toBe(0);
  }

  // Checked after the loop, because a single hand needn't send all of these.
  for (const message of ['202 ', '208 ', '312 1', '312 2']) expect(sent).toContain(message);
});

test.each<[string, Seat[], number, number?]>([
  ['counts twice', [], 2],
  ['counts four times if it is golden', [], 4, PLAIN],
  ['counts nothing if another player has claimed it', [1], 0],
])('the first chicken (bonus tile) that a player with a ready hand discards %s', (_, claimers, points, golden) => {
  const rules = { chow: false, winOnDiscard: true, undrawnTiles: 1 };
  const hand = new GuiyangHand(0, { tiles: tileValues('55万') }, rules, () => {});
  // `deal` isn't called; the tiles are laid out by hand instead.
  for (const seat of hand.board.seats) seat.hand = tiles('147万 258筒 369万 2346筒');
  hand.board.seats[0]!.drawn = tiles('1条');
  // Only this seat holds two 1条, so it can claim the discard for a meld.
  hand.board.seats[1]!.hand = tiles('11条 234567万 34599筒');
  hand.begin();
  hand.answer(0, Opt_Enum_MJ.OPT_CHU_PAI, tileValues('1条'));
  for (const seat of claimers) hand.answer(seat, Opt_Enum_MJ.OPT_PENG, tileValues('111条'));
  // Ends the hand without a winner, although play hasn't finished.
  hand.outcome = { winner: null, from: null, kinds: [], times: 0 };

  const chickens = [0, 1, 2, 3].map((seat) => chickensOf(hand, seat, [PLAIN], golden));
  // Readiness is passed in, so seat 0 counts as ready whatever its tiles are.
  const debts = debtsOf(hand, [true, false, false, false], chickens);
  // Three unready seats each pay: 3 × 2 = 6, or 12 if golden.
  expect(balanceOf(debts, 0, 'chickens')).toBe(3 * points);
});

// Value 10 has three names here, under flags 0, 2 and 4, while flag 0 leaves the name to the
// value.
test.each([
  [0, 10, '常鸡'],
  [0, 39, '乌骨鸡'],
  [0, 14, '翻鸡'],
  [0, 32, '赖子鸡'],
  [2, 10, '金鸡'],
  [4, 10, '冲锋鸡'],
  [12, 39, '金乌骨责任鸡'],
])('a chicken (bonus tile) with flag %s and value %s is named %s', (paiflg, paiVal, name) => {
  expect(chickenName({ paiflg, paiVal }, true)).toBe(name);
});
