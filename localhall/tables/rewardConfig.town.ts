/*
 * Turns a compact list of medal rewards into table rows.
 */
import type { TableRows } from '../resources.ts';
import { FIRST_MEDAL_REWARD } from './medal.ts';

/** The reward of each medal: hammers, diamonds and wild cards. */
const REWARDS = [
  [20, 20, 0],
  [20, 20, 0],
  [30, 40, 1],
  [50, 60, 1],
  [80, 100, 1],
  [150, 200, 2],
] as const;

/**
 * The position sets the id, so reordering `REWARDS` reassigns rewards. A wild count of 0 leaves
 * item 13 out of both arrays, which must stay equally long.
 */
export const rewardConfig: TableRows<'rewardConfig'>['rows'] = REWARDS.map(([hammers, diamonds, wild], at) => ({
  reward_id: FIRST_MEDAL_REWARD + at,
  reward_name: '勋章奖励',
  prop_ids: wild ? [7, 1, 13] : [7, 1],
  prop_nums: wild ? [hammers, diamonds, wild] : [hammers, diamonds],
}));
