/** Kinds of A/B test groups, as indexes of `group_id` in the session state. */
export const ABTESTTYPE = {
  GROUP_GOLD: 0, // coin rooms
  GROUP_ACTIVITY: 1, // activities
  GROUP_SUIBEI: 2, // rooms of the second currency
  GROUP_VIP: 3, // benefits of the VIP levels
} as const;
export type ABTESTTYPE = (typeof ABTESTTYPE)[keyof typeof ABTESTTYPE];
