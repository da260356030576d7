/*
 * Checks how `EarlyAct` reconciles a move shown in advance with what the server then reports.
 * `remember` has to run before the board changes, since it keeps what a revert needs. `isTold`
 * returns true if the message merely confirms the move; otherwise the caller applies the message
 * itself.
 */
import { expect, test } from 'vitest';
import { emptyCardBoard } from '../board/CardBoard.ts';
import { playIn } from '../board/changes.ts';
import { ids } from '../exampleCards.ts';
import { doudizhu } from '../rules/CardGame.ts';
import { cardValue } from '../rules/cardIds.ts';
import { pokerHandType as t } from '../rules/patterns.ts';
import { EarlyAct } from './EarlyAct.ts';

const play = playIn(doudizhu);
const told = (codeId: number, cards: string) => ({
  pSite: 0,
  codeId,
  paiArr: cards ? ids(cards).map((id) => ({ paiVal: cardValue(id), paiflg: 0, paifrom: 0 })) : [],
});

const own = told(t._2_0, '3 3');

// Each row gives a message, whether it confirms the pair of 3s, and the hand afterwards. For the
// time-out, the 3s come back and the 9 leaves: 3 3 5.
test.each([
  ['what the player has done is not shown twice', told(t._2_0, '3 3'), true, '5 9'],
  ['in whatever order the server tells it', { ...own, paiArr: [...own.paiArr].reverse() }, true, '5 9'],
  ['a time-out wins over a play that came too late', told(t._1_0, '9'), false, '3 3 5'],
  ['also a pass', told(t.guo, ''), false, '3 3 5 9'],
])('%s', (_, message, isTold, hand) => {
  const board = emptyCardBoard(3, 0);
  Object.assign(board.seats[0]!, { cards: ids('3 3 5 9'), count: 4 });
  const early = new EarlyAct();
  early.remember(board, own.codeId, own);
  play(board, own);
  expect(early.isTold(board, message.codeId, message)).toBe(isTold);
  if (!isTold) play(board, message);
  expect(board.seats[0]!.cards).toEqual(ids(hand));
  // The count has to be reverted along with the cards, or it would be 1 instead of 3 after the
  // time-out.
  expect(board.seats[0]!.count).toBe(hand.split(' ').length);
  // The next one is somebody's own word again.
  expect(early.isTold(board, own.codeId, own)).toBe(false);
});

test("a play counts also where the server tells only the others of it, and the player's next word is its own", () => {
  const board = emptyCardBoard(3, 0);
  Object.assign(board.seats[0]!, { cards: ids('3 3 5 9'), count: 4 });
  const early = new EarlyAct();
  early.remember(board, own.codeId, own);
  play(board, own);
  // A message about another seat settles the pair, so the pass that follows no longer brings the
  // 3s back.
  expect(early.isTold(board, t._2_0, { ...told(t._2_0, '4 4'), pSite: 1 })).toBe(false);
  expect(early.isTold(board, t.guo, told(t.guo, ''))).toBe(false);
  expect(board.seats[0]!.cards).toEqual(ids('5 9'));
});

test('the place of who is out leaves his hand empty, also where only the others are told of his play', () => {
  const board = emptyCardBoard(4, 0);
  Object.assign(board.seats[0]!, { cards: ids('3 3'), count: 2 });
  const early = new EarlyAct();
  early.remember(board, own.codeId, own);
  play(board, own);
  // This message concerns the player's own seat but is not a competing move; treating it as one
  // would return the 3s to the hand.
  expect(early.isTold(board, 312, { pSite: 0, rank: 1 })).toBe(false);
  expect(board.seats[0]!.cards).toEqual([]);
});
