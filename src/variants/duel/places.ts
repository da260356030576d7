import type { SeatPlace } from '../../table/screens/SeatPlace.ts';

/** The opponent sits next to their hand, which may lie open, with room below for two rows of badges. */
export const places: Record<number, SeatPlace | undefined> = {
  2: { at: [528, 112], shape: 'wide', freeAreaAt: [88, -126] },
};
