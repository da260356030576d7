/** Seat numbers at a table, and numbers that stand for no seat or for all seats. */
export const DESK_SITE = {
  site_none: -1, // the desk itself, not one of its seats
  site_0: 0,
  site_1: 1,
  site_2: 2,
  site_3: 3,
  site_all: 15,
} as const;
export type DESK_SITE = (typeof DESK_SITE)[keyof typeof DESK_SITE];
