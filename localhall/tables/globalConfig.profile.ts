import type { TableRows } from '../resources.ts';

/** Row of `rewardConfig`. */
export const PHONE_REWARD = 1601;

/** For an account that is bound to a phone number. */
export const globalConfig: TableRows<'globalConfig'>['rows'] = [{ id: 61, globalInt32: PHONE_REWARD }];
