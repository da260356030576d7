import { expect, test } from 'vitest';
import { SUITED_VALUES } from '../../src/table/rules/blocks.ts';
import { chickenName } from '../../src/variants/gyzj/chickens.ts';
import { playOut } from '../../testing/playOut.ts';
import { seededRandom } from '../mahjong/seededRandom.ts';
import { shuffled } from '../mahjong/Wall.ts';
import { balanceOf, chickensOf, debtsOf } from './debts.ts';
import { GuiyangHand } from './GuiyangHand.ts';

test('bots finish every hand, no tile gets lost, and all scores add up to zero', () => {
  const sent = new Set<string>();
  for (let seed = 1; seed <= 100; seed++) {
    const rules = { chow: false, winOnDiscard: true, undrawnTiles: 1 };
    const wall = { tiles: shuffled(SUITED_VALUES, seededRandom(seed)) };
    const hand = new GuiyangHand(seed % 4, wall, rules, (id, { jipaiFlg = '' }: any) => sent.add(`${id} ${jipaiFlg}`));
    hand.deal();
    hand.begin();
    const onTable = playOut(hand);
    expect(onTable.length + hand.tilesLeft, `${seed}`).toBe(108);
    const seats = [0, 1, 2, 3];
    const chickens = seats.map((seat) => chickensOf(hand, seat, [10, 39]));
    const isReady = seats.map((seat) => seat === hand.outcome!.winner || hand.isReady(seat));
    const debts = debtsOf(hand, isReady, chickens);
    expect(seats.reduce((sum, seat) => sum + balanceOf(debts, seat), 0)).toBe(0);
  }

  for (const message of ['202 ', '208 ', '312 1', '312 2']) expect(sent).toContain(message);
});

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
