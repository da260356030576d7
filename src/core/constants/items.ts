/** Kinds of items that the client treats in a special way; values of `itemType`. */
export const ItemType = {
  DRESS: 7,
  /** An item that the player can use from the bag. */
  USABLE: 11,
  DESK_CLOTH: 19,
  TILE_BACK: 20,
  HEAD_FRAME: 21,
  /** An item that gives unlimited stamina for the puzzles. */
  FREE_STAMINA: 39,
  /** An item that lets its owner skip advertisements. */
  SKIPS_ADS: 40,
} as const;

/** Types of items that top up a balance whenever it runs low. */
export const INFINITE_TYPE = { INFINITE_GOLD: 41, INFINITE_SUIBEI: 42 } as const;

/** Values of `duringType`, which says what the `duringTime` of a skin counts. */
export const DurationType = { PERMANENT: 0, SECONDS: 1, DAYS: 2, HANDS: 4 } as const;

/** Whether the player keeps an item forever. Its configuration may leave out the duration, or give it as 0 seconds. */
export const isPermanent = ({ duringType, duringTime }: { duringType?: number; duringTime?: number }): boolean =>
  !duringType || (duringType === DurationType.SECONDS && !duringTime);
