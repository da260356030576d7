import type { Prop } from './handlers/bagItems.ts';
import { rewardConfig } from './tables/rewardConfig.ts';

/** What a row of the table gives. */
export function rewardOf(rewardId: number | undefined): Prop[] {
  const row = rewardConfig.rows.find((row) => row.reward_id === rewardId);
  return row?.prop_ids.map((prop_id, at) => ({ prop_id, prop_num: row.prop_nums[at]! })) ?? [];
}

export function times(props: Prop[], count: number): Prop[] {
  return props.map(({ prop_id, prop_num }) => ({ prop_id, prop_num: prop_num * count }));
}
