/*
 * Checks what a seat displays when `show` receives a state directly, without any earlier play
 * leading up to it.
 */
import { expect, test } from 'vitest';
import { emptyCardBoard } from '../../cards/board/CardBoard.ts';
import { app } from '../../engine/app.ts';
import { TileSeat } from './TileSeat.ts';

test('a lamp shows that a player is almost out of tiles, even right after a reconnect', () => {
  const seat = new TileSeat(app.scene.canvas, 1);
  // The limit is 5 tiles, so 6 must leave the lamp off and 5 must light it.
  const lit = [6, 5].map((count) => {
    seat.show({ ...emptyCardBoard(4).seats[1]!, count }, { turn: null, isLandlord: false, isOver: false });
    return seat.node.find('handPaiNumBg/baojingdeng')!.active;
  });
  expect(lit).toEqual([false, true]);
});

test('shows in which place a player without tiles has finished, even while their last play is still on the table', () => {
  const seat = new TileSeat(app.scene.canvas, 1);
  const played = { res: 0, cards: [], main: 0, follows: false };
  // `isOver` has to be false here, because `show` resets the place to 0 once the hand has ended.
  seat.show({ ...emptyCardBoard(4).seats[1]!, place: 1, played }, { turn: null, isLandlord: false, isOver: false });
  expect(seat.node.child('rank')).toBeTruthy();
});
