/*
 * Checks that the player's own mark follows the confirmed move, without any entry in the board's
 * `ready` list.
 */
import { expect, test } from 'vitest';
import { D } from '../../core/config/D.ts';
import { setSession } from '../../demo/setSession.ts';
import { MOVE_CODE } from './Market.ts';
import { zzqData } from './zzqData.ts';

test('players are marked as ready once the server has accepted that, even if it only tells the others', () => {
  D.behaviorCost = { 1: { id: 1 } } as never;
  // Makes seat 1 the player's own, so `seatMarks(1)` reads `market.isReady`.
  setSession({ mySite: 1 });

  const data = new zzqData();
  const move = { act: MOVE_CODE.ready };

  data.moves.tryMove(move);
  expect(data.seatMarks(1).sign).toBeUndefined();
  data.moves.answer(move, true);
  expect(data.seatMarks(1).sign).toBe('ready');
});
