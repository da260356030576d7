import { expect, test } from 'vitest';
import { hasDeclared } from '../../src/table/board/Board.ts';
import { tileValues } from '../../src/table/board/notation.ts';
import { decide } from '../mahjong/ComputerPlayer.ts';
import { shuffled } from '../mahjong/MahjongDesk.ts';
import { KwxHand, type KwxRules } from './KwxHand.ts';
import { namesOf } from './names.ts';

const VALUES = [...tileValues('中发白 123456789条 123456789筒')];

test.each([
  ['46条 123筒 55筒 5条', '', '卡五星'],
  ['456条 123筒 55筒 78筒 9筒', '', '平胡'],
  ['113355条 22446688筒', '', '七对'],
  ['11113355条 224466筒', '', '龙七对'],
  ['45条 22筒 666条 3条', '333条', '明四归'],
  ['中中 5条 5条', '发发发 白白白', '小三元'],
  ['5条 5条', '111条 222条 333条 444条', '清一色 手抓一'],
  ['222333条 66筒 888筒 2筒 22筒', '', '碰碰胡'],
])('%s with %s is a hand of %s', (hand, melds, names) => {
  const groups = melds.split(' ').filter(Boolean);
  const won = { hand: tileValues(hand), melds: groups.map((text) => ({ code: 202, values: tileValues(text) })) };
  expect(namesOf(won).map(({ name }) => name)).toEqual(names.split(' '));
});

const common = { chow: false, winOnDiscard: true, rest: 0, values: VALUES };
test.each<[string, KwxRules]>([
  ['six of each tile', { ...common, copies: 6, horses: 3, least: 2, isCounted: true }],
  ['hands that must be shown', { ...common, horses: 1, least: 1, isCrazy: true }],
])('%s: all hands end, and nobody feeds a shown hand who has anything else', (_, rules) => {
  const ends = { shown: 0, won: 0 };
  for (let n = 0; n < 40; n++) {
    const hand = new KwxHand(n % 3, { tiles: shuffled(VALUES, undefined, rules.copies) }, rules, () => {}, 3);
    hand.deal();
    hand.begin();
    while (!hand.outcome) {
      const [[seat, choices]] = [...hand.open] as [[number, { code: number; tiles: number[] }[]]];
      const awaited = [...hand.shown].flatMap(([other, { paiArr }]) =>
        other === seat ? [] : paiArr.map(({ paiVal }) => paiVal),
      );
      const discards = choices.filter(({ code }) => code === 200).map(({ tiles }) => tiles[0]!);
      const isFeeding = discards.some((value) => awaited.includes(value));
      if (isFeeding && !hasDeclared(hand.board.seats[seat]!)) {
        expect(discards.every((value) => awaited.includes(value))).toBe(true);
      }
      const { code, tiles } = decide(hand, seat);
      expect(hand.answer(seat, code, tiles)).toBe(true);
    }
    ends.shown += hand.shown.size;
    ends.won += Number(hand.outcome.winner !== null);
  }
  expect(ends.shown).toBeGreaterThan(20);
  expect(ends.won).toBeGreaterThan(20);
});
