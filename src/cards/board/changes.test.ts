/*
 * Checks how a card table is restored after a reconnect and how it is dealt again. Each test
 * starts with an empty board of three seats, where the player has seat 0, applies changes to it
 * and checks the fields that matter. The table messages are encoded and decoded first, so that
 * fields left out here get the defaults that the handlers rely on.
 */
import { expect, test } from 'vitest';
import { ddzMsg } from '../messages/ddzMsg.ts';
import { doudizhu } from '../rules/CardGame.ts';
import { cardValue } from '../rules/cardIds.ts';
import { pokerHandType } from '../rules/patterns.ts';
import { emptyCardBoard } from './CardBoard.ts';
import { dealCards, restore, setBottomCards, setCallAnswer } from './changes.ts';

test('after a reconnect at the end of a hand, the others’ remaining cards are shown, and the winner has none', () => {
  const board = emptyCardBoard(3, 0);
  // The index is the seat. State 60 means that the hand is over, so `operArr` is read as remaining
  // cards, not as plays. The 9 at seat 0 is skipped because that is the player's own seat.
  const left = [[9], [], [13, 17]];
  const operArr = left.map((values, optsite) => ({
    operCode: pokerHandType._1_0,
    optsite,
    paiArr: values.map((paiVal) => ({ paiVal })),
  }));

  restore(doudizhu)(
    board,
    ddzMsg.DecodeMsg(
      ddzMsg.OPT_RECONECT,
      ddzMsg.encode(ddzMsg.OPT_RECONECT, { deskState: 60, curruser: -1, operArr }),
    )!,
  );
  expect(board.seats.map(({ cards }) => cards.map(cardValue))).toEqual([[], [], [13, 17]]);
});

test('in a restored table, the player has to beat the last play of another player, not their own', () => {
  const board = emptyCardBoard(3, 0);
  // The latest play comes first, so seat 0 played 9 after seat 2 had played 17. `curruser` is left
  // out and becomes 0; seat 0 is therefore in turn, and its own play doesn't replace that of seat
  // 2.
  const operArr = [0, 2].map((optsite) => ({
    operCode: pokerHandType._1_0,
    optsite,
    paiArr: [{ paiVal: 9 + 4 * optsite }],
  }));
  const wholeTable = { deskState: 30, curropt: 2, operArr };

  restore(doudizhu)(board, ddzMsg.DecodeMsg(ddzMsg.OPT_RECONECT, ddzMsg.encode(ddzMsg.OPT_RECONECT, wholeTable))!);
  expect(board.last?.site).toBe(2);
  // The server has sent 0, because the multiplier hasn't grown yet.
  expect(board.multiple).toBe(1);
});

test('after a reconnect, the player can still answer the question that was asked before', () => {
  // `restore` resets the board, which would set the index to -1, so it has to carry the 5 over.
  const board = { ...emptyCardBoard(3, 0), index: 5 };
  const wholeTable = { deskState: 30, curropt: 1 };

  restore(doudizhu)(board, ddzMsg.DecodeMsg(ddzMsg.OPT_RECONECT, ddzMsg.encode(ddzMsg.OPT_RECONECT, wholeTable))!);
  expect([board.turn?.seat, board.index]).toEqual([0, 5]);
});

test('when nobody has called and the cards are dealt again, nothing of the first deal is left', () => {
  const board = emptyCardBoard(3, 0);
  setCallAnswer(board, { pSite: 1, IsJiaoDz: 0 });
  setBottomCards(board, { dipainum: 3, dipaiArr: [9, 13, 17].map((dipaival) => ({ dipaival })) });
  dealCards(
    board,
    ddzMsg.DecodeMsg(ddzMsg.OPT_FA_PAI, ddzMsg.encode(ddzMsg.OPT_FA_PAI, { paiArr: [{ paiVal: 21 }] }))!,
  );
  // The single card belongs to seat 0, as its owner is left out. Every seat then counts 1 card,
  // because the counts of the others are taken from the player's own hand.
  expect([board.bottom, board.seats.map(({ word, count }) => [word, count])]).toEqual([[], Array(3).fill([null, 1])]);
});
