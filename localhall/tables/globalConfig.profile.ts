import type { TableRows } from '../resources.ts';

/** A row id of `rewardConfig`. */
export const PHONE_REWARD = 1601;

/** The reward for binding an account to a phone number. */
export const globalConfig: TableRows<'globalConfig'>['rows'] = [{ id: 61, globalInt32: PHONE_REWARD }];
