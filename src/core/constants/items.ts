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
