/** Types of skins and effects. */
export const kOrnamentType = {
  NONE: 0,
  HOMEPAGE: 1,
  HEAD_FRAME: 2,
  ALARM_CLOCK: 3,
  CHAT_BUBBLE: 4,
  EMOJI: 5,
  DESKTOP: 6,
  CARD_BACK: 7,
  EFFECT_HU: 8,
  EFFECT_OPERATE: 9,
  EFFECT_FALL: 10,
  EFFECT_ENTER: 11,
  EFFECT_EASTER: 12,
  EFFECT_OUT_CARD: 13,
  EFFECT_VOICE: 14,
  HALL_SCENE: 16,
  USER_TITLE: 17,
  EFFECT_GO_CARD: 18,
  EFFECT_HAND: 19,
  C10_DRESS: 20, // table skin in the make-ten game
} as const;
export type kOrnamentType = (typeof kOrnamentType)[keyof typeof kOrnamentType];

/** Ways in which goods are previewed. */
export const kPreviewType = {
  WINDOW: 0,
  REALTIME: 1,
  FULL_SCREEN: 2,
  VOICE: 3,
  SPINE: 4,
  HALL_SCENE: 5,
  USER_TITLE: 6,
} as const;
export type kPreviewType = (typeof kPreviewType)[keyof typeof kPreviewType];

/** Where the preview of a skin at a table was opened from. */
export const kPreviewFrom = {
  SHOPPINGMALL: 0,
  BACKPACK: 1,
  SHOP_SPECIAL_EFFECTS: 2,
  SHOPPINGMALL_HALL_SCENE: 3,
  BACKPACK_SPECIAL_EFFECTS: 4,
  BACKPACK_HALL_SCENE: 5,
  ACTFIRSTPAY_INHall: 6,
  QSL_INHall: 7,
  ACTDIGREWARD_INHALL: 8,
  SUMMON_INHall: 9,
} as const;
export type kPreviewFrom = (typeof kPreviewFrom)[keyof typeof kPreviewFrom];

/** Other names for the first types of skins in `kOrnamentType`. */
export const MakeupType = {
  MainPage: 1,
  HeadFrame: 2,
  Clock: 3,
  ChatBubble: 4,
  Expression: 5,
  DeskBg: 6,
  PaiBg: 7,
} as const;
export type MakeupType = (typeof MakeupType)[keyof typeof MakeupType];

const backpackPreviews: Partial<Record<number, kPreviewType>> = {
  [kOrnamentType.DESKTOP]: kPreviewType.FULL_SCREEN,
  [kOrnamentType.EFFECT_VOICE]: kPreviewType.VOICE,
  [kOrnamentType.HEAD_FRAME]: kPreviewType.SPINE,
  [kOrnamentType.HALL_SCENE]: kPreviewType.HALL_SCENE,
  [kOrnamentType.USER_TITLE]: kPreviewType.USER_TITLE,
};

/**
 * Returns how the backpack previews a skin, as a `kPreviewType`. Unused so far; for a backpack that shows all kinds of
 * previews.
 */
export function backpackPreview(type: number): kPreviewType {
  return backpackPreviews[type] ?? kPreviewType.WINDOW;
}
