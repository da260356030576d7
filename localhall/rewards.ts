import type { Prop } from './handlers/bagItems.ts';
import { rewardConfig } from './tables/rewardConfig.ts';

/** Pairs item ids with their counts, which many tables keep in two separate lists. */
export const propsOf = (ids: readonly number[] = [], counts: readonly number[] = []): Prop[] =>
  ids.map((prop_id, index) => ({ prop_id, prop_num: counts[index] ?? 0 }));

/** Returns the items in a reward, which is a row of `rewardConfig`. The list is empty if there is no such row. */
export function rewardOf(rewardId: number | undefined): Prop[] {
  const row = rewardConfig.rows.find((row) => row.reward_id === rewardId);
  return propsOf(row?.prop_ids, row?.prop_nums);
}

export function multiplyProps(props: Prop[], count: number): Prop[] {
  return props.map(({ prop_id, prop_num }) => ({ prop_id, prop_num: prop_num * count }));
}

/** Merges entries for the same item and adds up their counts. */
export function mergeProps(props: readonly Prop[]): Prop[] {
  const sums = new Map<number, number>();
  for (const { prop_id, prop_num } of props) sums.set(prop_id, (sums.get(prop_id) ?? 0) + prop_num);
  return Array.from(sums, ([prop_id, prop_num]) => ({ prop_id, prop_num }));
}
