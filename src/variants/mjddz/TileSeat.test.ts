import { expect, test } from 'vitest';
import { emptyCardBoard } from '../../cards/board/CardBoard.ts';
import { app } from '../../engine/app.ts';
import { TileSeat } from './TileSeat.ts';

test('who comes back is warned of a player who is almost without tiles', () => {
  const seat = new TileSeat(app.scene.canvas, 1);
  const lit = [6, 5].map((count) => {
    seat.show({ ...emptyCardBoard(4).seats[1]!, count }, null, false, false);
    return seat.node.find('handPaiNumBg/baojingdeng')!.active;
  });
  expect(lit).toEqual([false, true]);
});

test('who is out is told his place while his last play still lies there', () => {
  const seat = new TileSeat(app.scene.canvas, 1);
  const played = { res: 0, cards: [], main: 0, follows: false };
  seat.show({ ...emptyCardBoard(4).seats[1]!, place: 1, played }, null, false, false);
  expect(seat.node.child('rank')).toBeTruthy();
});
