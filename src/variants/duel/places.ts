import type { SeatPlace } from '../../table/table.ts';

/** The other player sits beside his hand, which may lie open. */
export const places: Record<number, SeatPlace | undefined> = {
  2: { at: [528, 112], speech: { at: [400, 124], tail: 'right' }, sum: [500, 20], card: [330, 40] },
};
