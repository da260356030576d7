/** Kinds of items with which something of their own is done; values of `itemType`. */
export const ItemType = {
  DRESS: 7,
  /** Used from the bag. */
  USABLE: 11,
  DESK_CLOTH: 19,
  TILE_BACK: 20,
  HEAD_FRAME: 21,
  /** Unlimited stamina in the make-ten game. */
  FREE_STAMINA: 39,
  /** Its owner may skip advertisements. */
  SKIPS_ADS: 40,
} as const;
