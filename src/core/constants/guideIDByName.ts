/** IDs of the lessons in the teaching hall. */
export const guideIDByName = {
  PENG: 1,
  AGANG: 2,
  MGANG: 3,
  BGANG: 4,
} as const;
export type guideIDByName = (typeof guideIDByName)[keyof typeof guideIDByName];
