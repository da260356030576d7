/*
 * The tests run the game's rules on plain values, without a table or a window. Hands are written
 * in mahjong notation, and `tileValues` turns them into the numbers that the rules work with.
 * Dealing is checked from two sides: no tile may get lost, and a hand arranged for certain
 * patterns must be recognized by `CheckHu` as having them. The rest covers resuming a saved game,
 * the listed waits, and prices.
 */
import { expect, test } from 'vitest';
import { D } from '../../core/config/D.ts';
import { tileValues } from '../../table/board/notation.ts';
import { CheckHu, CONCEALED_KONG, maipai_hu_type as Hu, type Moment } from './MaipaiHuCheck.ts';
import { MaipaiLogic } from './MaipaiLogic.ts';
import { formatRewardTxt, nextPrice, totalCost } from './rows.ts';
import { isExpired, readSavedGame } from './savedGame.ts';
import { adjustAllPaiData, getFaPaiDataByTingid, newWall, TILE_VALUES } from './wall.ts';

/**
 * None of these values triggers a pattern that depends on timing: tiles are left to buy, moves
 * have been made, and no kong came just before. A case overrides just the field that it is about.
 */
const MIDDLE: Moment = { lastId: 0, leavelPai: 5, optNum: 7 };

// The columns are title, hand, kongs, changes to `MIDDLE` and expected patterns. Each kong is one
// value and takes the place of three tiles in the hand, so four kongs leave only the pair: 14 - 4
// * 3 = 2.
test.each<[string, string, number[], Partial<Moment>, number[]]>([
  ['thirteen tiles never win', '1112223334445条', [], {}, []],
  ['tiles that don’t form sets and a pair don’t win', '1112223334446条 9条', [], {}, []],
  ['a win without a special pattern is recognized', '123456条 234筒 888筒 东东', [], {}, [Hu.JI_HU]],
  [
    'seven pairs are recognized even if they could also be read as runs',
    '11223355667799条',
    [],
    {},
    [Hu.QI_DUI, Hu.QING_YI_SE],
  ],
  [
    'seven pairs including one four of a kind are recognized',
    '1111条 33557799条 东东',
    [],
    {},
    [Hu.HAOHUA_QIDUI, Hu.HUN_YISE],
  ],
  [
    'seven pairs including three fours of a kind are recognized',
    '111133335555条 东东',
    [],
    {},
    [Hu.SAN_HAOHUAQIDUI, Hu.HUN_YISE],
  ],
  [
    'one suit and winds are recognized despite a kong of another suit',
    '123456条 888条 东东',
    [32],
    {},
    [Hu.GEN, Hu.HUN_YISE],
  ],
  ['one suit with a kong of winds doesn’t count as a hand of one suit', '123456条 888条 99条', [1], {}, [Hu.GEN]],
  ['two kongs and four of a kind in the hand count as a single pattern', '111123条 99条', [32, 33], {}, [Hu.GEN]],
  ['four kongs are recognized', '99条', [10, 11, 12, 13], {}, [Hu.SHIBAI_LUOHAN, Hu.GEN, Hu.DUIDUI_HU, Hu.QING_YI_SE]],
  [
    'a win with the last tile that the player can buy is recognized',
    '123456条 234筒 888筒 东东',
    [],
    { leavelPai: 0 },
    [Hu.HAIDI_LAOYUE],
  ],
  [
    'a win with the replacement tile after a kong is recognized, even if it is the last tile that the player can buy',
    '123456条 888筒 东东',
    [1],
    { leavelPai: 0, lastId: CONCEALED_KONG },
    [Hu.GANGSHANG_KAIHUA, Hu.GEN],
  ],
  [
    'a win with the opening hand is recognized',
    '123456789条 888筒 东东',
    [],
    { optNum: 0 },
    [Hu.TIANHU, Hu.YI_TIAO_LONG],
  ],
  [
    'sets of all four winds are recognized',
    '东东东南南南西西西北北北 11条',
    [],
    {},
    [Hu.DASIXI, Hu.DUIDUI_HU, Hu.HUN_YISE],
  ],
  [
    'sets of three winds and a pair of the fourth are recognized',
    '东东东南南南西西西北北 123条',
    [],
    {},
    [Hu.XIAOSIXI, Hu.HUN_YISE],
  ],
])('the winning patterns of a hand in the buy-tiles game are found: %s', (_, hand, gangs, moment, kinds) => {
  // The comparison is exact, so an additional pattern or a different order fails too.
  expect(CheckHu(tileValues(hand), gangs, { ...MIDDLE, ...moment })).toEqual(kinds);
});

