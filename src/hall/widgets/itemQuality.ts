import { D } from '../../core/config/D.ts';
import { COINS, DIAMONDS, dressOf } from '../../services/player/items.ts';
import type { Quality } from '../../ui/kit/palette.ts';

declare module '../../core/state/dress.ts' {
  interface ItemDressRow {
    /** From 0, the lowest quality, to 3. */
    qualityLv?: number;
  }
}

const CURRENCIES: Record<number, Quality> = { [COINS]: 'heirloom', [DIAMONDS]: 'precious' };
const DRESSES: readonly Quality[] = ['rare', 'rare', 'precious', 'heirloom'];

export function qualityOf(itemId: number): Quality {
  const dress = dressOf(D.itemList[itemId]);
  return CURRENCIES[itemId] ?? DRESSES[dress?.qualityLv ?? 0] ?? 'rare';
}
