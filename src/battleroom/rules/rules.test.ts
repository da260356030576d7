/*
 * Checks the scoring rules on hands written as short text, from whether a hand wins and how it
 * splits to its fans, its multiple and the tiles it waits for. `codes` turns the text into tile
 * codes for almost all tests, and small helpers build melds and won hands from it or print splits
 * as strings that are easy to compare. The last test goes through a board instead, so it works
 * with the table's tile numbers. No test depends on state left by another one.
 */
import { expect, test } from 'vitest';
import { emptyBoard } from '../../table/board/Board.ts';
import { tileValues } from '../../table/board/notation.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import { codeOf } from './codes.ts';
import { CARD_TYPE_X8G as FAN, fanOf } from './FanConfig.ts';
import { readyOptions } from './hints.ts';
import { type Group, splitsOf } from './splits.ts';
import type { Meld, Won } from './WinHandInfo.ts';
import { CheckPlayOutCardToTing, getHuTingList } from './waits.ts';
import { checkQidui, isCanHupai } from './winCheck.ts';
import { GetHuTypeCombo, GetMulByClient } from './worth.ts';

/**
 * The order of the text matters, because `wonHand` takes the last code as the winning tile and
 * `meld` takes the first one as the code of the set.
 */
const codes = (text: string) => tileValues(text).map(codeOf);

test.each([
  ['中中', true],
  ['中中中中中', true],
  ['111123条 55筒', true],
  // Five equal tiles never win without a dragon, even if they form sets.
  ['11111234条', false],
  ['11111234条 11筒 中', true],
  ['9条 中中 55筒', true],
  ['89条 中 55筒', true],
  ['1123条 中', true],
  ['11247条', false],
  ['11123条', true],
  ['134578万 22筒', false],
])('%s consists of sets and a pair: %s', (hand, wins) => {
  expect(isCanHupai(codes(hand))).toBe(wins);
});

// The third hand has only 12 tiles, too few for seven pairs. In the fourth, the dragon joins the
// three 1s, and the four equal tiles count as two pairs.
test.each([
  ['11223344556677条', true],
  ['112233445566条 中中', true],
  ['11122334455条 中', false],
  ['1112233445566条 中', true],
  // More than four equal tiles don't count as a third pair.
  ['11111122334455条', false],
  ['1122334455667条', false],
])('%s consists of seven pairs: %s', (hand, wins) => {
  expect(checkQidui(codes(hand))).toBe(wins);
});

/** '123/1' is a run in which a dragon stands for the 1. */
const groupText = ({ kind, low, jokerRank }: Group) => {
  // The text drops the suit, so a pair of red dragons also reads as 11, like the rank of code 31.
  const tiles = kind === 'run' ? [low, low + 1, low + 2] : Array(kind === 'pair' ? 2 : 3).fill(low);
  return tiles.join('') + (jokerRank ? `/${jokerRank}` : '');
};
/**
 * The leading number is the count of dragons that no group uses.
 */
const readings = (hand: string) =>
  splitsOf(codes(hand)).map(({ groups, jokers }) => [jokers, ...groups.map(groupText)].join(' '));

// Order and repeats are part of the expectation: 1123 with a dragon has two different readings,
// but each is listed twice.
test.each([
  ['1123条 中', ['0 234/4 11', '0 123/1 11', '0 123/1 11', '0 234/4 11']],
  ['111222333条 55条', ['0 111 222 333 55']],
  ['中中', ['0 11', '0 11']],
  ['1133条 5577条 2244万 99万', ['0 11 33 55 77 22 44 99']],
])('splits %s into sets and a pair, or into seven pairs', (hand, expected) => {
  expect(readings(hand)).toEqual(expected);
});

// The 7, 8 and 9 need two dragons each to become triplets, which takes all six, so the leading
// number falls from 6 to 0.
test('with enough spare dragons, the run 789 can also become the triplets 777, 888 and 999', () => {
  const found = readings('12378955条 中中中中中中');
  for (const reading of ['6 123 789 55', '0 123 777/7 888/8 999/9 55', '6 789 123 55'])
    expect(found).toContain(reading);
  // The split into seven pairs has to come last, because the scoring adds the fans for pairs to
  // the last split.
  expect(found.at(-1)).toBe('0 11 22 33 55 77 88 99');
});

test('every way to split a hand uses as many tiles as the hand has', () => {
  const hands = ['11222334455条 中中', '2233344455万 中中中', '12223345条 678筒 99万 中', '234677889条 中中中中中'];
  for (const hand of hands) {
    for (const { groups, jokers } of splitsOf(codes(hand))) {
      // Starting from the unused dragons completes the sum: 6 123 789 55 gives 6 + 3 + 3 + 2 = 14.
      // Dragons inside a group are already counted with it.
      const used = groups.reduce((sum, { kind }) => sum + (kind === 'pair' ? 2 : 3), jokers);
      expect([jokers >= 0, used]).toEqual([true, codes(hand).length]);
    }
  }
});

/**
 * The kind depends on the number of tiles alone, so a run can't be written this way.
 */
