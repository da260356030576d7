/*
 * Runs `OwnTurn.update` on prepared boards, with a client reduced to the members that the turn
 * reads. The first test checks the computed state, the second the delay that is passed to `later`.
 * The timers never fire, so no move is made.
 */
import { expect, test, vi } from 'vitest';
import { emptyCardBoard } from '../board/CardBoard.ts';
import { applyPlay, setTurn } from '../board/changes.ts';
import { setLevel, setWild } from '../guandan/changes.ts';
import { guandan } from '../rules/CardGame.ts';
import { heartOf, idsOf } from '../rules/cardIds.ts';
import { pokerHandType } from '../rules/patterns.ts';
import type { CardClient } from './CardClient.ts';
import { OwnTurn } from './OwnTurn.ts';

test('after a reconnect, a turn isn’t considered hopeless (without a possible play) before the wild cards are known', () => {
  const board = emptyCardBoard(4, 0);
  const wild = heartOf(9);
  // A five and a wild card against a pair of fours.
  board.seats[0]!.cards = idsOf([17, wild]);

  const fours = [13, 14].map((paiVal) => ({ paiVal, paifrom: 0 }));
  applyPlay(guandan)(board, { pSite: 3, codeId: pokerHandType._2_0, paiArr: fours as never });
  setTurn(board, 0, 'follow', 1);

  const client = { game: guandan, board, later: () => () => {}, secondsFor: () => 20 };
  const turn = new OwnTurn(client as unknown as CardClient);

  // `update` computes again only for another `Turn` object or auto-play state, so a wrong verdict
  // from this first call could persist. With the wild nine as a five, the hand beats the fours.
  // The time ends at 1000 * 1 + 1000 * 20 = 21,000.
  turn.update();
  setLevel(board, { one_jipai: 9, two_jipao: 9, curr_jipai: 9 });
  setWild(board, { laiziArr: [{ laizi: wild }] } as never);
  turn.update();
  expect([turn.isHopeless, turn.endsAt]).toEqual([false, 21_000]);
});

test.each([
  ['at once', false, 0.3],
  ['after a bomb has hit the player’s last play', true, 1.07],
])('auto-play answers %s', (_, awaitsBomb, delay) => {
  const board = emptyCardBoard(4, 0);
  Object.assign(board.seats[0]!, { cards: idsOf([17, 18]), auto: 1 });
  setTurn(board, 0, 'follow');

  const later = vi.fn(() => () => {});
  const gameDesk = { areaOf: () => ({ awaitsBomb }) };
  const client = { game: guandan, board, gameDesk, later, secondsFor: () => 20 };
  new OwnTurn(client as unknown as CardClient).update();
  // With `auto` at 1, the 20 seconds don't matter. The longer delay is a floating-point sum, which
  // needn't equal 1.07 exactly.
  expect(later).toHaveBeenCalledWith(expect.closeTo(delay), expect.anything());
});
