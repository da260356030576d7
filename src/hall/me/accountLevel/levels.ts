import { D, rowsOf } from '../../../core/config/D.ts';
import { freeReward } from '../../../services/player/AccountManager.ts';

declare module '../../../core/config/D.ts' {
  interface AccountLevelRow {
    /** Id in `shopGoods` of the pack offered at this level. */
    goods_id?: number;
  }
}

export const allLevels = (): number[] =>
  rowsOf(D.accountLevel)
    .map(({ level }) => level)
    .sort((a, b) => a - b);

/** Returns the first account level with a free reward, starting at `startLevel`. */
export const nextFreeLevel = (startLevel: number): number | undefined =>
  allLevels().find((level) => level >= startLevel && freeReward(level).length);

/**
 * Returns the first account level with a pack for sale, starting at `startLevel`, and the id of that pack. Null if
 * there is none. A pack of the highest level is never for sale.
 */
export function nextPack(startLevel: number): { level: number; goods: number } | null {
  for (const level of allLevels().slice(0, -1)) {
    const goods = D.accountLevel[level]?.goods_id;
    if (level >= startLevel && goods && D.shopGoods[goods]) return { level, goods };
  }
  return null;
}
