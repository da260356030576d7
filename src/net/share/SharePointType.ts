/**
 * Places in the game that players can share from on the mini-game platform. Sharing needs a row for the place in the
 * `SharePoint` table.
 */
// biome-ignore format: ten to a line
export const SharePointType = {
  type_1: 1, type_2: 2, type_3: 3, type_4: 4, type_5: 5, type_6: 6, type_7: 7, type_8: 8, type_9: 9, type_10: 10,
  type_11: 11, type_12: 12, type_13: 13, type_14: 14, type_15: 15, type_16: 16, type_17: 17, type_18: 18, type_19: 19,
  type_20: 20, type_21: 21, type_22: 22, type_24: 24, type_25: 25, type_26: 26, type_27: 27, type_30: 30, type_31: 31,
  type_32: 32, type_33: 33, type_34: 34, type_35: 35, type_36: 36, type_37: 37, type_38: 38, type_39: 39, type_40: 40,
  type_41: 41, type_46: 46,
} as const;

/**
 * What a player can share in the native app or a browser, such as a big win. The server selects the shared link by this
 * number.
 */
// biome-ignore format: a few lines
export const share_type = {
  type_6: 6, type_7: 7, type_8: 8, type_9: 9, type_10: 10, type_11: 11, type_12: 12, type_13: 13, type_14: 14,
  type_15: 15, type_16: 16, type_18: 18, type_19: 19, type_20: 20, type_21: 21, type_22: 22, type_23: 23, type_24: 24,
} as const;

/**
 * Outcome of a share in the native app or a browser. Nothing reports whether the link was really sent, so returning to
 * the game counts as success.
 */
export const share_result = { not_config: -1, success: 0, fail: 1, cancel: 2 } as const;