const meld = (text: string): Meld => {
  const tiles = codes(text);
  return { kind: tiles.length === 4 ? 'kong' : 'triplet', code: tiles[0]! };
};
/** The last tile of the hand is the winning one; "暗" marks a concealed kong. */
const wonHand = (hand: string, melds: readonly string[], details: Partial<Won> = {}): Won => ({
  hand: codes(hand),
  tile: codes(hand).at(-1)!,
  melds: melds.map((text) => ({ ...meld(text.replace('暗', '')), isConcealed: text.includes('暗') })),
  from: 'discard',
  ...details,
});

const names = (fans: readonly number[]) => fans.map((id) => fanOf(id)!.name);

// The pattern column names fans that must be present, not the full list. In the row with 百万石, the
// ranks add up to 84 + 11 + 7 = 102, which reaches the minimum of 100, and the fourth 7 makes the
// root.
test.each<[hand: string, melds: string[], pattern: string, multiple: number]>([
  ['123456万 678条 55条 12筒 3筒', [], '平胡', 1],
  ['222888万 44条 555条 33筒 3筒', [], '四暗刻', 8],
  ['2334455678万 5万', ['999万'], '清一色', 4],
  ['222888万 5万 5万', ['333万', '444万'], '三节高 清一色', 32],
  ['1133条 5577条 2244万 9万 9万', [], '七对', 4],
  ['3344556677889条 9条', [], '连七对', 64],
  ['44556677889条 中中 9条', [], '连七对', 64],
  ['2222万 446688条 559万 9万', [], '龙七对 带根', 16],
  ['6条 6条', ['111条', '333条', '555万', '888万'], '金钩钓 全求人', 4],
  ['中中', ['111条', '333条', '555万', '888万'], '红中金钩钓 全求人', 8],
  ['6条 6条', ['1111条', '3333条', '5555万', '9999万'], '十八罗汉 全求人 带根', 512],
  ['123条 456筒 789万 222万 5筒 5筒', [], '一条龙', 2],
  ['123456789条 34万 55筒 2万', [], '青龙', 4],
  ['12345678条 中 34万 55筒 2万', [], '青龙', 4],
  ['1112345678999万 5万', [], '九莲宝灯', 64],
  ['111234567899万 中 5万', [], '九莲宝灯', 64],
  ['1122335577889筒 9筒', [], '一色双龙会', 64],
  ['66777888999万 56万 7万', [], '百万石 带根', 32],
  ['222万 777条 8筒 8筒', ['333筒', '444万'], '混三节', 4],
])('the hand %s with the melds %j scores %s', (hand, melds, pattern, multiple) => {
  const worth = GetHuTypeCombo(wonHand(hand, melds))!;
  for (const name of pattern.split(' ')) expect(names(worth.fans)).toContain(name);
  // The multiple must match exactly, so an additional fan that changes the score fails here even
  // though the check by name allows it.
  expect(worth.multiple).toBe(multiple);
});

test('a hand that doesn’t win has no score', () => {
  // The result is null rather than a low score; `readyOptions` relies on such a missing value to
  // show its default factor.
  expect(GetHuTypeCombo(wonHand('134578万 22筒', []))).toBeNull();
});

test('lists the winning tiles with the dragon last, and none while the hand has tiles of the given-up suit', () => {
  const bamboo = 1;
  expect(getHuTingList(codes('2345678万 555筒 11筒 9条'), bamboo)).toEqual([]);
  // The 2 gives 234 567 678, the 5 gives 345 567 678, and the 8 gives 345 678 678.
  expect(getHuTingList(codes('345678万 555筒 11筒 67万'), bamboo)).toEqual(codes('258万 中'));
  const found = CheckPlayOutCardToTing(codes('345678万 555筒 11筒 67万 9条'), bamboo);
  // Any other discard would keep the 9条, which belongs to the given-up suit.
  expect([...found.keys()]).toEqual(codes('9条'));
});

test('the list of winning tiles includes the fan (winning pattern) for an edge wait', () => {
  // The 3 completes 123 next to 456, 789 and the pair 99, so the wait is at the closed end of the
  // run.
  const { hand, tile, melds } = wonHand('1245678999万 3万', ['222万']);
  expect(GetMulByClient({ hand, tile, melds })!.fans).toContain(FAN.Bianzhang);
});

test('shows which tiles complete the hand after a pong of red dragons', () => {
  const board = emptyBoard(1);
  const tilesOf = (text: string) => tileValues(text).map((value) => ({ value, flag: 0 }));
  board.seats[0]!.hand = tilesOf('2355条');
  // With no other tile in the meld, `meldsOf` falls back to the code of the red dragon.
  board.seats[0]!.melds = [{ code: Opt_Enum_MJ.OPT_PENG, tiles: tilesOf('中中中') }];

  const waits = readyOptions(board, 0).flatMap(({ paiArr }) => paiArr);
  // `paiVal` holds table numbers, so the expected tiles aren't converted with `codes`.
  expect(waits.map(({ paiVal }) => paiVal)).toEqual(tileValues('14条 中'));
});
