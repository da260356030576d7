/*
 * Checks the rules of a hand without a desk. Many tests fix the wall and the players' tiles, call
 * `begin`, send moves with `answer` and then read the open choices, the last move or the outcome.
 * Tiles must be placed before `begin`, because the first offers depend on them. In a fixed wall,
 * the tile at the end is taken first. Other tests let bots play shuffled hands, or call the
 * functions for patterns and payments directly.
 */
import { expect, test } from 'vitest';
import { tiles, tileValues } from '../../src/table/board/notation.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { SUITED_VALUES } from '../../src/table/rules/blocks.ts';
import { firstWins } from '../../src/variants/hunancs/firstWins.ts';
import { messages } from '../../src/variants/hunancs/messages.ts';
import { playOut } from '../../testing/playOut.ts';
import { chooseForAbsent } from '../mahjong/ComputerPlayer.ts';
import { choosePlan, missingTiles } from '../mahjong/plans.ts';
import { readyOptions } from '../mahjong/readyOptions.ts';
import { seededRandom } from '../mahjong/seededRandom.ts';
import { shuffled } from '../mahjong/Wall.ts';
import { partsOf, partsText, seatHitBy } from './birds.ts';
import { ChangshaHand } from './ChangshaHand.ts';
import { greatNames } from './greatHands.ts';

const { OPT_CHU_PAI, OPT_CHI, OPT_PENG, OPT_MGANG, OPT_HU, OPT_GUO, OPT_AGANG } = Opt_Enum_MJ;
/**
 * As two tiles stay undrawn, a wall of three has one tile to give, which is offered as the last.
 * Turning up two tiles after a kong needs at least four.
 */
const RULES = { chow: true, winOnDiscard: true, undrawnTiles: 2 };

test.each([false, true])('bots play every hand to its end, and no tile is lost (with a wild tile: %s)', (flip) => {
  const codes = new Set<number>();
  let won = 0;
  for (let seed = 1; seed <= 100; seed++) {
    const rules = { ...RULES, turnsUpWild: flip };
    const hand = new ChangshaHand(seed % 4, { tiles: shuffled(SUITED_VALUES, seededRandom(seed)) }, rules, (id) =>
      codes.add(id),
    );
    hand.deal();
    if (flip) hand.turnUpWildTile();
    hand.begin();
    const onTable = playOut(hand);
    // The three suits have 3 × 9 × 4 = 108 tiles. Birds and the turned-up wild tile have left the
    // wall without reaching a player, so they are added separately.
    const tileCount = onTable.length + hand.birds.length + hand.tilesLeft + Number(flip);
    expect(tileCount, `seed ${seed}`).toBe(108);
    if (hand.outcome!.winner !== null) won++;
  }

  const { OPENING_KONG, OPENED_TILES, OPENED_TILES_REFUSED, LAST_TILE_OFFER } = messages;
  const expected = [OPT_CHI, OPT_PENG, OPT_MGANG, OPT_HU, OPENING_KONG, OPENED_TILES, OPENED_TILES_REFUSED];

  expect([...expected, ...(flip ? [] : [LAST_TILE_OFFER])].filter((code) => !codes.has(code))).toEqual([]);
  expect(won).toBeGreaterThan(90);
});

test('bots go on playing for a pair of 2, 5 or 8, even if they hold all tiles of a suit from 1 to 9', () => {
  const hand = new ChangshaHand(0, { tiles: shuffled(SUITED_VALUES) }, RULES, () => {});
  hand.board.seats[0]!.hand = tiles('123456789万 456条 11筒');
  expect(missingTiles(choosePlan(hand, 0), hand.valuesOf(0))).toBeGreaterThan(0);
});

/**
 * Seat 0 is the banker and has 14 tiles. After a kong of 1111万, its other ten wait for 1筒 and 4筒.
 * Seat 1 waits only for 7筒, between 6 and 8, so its plain hand may win on a discard. Seats 2 and 3
 * aren't ready.
 */
const HANDS = [
  '1111万 234567条 88条 23筒',
  '456789万 234筒 68筒 55条',
  '147万 369条 147筒 1346条',
  '147万 369条 147筒 1346条',
];
const [ONE, SEVEN] = [tileValues('1万'), tileValues('7筒')];

