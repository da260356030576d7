import { expect, test } from 'vitest';
import { COPIED_FLAG } from '../../src/table/board/Board.ts';
import { tiles, tileValues } from '../../src/table/board/notation.ts';
import { DuelHand } from '../duel/DuelHand.ts';
import { plainGame } from './MahjongGame.ts';
import { readyOptions } from './readyOptions.ts';

/** How many tiles are said to be left of each tile that completes the hand of seat 0. */
const tilesLeft = (hand: DuelHand) => readyOptions(hand, 0)[0]!.paiArr.map(({ leavenum }) => leavenum);

test('tiles that lie open next to the hands aren’t counted among those that can still complete a hand', () => {
  const hand = new DuelHand(0, { tiles: tileValues('1万 东') }, plainGame, () => {}, 2);
  const [own, other] = hand.board.seats;
  own!.hand = tiles('123456789万 东东白白');
  expect(tilesLeft(hand)).toEqual([2, 2]);

  // A tile that was turned up after the deal.
  hand.turnUpTreasure();
  expect(tilesLeft(hand)).toEqual([1, 2]);

  // A tile on which two players have won. The second one got a copy of it.
  const [white] = tileValues('白');
  own!.rows.won = [{ value: white!, flag: COPIED_FLAG }];
  other!.rows.won = tiles('白');
  expect(tilesLeft(hand)).toEqual([1, 1]);
});
