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