// In the second case, the wall has three tiles, so the draw after the discard of 1万 becomes an
// offer that starts with seat 1. Three seats pass, and seat 0 accepts. The 7筒 doesn't complete its
// hand, so it counts as a discard on which seat 1 can win.
test.each<[string, string, [Seat, number, number[]][], number]>([
  ['a tile that was turned up after a kong', '99筒 97筒', [[0, 253, tileValues('1111万')]], messages.OPENED_TILES],
  [
    'the last tile of the wall',
    '99筒 7筒',
    [
      [0, OPT_CHU_PAI, ONE],
      [1, OPT_GUO, []],
      [2, OPT_GUO, []],
      [3, OPT_GUO, []],
      [0, messages.LAST_TILE_OFFER, []],
    ],
    OPT_CHU_PAI,
  ],
])('a player who reconnects is notified of a tile that they can win on: %s', (_, wall, moves, code) => {
  const hand = new ChangshaHand(0, { tiles: tileValues(wall) }, RULES, () => {});
  for (const [seat, text] of HANDS.entries()) hand.board.seats[seat]!.hand = tiles(text);
  hand.begin();
  for (const move of moves) expect(hand.answer(...move), `${move}`).toBe(true);
  expect(hand.openChoices.get(1)).toContainEqual({ code: OPT_HU, tiles: SEVEN });
  expect(hand.lastMove).toMatchObject({ operCode: code, pSite: 0 });
  expect(hand.lastMove.operPaiArr[0]!.paiVal).toBe(SEVEN[0]);
});

test.each([
  ['99筒 97筒', true],
  ['99筒 9筒', false],
])('players can only turn up tiles after a kong if two can be taken from the wall: %s', (wall, isOffered) => {
  const hand = new ChangshaHand(0, { tiles: tileValues(wall) }, RULES, () => {});
  for (const [seat, text] of HANDS.entries()) hand.board.seats[seat]!.hand = tiles(text);
  hand.begin();
  const offeredCodes = hand.openChoices.get(0)!.map(({ code }) => code);
  expect(offeredCodes).toContain(OPT_AGANG);
  expect(offeredCodes.includes(messages.OPENING_CONCEALED_KONG)).toBe(isOffered);
});

test.each(['34条', '43条'])(
  'if a player can win on both tiles turned up after a kong (%s), the more valuable win is offered first',
  (turnedUp) => {
    const hand = new ChangshaHand(0, { tiles: tileValues(`99筒 ${turnedUp}`) }, RULES, () => {});
    for (const [seat, text] of HANDS.entries()) hand.board.seats[seat]!.hand = tiles(text);
    // The 3 completes four triplets, the 4 only a plain hand.
    hand.board.seats[0]!.hand = tiles('1111万 2223条 555999筒');
    hand.begin();
    hand.answer(0, messages.OPENING_CONCEALED_KONG, tileValues('1111万'));
    const wins = hand.openChoices.get(0)!.filter(({ code }) => code === OPT_HU);
    // The 3条 becomes a pair beside 222条, worth 6. The 4条 gives 234条 and a pair of 2, worth 1.
    // `openedByWorth` sorts by these values, so the order in the wall doesn't matter.
    expect(wins.flatMap((win) => win.tiles)).toEqual(tileValues('34条'));
  },
);

test('nobody can win on the last tile of the wall if it is wild and another player has turned it up', () => {
  const hand = new ChangshaHand(0, { tiles: tileValues('99筒 7筒') }, RULES, () => {});
  for (const [seat, text] of HANDS.entries()) hand.board.seats[seat]!.hand = tiles(text);
  hand.board.wild = SEVEN;
  hand.begin();
  hand.answer(0, OPT_CHU_PAI, ONE);
  for (const seat of [1, 2]) hand.answer(seat, OPT_GUO, []);
  expect(hand.answer(3, messages.LAST_TILE_OFFER, [])).toBe(true);
  // A winner of null means that the hand has ended in a draw. If it were still running,
  // `outcome?.winner` would be undefined.
  expect([hand.openChoices.size, hand.outcome?.winner]).toEqual([0, null]);
});

