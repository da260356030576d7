import type { Seat } from '../../table/protocol/seats.ts';

const SEAT_COUNT = 4;

/**
 * Returns what a golden bell (an item of the player) adds to the payments of the hand. It turns a loss into a gain of
 * the same amount. The loss is already listed, so the bell brings twice as much.
 */
export function bellGain(seat: Seat, loss: number): { scores: number[]; extradata: string } {
  const scores = new Array<number>(SEAT_COUNT).fill(0).with(seat, 2 * loss);
  // Texts of payments have an item for each seat, separated by commas. It consists of the reason and the multiple.
  return { scores, extradata: `${','.repeat(seat)}金钟罩;2` };
}
