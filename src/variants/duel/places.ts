import type { SeatPlace } from '../../table/screens/SeatPlace.ts';

/** The other player sits beside his hand, which may lie open. Below him is room for two rows of badges. */
export const places: Record<number, SeatPlace | undefined> = {
  2: { at: [528, 112], shape: 'wide', free: [88, -126] },
};
