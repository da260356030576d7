/*
 * Checks two Guandan rules on a bare board, without a scene or a server. The first test sends a
 * message through the real encoder, decoder and step, then asks who is on whose team. The second
 * lets a turn time out and records what is played.
 */
import { expect, test } from 'vitest';
import { areTeammates, emptyCardBoard } from '../board/CardBoard.ts';
import { applyPlay, setTurn } from '../board/changes.ts';
import type { CardClient } from '../client/CardClient.ts';
import { OwnTurn } from '../client/OwnTurn.ts';
import { guandanMsg } from '../messages/guandanMsg.ts';
import { guandan } from '../rules/CardGame.ts';
import { cardValue, idsOf } from '../rules/cardIds.ts';
import { cardsOf, pokerHandType, type pokerPlay } from '../rules/patterns.ts';
import { guandanSteps } from './table.ts';

test.each([guandanMsg.BOTTOM_CARDS_TAKEN, guandanMsg.OPT_RECONECT])(
  'in Guandan, opposite players are partners, even if the message %i names one player as the banker',
  (id: number) => {
    const board = emptyCardBoard(4, 0);
    const encoded = guandanMsg.encode(id, { pSite: 1, zhuangSite: 1, deskState: 30, curruser: -1 });
    guandanSteps[id]!.change!(board, guandanMsg.DecodeMsg(id, encoded));
    // Seen from seat 0, only seat 2 is a partner, although the message names seat 1.
    expect([1, 2, 3].map((seat) => areTeammates(board, 0, seat))).toEqual([false, true, false]);
  },
);

test.each([
  ['passes, even if they could beat the last play', [17, 21], []],
  ['plays their last card if it beats the last play', [17], [17]],
])('in Guandan, a player whose time runs out %s', (_, hand, expected) => {
  const board = emptyCardBoard(4, 0);
  board.seats[0]!.cards = idsOf(hand);
  applyPlay(guandan)(board, { pSite: 3, codeId: pokerHandType._1_0, paiArr: [{ paiVal: 13, paifrom: 0 }] as never });
  setTurn(board, 0, 'follow');
  board.index = 1;

  const plays: unknown[] = [];
  // A pass is recorded as an empty list, so it differs from no move at all.
  const play = (made: pokerPlay | null) => plays.push(made ? cardsOf(made).map(({ val }) => cardValue(val)) : []);
  // `later` never runs its callback, so no delayed move can reach `plays`.
  const client = { game: guandan, board, later: () => () => {}, secondsFor: () => 20, isPatient: true, play };
  const turn = new OwnTurn(client as unknown as CardClient);

  turn.update();
  turn.moveForPlayer();
  // The outer list also demands exactly one move: a pass must give [[]], not [].
  expect(plays).toEqual([expected]);
});
