/** The group to which an activity belongs. */
export const ActiveSubType = {
  None: 0,
  Independent: 0,
  Active: 1,
  Welfare: 2,
} as const;
export type ActiveSubType = (typeof ActiveSubType)[keyof typeof ActiveSubType];

/** Tabs of the activity center. */
export const ActMainTagType = {
  Act: 1,
  Welfare: 2,
  Notice: 3,
} as const;
export type ActMainTagType = (typeof ActMainTagType)[keyof typeof ActMainTagType];

/**
 * Where an activity window is shown. Unused so far; for activity windows that can also be a page of the activity
 * center.
 */
const ActUiShowType = {
  fullScene: 0, // in a window of its own
  inActMain: 1, // inside the activity center
} as const;
export type ActUiShowType = (typeof ActUiShowType)[keyof typeof ActUiShowType];
