import { expect, test } from 'vitest';
import { tiles, tileValues } from '../../src/table/board/notation.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { CODE } from '../../src/variants/zodiac/codes.ts';
import { plainGame } from '../mahjong/MahjongGame.ts';
import { defaultChoice } from '../mahjong/Questions.ts';
import { ZodiacHand } from './ZodiacHand.ts';

test.each([
  ['wins', CODE.WIN_ON_FLIP, tileValues('5条'), [1, 2]],
  ['passes', Opt_Enum_MJ.OPT_GUO, [], [2]],
])('if one player %s on a turned-over tile, another player can still win on it', (_, code, answer, winners) => {
  const wall = { tiles: tileValues('123456789万') };
  const hand = new ZodiacHand(0, wall, { ...plainGame, chow: false }, () => {});
  hand.zodiac = { maxTimes: 32, hasStars: false, hasAnger: false, hasFate: true };
  hand.isLastPhase = true;

  const [first, second, third, fourth] = hand.board.seats;
  for (const seat of [first!, fourth!]) seat.hand = tiles('147万 258筒 369条 东南西北');
  for (const seat of [second!, third!]) seat.hand = tiles('123456789万 46条 99筒');
  Object.assign(first!, { drawn: tiles('5条'), rows: { won: tiles('1筒') } });

  hand.begin();
  hand.answer(0, CODE.FLIP_FIRST, [1]);
  hand.answer(1, code, answer);
  // This player doesn't answer in time.
  const { code: defaultCode, tiles: wonTiles } = defaultChoice(hand, 2);
  hand.answer(2, defaultCode, wonTiles);
  expect(hand.winners).toEqual(winners);
});

test('if a winner turns over two tiles that complete their hand, each payment names its own tile', () => {
  const wall = { tiles: tileValues('123456789万') };
  const hand = new ZodiacHand(0, wall, { ...plainGame, chow: false }, () => {});
  hand.zodiac = { maxTimes: 32, hasStars: false, hasAnger: false, hasFate: true };
  hand.isLastPhase = true;

  const [first, ...others] = hand.board.seats;
  for (const seat of others) seat.hand = tiles('147万 258筒 369条 东南西北');
  Object.assign(first!, {
    hand: tiles('123456789万 45条 99筒'),
    drawn: tiles('3条 东 6条'),
    rows: { won: tiles('6条') },
  });

  hand.begin();
  hand.answer(0, CODE.FLIP_FIRST, [1]);
  expect(hand.payments.map(({ tile }) => tile)).toEqual(tileValues('36条'));
});

test('a player who can win on several turned-over tiles is offered the most valuable one', () => {
  const hand = new ZodiacHand(0, { tiles: tileValues('123456789万') }, { ...plainGame, chow: false }, () => {});
  hand.zodiac = { maxTimes: 64, hasStars: false, hasAnger: false, hasFate: true };
  hand.isLastPhase = true;

  const [first, second, ...others] = hand.board.seats;
  for (const seat of [first!, ...others]) seat.hand = tiles('147万 258筒 369条 东南西北');
  // Only with 7条, the hand consists of seven pairs.
  second!.hand = tiles('1122334455667条');
  Object.assign(first!, { drawn: tiles('1条 东 7条'), rows: { won: tiles('1筒') } });

  hand.begin();
  hand.answer(0, CODE.FLIP_FIRST, [1]);
  expect(hand.openChoices.get(1)![0]!.tiles).toEqual(tileValues('7条'));
});

test('a player who has run out of coins can no longer win on a turned-over tile', () => {
  const wall = { tiles: tileValues('123456789万') };
  const hand = new ZodiacHand(0, wall, { ...plainGame, chow: false }, () => {});
  hand.zodiac = { maxTimes: 32, hasStars: false, hasAnger: false, hasFate: true };
  hand.isLastPhase = true;

  const [first, second, ...others] = hand.board.seats;
  for (const seat of others) seat.hand = tiles('147万 258筒 369条 东南西北');
  second!.hand = tiles('123456789万 46条 99筒');
  Object.assign(first!, {
    hand: tiles('147万 258筒 369条 东南西北'),
    drawn: tiles('5条'),
    rows: { won: tiles('1筒') },
  });

  hand.begin();
  hand.answer(0, CODE.FLIP_FIRST, [1]);
  hand.eliminate([1]);
  expect([...hand.openChoices.keys()]).toEqual([2]);
});

/** Lets the first player turn over this tile in the last phase. All players wait for 鼠 and 牛 and have won before. */
function turnOver(tile: string): ZodiacHand {
  const rules = { ...plainGame, chow: false, wild: tileValues('福禄寿') };
  const hand = new ZodiacHand(0, { tiles: tileValues('123456789筒') }, rules, () => {});
  hand.zodiac = { maxTimes: 64, hasStars: true, hasAnger: false, hasFate: false };
  hand.isLastPhase = true;

  for (const seat of hand.board.seats) {
    Object.assign(seat, { hand: tiles('123456789筒 鼠鼠牛牛'), rows: { won: tiles('鼠') } });
  }
  hand.board.seats[0]!.drawn = tiles(tile);

  hand.begin();
  hand.answer(0, CODE.FLIP_FIRST, [1]);
  return hand;
}

test('in the last phase, only the player who turns over a wild tile wins on it', () => {
  expect(turnOver('福').winners).toEqual([0]);
});

test('in the last phase, a win on a zodiac tile lights a star for each winner', () => {
  const { winners, stars } = turnOver('牛');
  expect([winners, stars]).toEqual([[0, 1, 2, 3], Array(4).fill(tileValues('牛'))]);
});
