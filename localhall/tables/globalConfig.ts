import type { TableRows } from '../resources.ts';

/** How much money a player can spend per day, in yuan. The shop shows this limit. */
export const DAILY_LIMIT = 1000;

/** Single values. `globalInt32` is usually a row id of `rewardConfig`. */
export const globalConfig: TableRows<'globalConfig'> = {
  id: 'id',
  rows: [
    // The reward for verifying one's identity.
    { id: 13, globalInt32: 301 },
    { id: 34, globalInt32: DAILY_LIMIT },
    // The reward for an account whose data was merged.
    { id: 62, globalInt32: 302 },
    // The gifts for new players, before and after their first hand. `globalInt64` is a box that is shown with the first
    // gift to announce the second one.
    { id: 63, globalInt32: 303, globalInt64: 305 },
    { id: 64, globalInt32: 304 },
  ],
};