// Each case is wrapped once more because `test.each` spreads the outer array into arguments. The
// first case asks for no pattern at all.
test.each([[[]], ...Object.values(Hu).map((kind) => [[kind]])])(
  'dealing a hand for the patterns %s neither loses nor duplicates tiles',
  (types) => {
    const wall = newWall();
    const hand = getFaPaiDataByTingid(wall, types, 3);
    expect(hand).toHaveLength(14);
    // Dealing has to take the tiles out of this same array, or they would be counted twice here.
    // The comparator is needed because the default sort compares numbers as text, with 10 before
    // 2.
    const all = [...hand, ...wall].sort((a, b) => a - b);
    expect(all).toEqual(TILE_VALUES.flatMap((kind) => [kind, kind, kind, kind]));
  },
);

test.each([
  [[Hu.YI_TIAO_LONG, Hu.QING_YI_SE]],
  [[Hu.YI_TIAO_LONG, Hu.HUN_YISE]],
  [[Hu.DUIDUI_HU, Hu.HUN_YISE]],
  [[Hu.GEN, Hu.HUN_YISE]],
  [[Hu.GEN, Hu.YI_TIAO_LONG]],
])('a hand that is dealt without any missing tiles wins with the patterns %s', (types) => {
  const whole = getFaPaiDataByTingid(newWall(), types, -1);
  // Further patterns are allowed, since an arranged hand can happen to fit more than the requested
  // ones.
  expect(CheckHu(whole, [], MIDDLE)).toEqual(expect.arrayContaining(types));
});

test('chosen tiles are moved to the front of the wall in order, except for those that aren’t in it', () => {
  const wall = [1, 2, 3, 4, 5];
  // 9 isn't in the wall and is skipped rather than added. 4 and 3 come in the requested order, and
  // the others keep theirs.
  adjustAllPaiData(wall, [4, 9, 3]);
  expect(wall).toEqual([4, 3, 1, 2, 5]);
});

test('only a complete game that is at most an hour old can be restored', () => {
  const whole = { allPaiData: newWall(), handpaiData: [], gangpaiData: [], dachupaiData: [] };
  expect(readSavedGame(JSON.stringify(whole))).toEqual(whole);
  // The object with only a hand has no `gangpaiData`, so reading its kongs throws, which also ends
  // in null.
  for (const text of ['', '{', 'null', '{"handpaiData":[]}', undefined]) expect(readSavedGame(text)).toBeNull();
  // Exactly 3600 seconds is still accepted. A save from more than an hour in the future is refused
  // like an old one, because the absolute difference counts.
  const ages = [3600, 3601, -3601].map((age) => isExpired({ save_time: 0 }, 1000 * age));
  expect(ages).toEqual([false, true, true]);
});

test('before the first discard, a plain win is listed with its usual multiplier', () => {
  // `D` is shared, so this table stays in place for later tests in the file.
  Object.assign(D, { gameHu: { [Hu.JI_HU]: { huType: 1 } } });
  const logic = new MaipaiLogic();
  logic.handpaiData = tileValues('123456条 234筒 888筒 东 西');
  // Without 西, the hand has four sets and a single 东, which leaves 东 as the one tile to wait for.
  const waits = logic.getDaChuTing().get(tileValues('西')[0]!)!;
  expect(waits.paiArr.map(({ paiBeiShu }) => paiBeiShu)).toEqual([1]);
});

test('each bought tile costs more than the last, and rewards are shown with commas', () => {
  const room = { initial: 200, Single_time: 50 };
  // Three tiles cost 200 + 250 + 300 = 750, and the fourth would cost 350.
  expect([0, 1, 3].map((count) => [nextPrice(room, count), totalCost(room, count)])).toEqual([
    [200, 0],
    [250, 200],
    [350, 750],
  ]);
  expect([0, 999, 1234, 1_234_567].map(formatRewardTxt)).toEqual(['0', '999', '1,234', '1,234,567']);
});
