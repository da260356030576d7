import type { TableRows } from '../resources.ts';

const row = (reward_id: number, prop_ids: number[], prop_nums: number[]) => ({ reward_id, prop_ids, prop_nums });

/**
 * 25101 is for a successful hunt: the player hunted a streamer, and the streamer lost. Ids from 25111 on are for
 * streamers' codes, ids from 25121 on for streaming.
 */
export const rewardConfig: TableRows<'rewardConfig'>['rows'] = [
  row(25101, [2], [3000]),
  row(25111, [2, 901, 902], [8000, 2, 1]),
  row(25121, [2], [2000]),
  row(25122, [2, 901], [4000, 1]),
  row(25123, [1], [20]),
  row(25124, [901], [1]),
  row(25125, [2], [3000]),
];
