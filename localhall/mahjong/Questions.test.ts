/*
 * Checks when an open question is closed and which move replaces a missing answer. The first test
 * plays a real hand and passes its `openChoices` to `Questions`, which compares the arrays by
 * identity; the others set up a hand just after a draw and call `defaultChoice`.
 */
import { expect, test } from 'vitest';
import { tiles, tileValues } from '../../src/table/board/notation.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { KwxHand } from '../kawuxing/KwxHand.ts';
import { FlowHand } from './FlowHand.ts';
import { Hand } from './Hand.ts';
import { plainGame } from './MahjongGame.ts';
import { defaultChoice, Questions } from './Questions.ts';

const { OPT_CHU_PAI, OPT_HU, OPT_PENG, OPT_GUO } = Opt_Enum_MJ;
/**
 * The hands of seats 0 to 3. Seat 0 has 14 tiles and discards 9条, which completes the 78条 of seat
 * 2 and matches the pair of seat 3.
 */
const HANDS = ['112233445566万 39条', '114477万 1144777条', '11155万 12345678条', '99条 12345678万 147条'];

test('the question whether a player claims a discard is closed when another player wins on it, even if the player is then asked for their own turn', () => {
  const wall = { tiles: tileValues('5678筒') };
  const hand = new FlowHand(0, wall, { chow: false, winOnDiscard: true, undrawnTiles: 0 }, () => {});

  for (const [seat, text] of HANDS.entries())
    Object.assign(hand.board.seats[seat]!, { hand: tiles(text), givenUpSuit: 3 });

  const questions = new Questions(() => () => {});
  // A player can have several choices with the same code, such as different discards, so
  // duplicates are dropped.
  const codes = () => [...new Set(hand.openChoices.get(3)?.map(({ code }) => code))];

  hand.begin();

  const discarded = tileValues('9条');
  hand.answer(0, OPT_CHU_PAI, discarded);
  for (const [seat, choices] of hand.openChoices) questions.ask(seat, choices);
  expect(codes()).toEqual([OPT_PENG, OPT_GUO]);
  questions.closeOutdated(hand.openChoices);
  expect(questions.at(3)).toBeDefined();

  hand.answer(2, OPT_HU, discarded);
  questions.closeOutdated(hand.openChoices);
  expect(codes()).toEqual([OPT_CHU_PAI]);
  // Seat 3 has open choices again, but in a new array for its own turn. Checking only whether the
  // seat has choices would leave the old question open.
  expect(questions.at(3)).toBeUndefined();
});

test.each([
  ['the drawn tile', '9条', '9条'],
  ['another one if the drawn tile is wild', '中', '北'],
])('a player who doesn’t answer in time discards %s', (_, drawn, discard) => {
  const hand = new Hand(0, { tiles: [] }, { ...plainGame, wild: tileValues('中') }, () => {});
  Object.assign(hand.board.seats[0]!, { hand: tiles('123456万 44678条 1筒 北'), drawn: tiles(drawn) });
  hand.begin();
  expect(defaultChoice(hand, 0)).toEqual({ code: OPT_CHU_PAI, tiles: tileValues(discard) });
});

test('a player who doesn’t answer in time keeps a ready hand if a revealed hand waits for the tile they have drawn', () => {
  const rules = { chow: false, winOnDiscard: true, undrawnTiles: 0, horses: 1, least: 1 };
  const hand = new KwxHand(0, { tiles: tileValues('1筒') }, rules, () => {}, 3);
  // 46条 waits for 5条. The drawn 8条 can't be discarded, but giving up 4条 leaves 68条, which waits
  // for 7条.
  Object.assign(hand.board.seats[0]!, { hand: tiles('123456789筒 55条 46条'), drawn: tiles('8条') });
  const [awaited] = tileValues('8条') as [number];
  hand.shown.set(1, { out: 0, covered: [], paiArr: [{ paiVal: awaited, leavenum: 1, paiflg: 0, paiBeiShu: 2 }] });
  hand.begin();
  expect(defaultChoice(hand, 0)).toEqual({ code: OPT_CHU_PAI, tiles: tileValues('4条') });
});
