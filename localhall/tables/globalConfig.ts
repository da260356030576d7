import type { TableRows } from '../resources.ts';

/** Single values. `globalInt32` is usually a row id of `rewardConfig`. */
export const globalConfig: TableRows<'globalConfig'> = {
  id: 'id',
  rows: [
    // The reward for verifying one's identity.
    { id: 13, globalInt32: 301 },
    // The daily spending limit that the shop shows, in yuan.
    { id: 34, globalInt32: 1000 },
    // The reward for an account whose data was merged.
    { id: 62, globalInt32: 302 },
    // The gifts for new players, before and after their first hand. `globalInt64` is a box that is shown with the first
    // gift to announce the second one.
    { id: 63, globalInt32: 303, globalInt64: 305 },
    { id: 64, globalInt32: 304 },
  ],
};
