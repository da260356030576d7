import type { Prop } from './handlers/bagItems.ts';
import { rewardConfig } from './tables/rewardConfig.ts';

/** Items with the counts beside them, as many tables have them. */
export const propsOf = (ids: readonly number[] = [], counts: readonly number[] = []): Prop[] =>
  ids.map((prop_id, at) => ({ prop_id, prop_num: counts[at] ?? 0 }));

/** What a row of the table gives. */
export function rewardOf(rewardId: number | undefined): Prop[] {
  const row = rewardConfig.rows.find((row) => row.reward_id === rewardId);
  return propsOf(row?.prop_ids, row?.prop_nums);
}

export function times(props: Prop[], count: number): Prop[] {
  return props.map(({ prop_id, prop_num }) => ({ prop_id, prop_num: prop_num * count }));
}

/** Each item once, with all that there is of it. */
export function joined(props: readonly Prop[]): Prop[] {
  const sums = new Map<number, number>();
  for (const { prop_id, prop_num } of props) sums.set(prop_id, (sums.get(prop_id) ?? 0) + prop_num);
  return Array.from(sums, ([prop_id, prop_num]) => ({ prop_id, prop_num }));
}
