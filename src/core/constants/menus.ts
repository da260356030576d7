/** Pages of the shop window. */
export const kShopMenu = {
  NONE: 0,
  PRIVILEGE: 1,
  COIN: 2,
  DIAMOND: 3,
  PROP: 4,
  ASSISTANT: 5,
  VIP: 6,
  SUIBEI: 7, // second currency
  ORNAMENT: 8,
  VOICE: 9,
  SPECIAL_EFFECTS: 10,
  DRESS_UP: 11,
  HALL_SCENE: 16,
  SECONDARY_DIAMOND: 22,
} as const;
export type kShopMenu = (typeof kShopMenu)[keyof typeof kShopMenu];

/** Pages of the backpack window. */
export const kBackpackMenu = {
  NONE: 0,
  PROP: 1,
  ORNAMENT: 2,
  VOICE: 3,
  SPECIAL_EFFECTS: 4,
  DRESS_UP: 5,
  HALL_SCENE: 6,
  USER_TITLE: 7,
  ZV_PROP: 8, // items of the battle rooms
} as const;
export type kBackpackMenu = (typeof kBackpackMenu)[keyof typeof kBackpackMenu];
