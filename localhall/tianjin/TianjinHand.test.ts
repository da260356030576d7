/*
 * Tests the referee for hands that only a drawn tile can win: first the naming of patterns on bare
 * tile values, then whole hands played to their end, then single rules in set-up positions. The
 * set-up tests skip dealing. They write tiles straight onto the board, call `begin` to open the
 * choices of seat 0, and send moves through `answer`. Wild tiles that a test sets itself must be
 * on the board before `begin`, since the offered choices depend on them.
 */
import { expect, test } from 'vitest';
import { tiles, tileValues } from '../../src/table/board/notation.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { PLAIN_VALUES } from '../../src/table/rules/blocks.ts';
import { WIN_CLIPS } from '../../src/variants/tianjin/winNames.ts';
import { playOut } from '../../testing/playOut.ts';
import { chooseForAbsent, chooseMove } from '../mahjong/ComputerPlayer.ts';
import { readyOptions } from '../mahjong/readyOptions.ts';
import { seededRandom } from '../mahjong/seededRandom.ts';
import { shuffled } from '../mahjong/Wall.ts';
import { billsOf, sumOf } from './bill.ts';
import { TianjinHand, type TianjinRules } from './TianjinHand.ts';
import { winNames } from './winNames.ts';

const RULES: TianjinRules = { chow: false, winOnDiscard: false, undrawnTiles: 0, turnsUpWild: true };

// The last tile of each text is the drawn one: in the third row, 5万 fills the gap in 46万 and gives
// 捉五. 9万 and 1万 are wild in all rows, so the 龙 of the first row contains wild tiles, while that of
// the second has none and lacks 本混.
test.each([
  ['123456789万 中中 55筒 5筒', '本混 龙'],
  ['123456789条 中中 55筒 5筒', '龙'],
  ['123条 46万 中中中 789筒 白白 5万', '捉五'],
  ['123456789条 567筒 1万 5筒', '混吊 龙'],
  ['234555789条 567筒 1万 1条', '龙'],
  ['123条 456筒 789筒 中中中 1万 9条', '混吊'],
  ['123条 456筒 789筒 中中中 9条 9条', '素胡 提溜'],
  ['123条 45筒 1万 789筒 中中中 9条 9条', '平胡'],
])('the hand %s wins with the patterns %s', (text, names) => {
  expect(winNames(tileValues(text), { wild: tileValues('9万 1万'), sevenPairs: false }).join(' ')).toBe(names);
});

test.each<[string, Partial<TianjinRules>]>([
  ['plain', {}],
  ['bots finish hands with wild winds and dragons', { wildKinds: true }],
  ['bots finish hands in which wins can be passed up', { canPassWin: true }],
  ['bots finish hands in which players can declare a ready hand', { declares: true }],
])('every hand reaches a valid end: %s', (_, rules) => {
  const names = new Set<string>();
  for (let seed = 1; seed <= 60; seed++) {
    const tell = () => {};
    // Seeds 1, 2 and 3 give three, four and two seats, and so on in turn.
    const seats = 2 + (seed % 3);
    const hand = new TianjinHand(
      seed % seats,
      { tiles: shuffled(PLAIN_VALUES, seededRandom(seed)) },
      { ...RULES, ...rules },
      tell,
      seats,
    );
    // A bill adds the raises of payer and winner if one of them is the banker, so each seat needs
    // a number. With the empty default, the price of such a win would be NaN.
    hand.raises = [1, 2, 0, 1].slice(0, seats);
    hand.deal();
    hand.turnUpWildTile();
    hand.begin();
    const onTable = playOut(hand);
    // One of the 136 tiles was turned up.
    expect(onTable.length + hand.tilesLeft).toBe(135);
    // All payments add up to 0. Kongs are also paid for if nobody has won.
    const sums = billsOf(hand).map(sumOf);
    expect(sums.reduce((sum, own) => sum + own, 0)).toBe(0);
    // Each name is followed by a space, so a win with 本混 and 龙 is looked up as '本混 龙 '. Hands
    // without a winner add nothing.
    if (hand.outcome!.winner !== null) names.add(hand.outcome!.kinds.map(({ name }) => `${name} `).join(''));
  }

  names.delete('平胡 ');
  // Without this, the loop below would also pass if hardly any patterns had come up.
  expect(names.size).toBeGreaterThan(2);
  for (const name of names) expect(WIN_CLIPS[name], name).toBeDefined();
});

