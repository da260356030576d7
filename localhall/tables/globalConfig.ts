import type { TableRows } from '../resources.ts';

/** Single values; `globalInt32` mostly names a row of `rewardConfig`. */
export const globalConfig: TableRows<'globalConfig'> = {
  id: 'id',
  rows: [
    // For a proven identity.
    { id: 13, globalInt32: 301 },
    // How many yuan may be paid a day.
    { id: 34, globalInt32: 1000 },
    // For an account with merged data.
    { id: 62, globalInt32: 302 },
    // For a new player: to begin with, after the first hand, and the box promised until then.
    { id: 63, globalInt32: 303, globalInt64: 305 },
    { id: 64, globalInt32: 304 },
  ],
};
