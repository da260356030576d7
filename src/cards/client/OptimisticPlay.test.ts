/*
 * Remembers a move of the player, in most tests plays it on the board, then gives
 * `confirmOrRevert` the server's messages and compares its answer and the board with what the
 * player should see. `remember` has to come before `play`, because its snapshot must show the seat
 * as it was before the move.
 */
import { expect, test } from 'vitest';
import { emptyCardBoard } from '../board/CardBoard.ts';
import { applyPlay } from '../board/changes.ts';
import { ids } from '../exampleCards.ts';
import { ddzMsg } from '../messages/ddzMsg.ts';
import { doudizhu } from '../rules/CardGame.ts';
import { cardValue } from '../rules/cardIds.ts';
import { pokerHandType as t } from '../rules/patterns.ts';
import { OptimisticPlay } from './OptimisticPlay.ts';

const play = applyPlay(doudizhu);
const playMessage = (codeId: number, cards: string) => ({
  pSite: 0,
  codeId,
  paiArr: cards ? ids(cards).map((id) => ({ paiVal: cardValue(id), paiflg: 0, paifrom: 0 })) : [],
});

/**
 * Shared by several tests, so it must stay unchanged: the case with reversed cards copies the
 * array first, since `reverse` works in place.
 */
const own = playMessage(t._2_0, '3 3');

// Each row ends with the expected answer and the hand afterwards. The hand starts as 3 3 5 9, and
// the early pair leaves 5 9. If the server reports a 9 instead, 3 3 5 9 is restored first, and the
// 9 then leaves 3 3 5.
test.each([
  ['the player’s own play isn’t shown again when the server confirms it', playMessage(t._2_0, '3 3'), true, '5 9'],
  [
    'the player’s own play is recognized, whatever order the server sends its cards in',
    { ...own, paiArr: [...own.paiArr].reverse() },
    true,
    '5 9',
  ],
  [
    'if the server has already played for a player whose time ran out, its play replaces the player’s late one',
    playMessage(t._1_0, '9'),
    false,
    '3 3 5',
  ],
  [
    'if the server has already passed for a player whose time ran out, its pass replaces the player’s late play',
    playMessage(t.guo, ''),
    false,
    '3 3 5 9',
  ],
])('%s', (_, message, isConfirmed, hand) => {
  const board = emptyCardBoard(3, 0);
  Object.assign(board.seats[0]!, { cards: ids('3 3 5 9'), count: 4 });

  const optimistic = new OptimisticPlay();
  optimistic.remember(board, own.codeId, own);
  play(board, own);
  expect(optimistic.confirmOrRevert(board, message.codeId, message)).toBe(isConfirmed);
  // `confirmOrRevert` only restores the board, so the caller has to apply a differing message
  // itself. A confirmed one is on the board already.
  if (!isConfirmed) play(board, message);
  expect(board.seats[0]!.cards).toEqual(ids(hand));
  expect(board.seats[0]!.count).toBe(hand.split(' ').length);
  // The player's play has now been confirmed or replaced, so an equal message that arrives later is a new play.
  expect(optimistic.confirmOrRevert(board, own.codeId, own)).toBe(false);
});

test("the player's play counts even if the server reports it only to the other players, and the player's next move is a new one", () => {
  const board = emptyCardBoard(3, 0);
  Object.assign(board.seats[0]!, { cards: ids('3 3 5 9'), count: 4 });

  const optimistic = new OptimisticPlay();
  optimistic.remember(board, own.codeId, own);
  play(board, own);
  // A play from seat 1 makes the pair final without restoring anything, so the pass below isn't
  // taken for its replacement.
  expect(optimistic.confirmOrRevert(board, t._2_0, { ...playMessage(t._2_0, '4 4'), pSite: 1 })).toBe(false);
  expect(optimistic.confirmOrRevert(board, t.guo, playMessage(t.guo, ''))).toBe(false);
  expect(board.seats[0]!.cards).toEqual(ids('5 9'));
});

test('when a message says that the player has finished, their hand stays empty, even if the server reported their last play only to the other players', () => {
  const board = emptyCardBoard(4, 0);
  Object.assign(board.seats[0]!, { cards: ids('3 3'), count: 2 });

  const optimistic = new OptimisticPlay();
  optimistic.remember(board, own.codeId, own);
  play(board, own);
  // `CALL` isn't a message of the same kind as a play, so the snapshot with 3 3 isn't restored.
  expect(optimistic.confirmOrRevert(board, ddzMsg.CALL, { pSite: 0, rank: 1 })).toBe(false);
  expect(board.seats[0]!.cards).toEqual([]);
});

test('after a reconnect, the player can answer the latest question, even if the server hasn’t confirmed their call', () => {
  const board = emptyCardBoard(3, 0);
  const optimistic = new OptimisticPlay();
  optimistic.remember(board, ddzMsg.CALL, { pSite: 0, IsJiaoDz: 1 });
  // The server asks the player to lead.
  board.index = 1;
  // The remembered index is put back only if the board's index is negative, so the 1 stays.
  optimistic.confirmOrRevert(board, ddzMsg.OPT_RECONECT, {});
  expect(board.index).toBe(1);
});