test('a player who lays down dragons before winning still wins with the tile that they have drawn', () => {
  const rules: TianjinRules = { ...RULES, declares: true };
  const hand = new TianjinHand(0, { tiles: tileValues('9条') }, rules, () => {});
  Object.assign(hand.board.seats[0]!, { hand: tiles('123条 46万 中发白 789筒 11筒'), drawn: tiles('5万') });
  hand.begin();
  hand.answer(0, Opt_Enum_MJ.FENGTOU_GANG_ZFB, tileValues('中发白'));

  // Laying down the dragons has replaced the choices, so the win is looked up only now. It has to
  // carry 5万, the drawn tile, for 捉五 to be found.
  const win = hand.openChoices.get(0)!.find(({ code }) => code === Opt_Enum_MJ.OPT_HU)!;
  hand.answer(0, win.code, win.tiles);
  expect(hand.outcome?.kinds.map(({ name }) => name)).toEqual(['捉五']);
});

test('a player who lays down dragons after claiming a discard can’t win yet, because only a drawn tile wins', () => {
  const { OPT_CHU_PAI, OPT_PENG, OPT_HU, FENGTOU_GANG_ZFB } = Opt_Enum_MJ;
  const rules: TianjinRules = { ...RULES, declares: true };
  const hand = new TianjinHand(0, { tiles: tileValues('9条') }, rules, () => {});
  hand.board.seats[0]!.hand = tiles('147万 258筒 369条 东南西北 5万');
  // After claiming 5万 and laying down the dragons, this seat holds 123条 789筒 11筒, which is
  // complete. The win is thus missing because of the claim, not because of the tiles.
  hand.board.seats[1]!.hand = tiles('55万 中发白 123条 789筒 11筒');
  hand.begin();
  hand.answer(0, OPT_CHU_PAI, tileValues('5万'));
  hand.answer(1, OPT_PENG, tileValues('555万'));
  expect(hand.answer(1, FENGTOU_GANG_ZFB, tileValues('中发白'))).toBe(true);
  expect(hand.openChoices.get(1)!.some(({ code }) => code === OPT_HU)).toBe(false);
});

test('after discarding a wild tile, a player is no longer told which tiles they wait for, because they can’t win', () => {
  const hand = new TianjinHand(0, { tiles: tileValues('东 9条') }, RULES, () => {});
  hand.board.wild = tileValues('1筒 2筒');
  // Without 1筒, the 13 tiles left would wait for 3万 and 6万, so an empty list can only come from
  // the discarded wild tile.
  Object.assign(hand.board.seats[0]!, { hand: tiles('123456789条 中中 45万'), drawn: tiles('1筒') });
  hand.begin();
  hand.answer(0, Opt_Enum_MJ.OPT_CHU_PAI, tileValues('1筒'));
  expect(readyOptions(hand, 0)).toEqual([]);
});

test('a player never declares a ready hand with a wild tile, because they couldn’t win after discarding it', () => {
  const { DU_BAO, SHANG_DA_TAI } = Opt_Enum_MJ;
  const rules: TianjinRules = { ...RULES, declares: true };
  const hand = new TianjinHand(0, { tiles: tileValues('东') }, rules, () => {});
  hand.board.wild = tileValues('1筒 2筒');
  Object.assign(hand.board.seats[0]!, { hand: tiles('1筒 2筒 123456789条 中中'), drawn: tiles('中') });
  hand.begin();

  const choices = hand.openChoices.get(0)!;
  const discardsFor = (code: number) =>
    choices.filter((choice) => choice.code === code).map(({ tiles: [tile] }) => tile);
  // This declaration is offered for just one discard, the one that leaves the most waits. Its
  // second value, the level, is dropped by `discardsFor`.
  expect(discardsFor(SHANG_DA_TAI)).toEqual(tileValues('1条'));
  // Discarding 1筒 or 2筒 would leave a ready hand too, but both are wild and must be missing. 中 is
  // held three times and listed once.
  expect(discardsFor(DU_BAO)).toEqual(tileValues('123456789条 中'));
});

test('bots pass up a win once if their hand will probably win again, but auto-play never does', () => {
  const rules: TianjinRules = { ...RULES, canPassWin: true };
  // Nothing is dealt from this wall, so far more than the 40 tiles needed for passing up a win are
  // left.
  const hand = new TianjinHand(0, { tiles: shuffled(PLAIN_VALUES) }, rules, () => {});
  hand.board.wild = tileValues('1万 2万');
  // The wild tile forms a pair with any other tile.
  Object.assign(hand.board.seats[0]!, { hand: tiles('123条 456筒 789筒 中中中 1万'), drawn: tiles('9条') });
  hand.begin();

  const { OPT_HU, GUO_HU } = Opt_Enum_MJ;
  expect([chooseMove(hand, 0).code, chooseForAbsent(hand, 0).code]).toEqual([GUO_HU, OPT_HU]);
  // Has the same effect on the bot's decision as a win passed up earlier, which doubles this
  // multiplier from 1 to 2.
  hand.doubled[0] = 2;
  expect(chooseMove(hand, 0).code).toBe(OPT_HU);
});
