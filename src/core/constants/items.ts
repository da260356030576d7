/** Kinds of items that the client treats in a special way; values of `itemType`. */
export const ItemType = {
  DRESS: 7,
  /** Can be used from the bag. */
  USABLE: 11,
  DESK_CLOTH: 19,
  TILE_BACK: 20,
  HEAD_FRAME: 21,
  /** Unlimited stamina in the make-ten game. */
  FREE_STAMINA: 39,
  /** Lets its owner skip advertisements. */
  SKIPS_ADS: 40,
} as const;