// In the second case, the wild 9筒 would complete the hand too, but `mayWinOnDiscard` doesn't count
// it, so 7筒 remains the single wait. In the third, 1筒, 4筒 and 7筒 all fit, which is too many for a
// plain hand, but the wall is down to the undrawn tiles, which makes the hand valuable.
test.each([
  ['a plain hand that waits for a single tile', '456789万 234筒 68筒 55条', '1234条'],
  ['such a hand if wild tiles would complete it, too', '456789万 234筒 68筒 55条', '1234条', '9筒'],
  ['a plain hand that waits for several tiles if it is the last discard', '456789万 234筒 56筒 55条', '12条'],
  ['a single tile of any number if all sets were claimed', '7筒', '1234条', '', ['123万', '456万', '789万', '123条']],
])('a player can win on a discard with %s', (_, text, wall, wild = '', sets: readonly string[] = []) => {
  const hand = new ChangshaHand(0, { tiles: tileValues(wall) }, RULES, () => {});
  for (const [seat, other] of HANDS.entries()) hand.board.seats[seat]!.hand = tiles(other);
  hand.board.seats[0]!.drawn = tiles('7筒');
  const melds = sets.map((set) => ({ code: OPT_CHI, tiles: tiles(set) }));
  Object.assign(hand.board.seats[1]!, { hand: tiles(text), melds });
  hand.board.wild = tileValues(wild);
  hand.begin();
  hand.answer(0, OPT_CHU_PAI, SEVEN);
  expect(hand.openChoices.get(1)).toContainEqual({ code: OPT_HU, tiles: SEVEN });
});

test.each([
  ['wins', OPT_HU, SEVEN, false],
  ['passes', OPT_GUO, [], true],
])(
  'tiles are only turned up after an added kong if nobody wins on its fourth tile: a player %s',
  (_, code, answer, areTurnedUp) => {
    const ids: number[] = [];
    const hand = new ChangshaHand(0, { tiles: tileValues('1111条 9999万') }, RULES, (id) => ids.push(id));
    for (const [seat, text] of HANDS.entries()) hand.board.seats[seat]!.hand = tiles(text);
    Object.assign(hand.board.seats[0]!, {
      hand: tiles('234567条 88条 23筒 7筒'),
      melds: [{ code: OPT_PENG, tiles: tiles('777筒') }],
    });

    hand.begin();
    expect(hand.answer(0, messages.OPENING_ADDED_KONG, tileValues('7777筒'))).toBe(true);
    // A win takes the fourth 7筒 before `openTiles` is reached. A pass leads there through
    // `continueUnclaimed`, because the last move is still the added kong.
    expect(hand.answer(1, code, answer)).toBe(true);
    expect([ids.includes(messages.OPENED_TILES), hand.winners]).toEqual([areTurnedUp, areTurnedUp ? [] : [1]]);
  },
);

// The first hand lacks a fourth triplet, the second has only one suit, and the third needs no
// sets, only numbers 2, 5 and 8. Waits are compared in order: 条, 万, 筒.
test.each([
  ['222888555万 99条 11筒', '9条 1筒'],
  ['1123万 445566789万', '147万'],
  ['22558万 22588条 258筒', '258条 258万 258筒'],
])('players see what the valuable hand %s waits for, although its pair is no 2, 5 or 8', (text, waits) => {
  const hand = new ChangshaHand(0, { tiles: [] }, RULES, () => {});
  hand.board.seats[0]!.hand = tiles(text);
  const [option] = readyOptions(hand, 0);
  expect(option?.paiArr.map(({ paiVal }) => paiVal)).toEqual(tileValues(waits));
});

test('the tiles that a player waits for are listed with a valuable hand’s points if all sets were claimed', () => {
  const hand = new ChangshaHand(0, { tiles: [] }, RULES, () => {});
  const melds = ['123万', '456万', '789万', '123条'].map((set) => ({ code: OPT_CHI, tiles: tiles(set) }));
  Object.assign(hand.board.seats[0]!, { hand: tiles('7筒'), melds });
  expect(readyOptions(hand, 0)[0]?.paiArr).toMatchObject([{ paiVal: SEVEN[0], paiBeiShu: 6 }]);
});

// One more tile can't make these hands a plain win, yet `waitsOf` finds tiles for them. In this
// case, `findBestMove` chooses to discard the drawn tile.
test.each([
  ['22558万 22588条 258筒', '1筒'],
  ['2226699万 111888筒', '3万'],
  ['1113334446669万', '5筒'],
])('auto-play keeps the valuable ready hand %s', (text, drawn) => {
  const hand = new ChangshaHand(0, { tiles: tileValues('1234条') }, RULES, () => {});
  Object.assign(hand.board.seats[0]!, { hand: tiles(text), drawn: tiles(drawn) });
  hand.begin();
  expect(chooseForAbsent(hand, 0)).toEqual({ code: OPT_CHU_PAI, tiles: tileValues(drawn) });
});

