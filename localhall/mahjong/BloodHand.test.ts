import { expect, test } from 'vitest';
import { receiverOf } from '../../src/table/blood/swapRoutes.ts';
import { handOf } from '../../src/table/board/Board.ts';
import { BloodHand, suitToGiveUp, tilesToGive } from './BloodHand.ts';
import { decide } from './ComputerPlayer.ts';

const SUITED = [10, 21, 32].flatMap((first) => Array.from({ length: 36 }, (_, at) => first + (at >> 2)));

function shuffled(seed: number): number[] {
  const tiles = [...SUITED];
  for (let at = tiles.length - 1; at > 0; at--) {
    seed = (seed * 48271) % 2147483647;
    const other = seed % (at + 1);
    [tiles[at], tiles[other]] = [tiles[other]!, tiles[at]!];
  }
  return tiles;
}

test('every hand ends, all sums are even, and no tile is lost', () => {
  const names = new Set<string>();
  const winners = [0, 0, 0, 0];
  for (let seed = 1; seed <= 60; seed++) {
    const rules = { chow: false, winOnDiscard: true, rest: 0 };
    const hand = new BloodHand(seed % 4, { tiles: shuffled(seed) }, rules, () => {});
    hand.deal();
    for (const seat of hand.board.seats) seat.missing = suitToGiveUp(handOf(seat).map(({ value }) => value));
    hand.begin();
    while (!hand.outcome) {
      const [seat] = hand.open.keys();
      const { code, tiles } = decide(hand, seat!);
      expect(hand.answer(seat!, code, tiles)).toBe(true);
    }
    for (const { scores, name } of hand.payments) {
      names.add(name);
      expect(scores.reduce((sum, score) => sum + score, 0)).toBe(0);
    }
    winners[hand.winners.length]!++;
    expect(new Set(hand.winners).size).toBe(hand.winners.length);
    const { seats } = hand.board;
    const onTable = seats.flatMap((own) => [
      ...handOf(own),
      ...own.discards,
      ...own.melds.flatMap(({ tiles }) => tiles),
    ]);
    // A tile on which several have won lies before each of them.
    expect(onTable.length + hand.left).toBeGreaterThanOrEqual(108);
  }
  expect(winners[3]).toBeGreaterThan(10);
  for (const name of ['刮风', '下雨', '平胡']) expect(names).toContain(name);
});

test('tiles to give, and where they go', () => {
  expect(tilesToGive([10, 11, 21, 22, 23, 24, 32, 33, 34, 35, 36, 37, 38])).toEqual([21, 22, 23]);
  expect(suitToGiveUp([10, 11, 21, 22, 32, 33, 34])).toBe(1);
  const routes = [1, 3, 6].map((die) => [0, 1, 2, 3].map((seat) => receiverOf(seat, die, [0, 1, 2, 3])));
  expect(routes).toEqual([
    [3, 0, 1, 2],
    [2, 3, 0, 1],
    [1, 2, 3, 0],
  ]);
  expect([0, 1, 3].map((seat) => receiverOf(seat, 2, [0, 1, 3]))).toEqual([3, 0, 1]);
  expect([0, 2].map((seat) => receiverOf(seat, 5, [0, 2]))).toEqual([2, 0]);
});
