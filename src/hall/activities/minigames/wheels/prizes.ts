import { D } from '../../../../core/config/D.ts';
import type { Prop } from '../../../../core/wire/Prop.ts';
import type { RewardRow } from '../../../../services/player/items.ts';

/** Returns the prizes on a wheel, cell by cell. An unknown prize is undefined. */
export const wheelPrizes = (rewardId: number): (RewardRow | undefined)[] =>
  D.rewardConfig[rewardId]?.prop_ids.map((id) => D.rewardConfig[id]) ?? [];

/** Returns the first cell with this prize, or -1 if there is none. */
export function prizeCell(prizes: readonly (RewardRow | undefined)[], prize: Prop | undefined): number {
  if (!prize) return -1;
  return prizes.findIndex(
    (cellPrize) => cellPrize?.prop_ids[0] === prize.prop_id && cellPrize.prop_nums[0] === Number(prize.prop_num),
  );
}