test('after a win on a discard, birds (bonus tiles) never hit the players who don’t pay', () => {
  const hand = new ChangshaHand(0, { tiles: tileValues('2424条') }, RULES, () => {});
  for (const [seat, text] of HANDS.entries()) hand.board.seats[seat]!.hand = tiles(text);
  hand.board.seats[0]!.drawn = tiles('7筒');
  hand.begin();
  hand.answer(0, OPT_CHU_PAI, SEVEN);
  // The win draws up to two birds from what the wall still has. Number 1 stands for the winner, so
  // 4 is three seats further: (1 + 3) % 4 = 0.
  hand.answer(1, OPT_HU, SEVEN);

  // Counted from the winner, the 2 would hit the next seat, and the 4 hits the discarder.
  const [four, two] = tileValues('42条');
  expect(hand.birds).toEqual([
    { value: four, seat: 0 },
    { value: two, seat: null },
  ]);
});

// The first two hands prove their win with four equal tiles and with two triplets. The next two
// show everything, as they have no 2, 5 or 8, or lack a suit. None of this is true of the last.
test.each([
  ['1111万 234条 567筒 889筒', '大四喜', '1111万'],
  ['111万 222条 34条 567筒 88筒', '六六顺', '111万 222条'],
  ['1346万 1346条 134679筒', '板板胡', '1346万 1346条 134679筒'],
  ['1345万 123456789条', '缺一色', '1345万 123456789条'],
  ['1345万 12345条 6789筒', '', ''],
])('before the first discard, the hand %s wins with these patterns: "%s"', (hand, name, shown) => {
  const sorted = (values: readonly number[]) => [...values].sort((a, b) => a - b);
  const { names, shown: tiles } = firstWins(tileValues(hand));
  expect([names.join(' '), sorted(tiles)]).toEqual([name, sorted(tileValues(shown))]);
});

// In the third hand, 发 serves as the fourth 1万, so the pattern is the same as in the second. The
// last hand is complete, but plain, so it has no names.
test.each([
  ['1122万 5566条 778899筒', '七对'],
  ['1111万 5566条 778899筒', '豪华七对'],
  ['111万 5566条 778899筒 发', '豪华七对'],
  ['22558万 22588条 2558筒', '将将胡'],
  ['111万 333条 444条 666筒 99筒', '碰碰胡'],
  ['123456789万 11199万', '清一色'],
  ['123456789万 111条 55条', ''],
])('the hand %s, in which 发 is wild, has these valuable patterns: "%s"', (hand, name) => {
  expect(greatNames({ hand: tileValues(hand), melds: [], wild: tileValues('发') }).join(' ')).toBe(name);
});

test('each bird (bonus tile) that hits the winner or the payer doubles the win, and the raises of both are added', () => {
  // The bird (bonus tile) with number 5 hits the winner, the one with number 2 the next seat.
  const birds = [5, 2].map((value) => ({ value, seat: seatHitBy(value, 1) }));
  // Seats 0 and 3 pay 6, doubled by the bird on the winner, so 6 more for birds. Seat 2 is hit as
  // well and pays 6 × 2 × 2 = 24, of which 18 are for birds. Its raises are the winner's 2 plus
  // its own 1. The winner receives the sums: 18, 7 and 30.
  expect(partsOf({ winner: 1, from: null, times: 6 }, birds, [0, 2, 1, 0])).toEqual([
    { hand: -6, raises: -2, birds: -6 },
    { hand: 18, raises: 7, birds: 30 },
    { hand: -6, raises: -3, birds: -18 },
    { hand: -6, raises: -2, birds: -6 },
  ]);
  expect(partsOf({ winner: 1, from: 2, times: 1 }, birds)[1]).toEqual({ hand: 1, raises: 0, birds: 3 });

  const texts = [partsText({ hand: 18, raises: 0, birds: 30 }), partsText({ hand: -6, raises: -2, birds: 0 })];
  expect(texts).toEqual(['胡+18、鸟+30', '胡-6、漂-2']);
  // One of the points for the hand, and three of those for the birds, are from a win before the first discard.
  const withEarlyWin = partsText({ hand: -13, raises: -1, birds: -39 }, { hand: -1, raises: 0, birds: -3 });
  // The early win comes first, with 1 + 3 = 4, and is taken out of the other amounts: 13 - 1 = 12
  // for the hand and 39 - 3 = 36 for the birds.
  expect(withEarlyWin).toBe('起手胡-4、胡-12、漂-1、鸟-36');
});
