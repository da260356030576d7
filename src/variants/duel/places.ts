import type { SeatPlace } from '../../table/screens/SeatPlace.ts';

/**
 * The opponent's portrait is placed next to their hand, which may lie face up. Below the portrait, two rows of badges
 * fit.
 */
export const places: Record<number, SeatPlace | undefined> = {
  2: { at: [528, 112], shape: 'wide', freeAreaAt: [88, -126], chatStartX: 88 },
};
