import { expect, test } from 'vitest';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { deskOf } from '../Desk.ts';
import { HallServer } from '../HallServer.ts';
import { leaveCoinDesk, openDesk } from './coinDesks.ts';

const BLOOD_BATTLE = 1001;

test('a player who leaves a hand pays at most what they have left, and nothing more at its end', () => {
  setClock(new VirtualClock());

  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  openDesk(hall, BLOOD_BATTLE, [player]);

  const desk = deskOf(hall, player)!;
  const scores = desk.players.map((uid) => (uid === player.user_id ? -900 : 300));

  Object.assign(desk.game!, { runningScores: () => scores });
  player.user.gold_bean = 850;
  leaveCoinDesk({ hall, player });

  const left = player.user.gold_bean;
  desk.endHand(scores);
  expect([left, player.user.gold_bean]).toEqual([0, 0]);
});
