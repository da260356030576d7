/**
 * Places in the game that offer a reward for an advertisement. The table `adConfig` lists those that each app package
 * has.
 */
// biome-ignore format: ten to a line
export const AdSceneType = {
  ad_2: 2, ad_3: 3, ad_4: 4, ad_5: 5, ad_6: 6, ad_7: 7, ad_8: 8, ad_9: 9, ad_10: 10, ad_11: 11,
  ad_12: 12, ad_13: 13, ad_14: 14, ad_15: 15, ad_16: 16, ad_17: 17, ad_18: 18, ad_19: 19, ad_20: 20, ad_21: 21,
  ad_22: 22, ad_23: 23, ad_24: 24, ad_25: 25, ad_26: 26, ad_27: 27, ad_28: 28, ad_29: 29, ad_30: 30, ad_31: 31,
  ad_32: 32, ad_33: 33, ad_34: 34, ad_35: 35, ad_36: 36, ad_37: 37, ad_38: 38, ad_39: 39, ad_40: 40, ad_41: 41,
  ad_42: 42, ad_43: 43, ad_44: 44, ad_45: 45, ad_46: 46, ad_70: 70,
} as const;
