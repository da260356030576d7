import { D } from '../../../../core/config/D.ts';
import type { Prop } from '../../../../core/wire/Prop.ts';
import type { RewardRow } from '../../../../services/player/items.ts';

/** Returns the prizes on a wheel, cell by cell. An unknown prize is undefined. */
export const prizesOf = (set: number): (RewardRow | undefined)[] =>
  D.rewardConfig[set]?.prop_ids.map((id) => D.rewardConfig[id]) ?? [];

/** Returns the first cell with this prize, or -1 if there is none. */
export function cellOf(prizes: readonly (RewardRow | undefined)[], won: Prop | undefined): number {
  return prizes.findIndex(
    (row) => won && row?.prop_ids[0] === won.prop_id && row.prop_nums[0] === Number(won.prop_num),
  );
}
