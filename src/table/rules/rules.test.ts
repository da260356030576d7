/*
 * Checks the hand rules against known results. Hands are written in tile notation, which
 * `tileValues` turns into the values that the rules take; only the test of `missingTileCount`
 * mostly passes raw values. No state is set up between tests.
 */
import { expect, test } from 'vitest';
import { tileValues } from '../board/notation.ts';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import { countsOf, missingTileCount } from './blocks.ts';
import { isWin, missingToWin, readyDiscards, winningTiles } from './hand.ts';
import { kindsOf } from './kinds.ts';

test.each([
  { hand: '123万 456万 789万 123条 5筒', waits: '5筒' },
  { hand: '123万 456万 78条 中中 789筒', waits: '69条' },
  { hand: '1112345678999万', waits: '123456789万' },
  { hand: '2345678万 中中中 东东东', waits: '258万' },
  { hand: '1199万 2288条 33筒 东东 中', waits: '中' },
  { hand: '东东 中中', waits: '东中' },
  { hand: '5万', waits: '5万' },
  { hand: '13万 白 中中 东东', wild: '白', waits: '2万 东中' },
  { hand: '147万 258条 369筒 东南西北', waits: '' },
])('the hand $hand waits for the tiles "$waits"', ({ hand, wild = '', waits: expected }) => {
  const rules = { wild: wild ? tileValues(wild) : [] };
  // A second 白 completes its hand as well (1白3万, 中中白, 东东), but the expected waits name only
  // ordinary tiles.
  const found = winningTiles(tileValues(hand), rules).filter((value) => !rules.wild.includes(value));
  // `winningTiles` keeps the order of the values it tries, so the expected tiles are sorted by
  // number.
  expect(found).toEqual(expected ? tileValues(expected).sort((a, b) => a - b) : []);
});

test('seven pairs only win if the rules allow them, and only with a complete hand', () => {
  const pairs = tileValues('1199万 2288条 33筒 东东 中中');
  // `slice(3)` leaves 11 tiles. They pass the size check in `isWin` (11 % 3 is 2), but are too few
  // for seven pairs.
  expect([isWin(pairs), isWin(pairs, { sevenPairs: false }), isWin(pairs.slice(3))]).toEqual([true, false, false]);
});

test('if the pair has to be 2s, 5s or 8s, a hand only waits for tiles that lead to such a pair', () => {
  const rules = { pillars: true };
  expect(winningTiles(tileValues('123万 456万 789万 78条 55筒'), rules)).toEqual(tileValues('69条'));
  // 6条 or 9条 would complete the fourth set, but the pair would still be 3s.
  expect(winningTiles(tileValues('123万 456万 789万 78条 33筒'), rules)).toEqual([]);
  expect(winningTiles(tileValues('123万 456万 789万 123条 5筒'), rules)).toEqual(tileValues('5筒'));
});

test('counts how many tiles a hand lacks to win', () => {
  const hands = ['123万 456万 789万 123条 55筒', '123万 456万 789万 12条 55筒', '147万 258条 369筒 东南西北'];
  // In the last hand, no two tiles fit together: four sets and a pair would lack 4 × 2 + 1 = 9
  // tiles, seven pairs only 7.
  expect(hands.map((hand) => missingToWin(tileValues(hand)))).toEqual([0, 1, 7]);
});

test('hands of animals or with eight equal tiles are not mistaken for hands counted before', () => {
  const missing = (values: number[], sets: number) => missingTileCount(countsOf(values), sets);
  const [run, animals] = [
    [10, 11, 12],
    [58, 65, 66, 67],
  ];

  // The order matters: a result carried over from the first call would give 1 instead of 3 here,
  // and 5 instead of 0 below.
  expect([missing(run, 1), missing(animals, 1)]).toEqual([1, 3]);
  expect([missing([10], 2), missing(Array(8).fill(11), 2)]).toEqual([5, 0]);
});

test('lists the discards that make a hand ready', () => {
  const ready = readyDiscards(tileValues('123万 456万 789万 12条 55筒 中'));
  // The key 5 is the value of 中, the only discard that keeps everything else together.
  expect([...ready]).toEqual([[5, tileValues('3条')]]);
});

test.each([
  ['seven pairs whose tiles could also form sets', '11223355667799筒', '七对 清一色'],
  ['seven pairs with four equal tiles, one of them wild', '222万 4466条 88筒 东东南南 中', '豪华七对'],
  ['seven pairs with a pair of wild tiles', '22万 4466条 88筒 东东南南 中中', '豪华七对'],
  ['seven pairs in which a wild tile completes a single one', '2万 334466条 88筒 东东南南 中', '七对'],
  ['triplets that a wild tile completes', '111222万 33条 555筒 88筒 中', '对对胡'],
  ['triplets and a pair with a wild tile', '111222万 333条 555筒 8筒 中', '对对胡'],
  ['a run', '111222万 345条 555筒 8筒 中', '平胡'],
  ['a dragon with a claimed run', '123万 456万 567条 55筒', '一条龙', '789万'],
  ['claimed tiles that don’t complete a dragon', '123万 456万 567条 55筒', '平胡', '678万'],
])('the patterns of a hand include those that count most: %s', (_, text, names, run = '') => {
  const melds = run ? [{ code: Opt_Enum_MJ.OPT_CHI, values: tileValues(run) }] : [];
  const kinds = kindsOf({ hand: tileValues(text), melds, wild: tileValues('中'), countsDragon: true });
  // The order of the names counts too: 七对 and 清一色 both multiply by 4, so they stay in the order in
  // which `patternsOf` lists them.
  expect(kinds.map(({ name }) => name).join(' ')).toBe(names);
});
