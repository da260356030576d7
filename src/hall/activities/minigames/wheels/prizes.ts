import { D } from '../../../../core/config/D.ts';
import type { Prop } from '../../../../core/wire/Prop.ts';
import type { RewardRow } from '../../../../services/player/items.ts';

/** What lies on a wheel, cell by cell; a cell that nobody knows is empty. */
export const prizesOf = (set: number): (RewardRow | undefined)[] =>
  D.rewardConfig[set]?.prop_ids.map((id) => D.rewardConfig[id]) ?? [];

/** The first cell that gives this; -1 for none. */
export function cellOf(prizes: readonly (RewardRow | undefined)[], won: Prop | undefined): number {
  return prizes.findIndex(
    (row) => won && row?.prop_ids[0] === won.prop_id && row.prop_nums[0] === Number(won.prop_num),
  );
}
