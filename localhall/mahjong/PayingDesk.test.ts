import { expect, test } from 'vitest';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { localDesk } from '../../testing/localDesk.ts';
import { coinRoomRow } from '../coinRoomRow.ts';

setClock(new VirtualClock());
const BLOOD_BATTLE = 1071;

test('a player who has doubled the winnings of this hand gets twice the coins of each payment, but loses no more than others, and nobody loses more than their balance', () => {
  const { gameid: gameId, golddeposit: stake } = coinRoomRow(BLOOD_BATTLE);
  const desk = localDesk({ gameId, room: BLOOD_BATTLE, balance: () => 5 * stake });

  desk.doubled = [1, 2];
  desk.beginHand();

  const game = desk.game as any;
  const pay = (to: number, ...scores: number[]) => game.pay({ code: 318, name: '', times: 1, to, scores });

  pay(0, 3, -1, -1, -1);
  pay(1, -2, 2, 0, 0);
  pay(3, 0, 0, -9, 9);

  const times = game.paymentHistory().map(({ scores }: any) => scores.map((score: number) => score / stake));
  expect(times).toEqual([
    [6, -1, -1, -1],
    [-2, 4, 0, 0],
    [0, 0, -4, 4],
  ]);

  expect(game.runningScores().map((sum: number) => sum / stake)).toEqual([4, 3, -5, 3]);
  desk.stop();
});

test('the options of a friend room apply to its hands', () => {
  const desk = localDesk({ gameId: 4041, rule: [3, 0, 0, 1, 1, 0, 0, 0], areFriends: true });
  desk.beginHand();
  const { roomOptions } = (desk.game as any).hand;
  expect(roomOptions).toMatchObject({ maxTimes: 8, doublesSelfDrawn: false, countsEnds: true });
  desk.stop();
});
