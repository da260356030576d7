import { D } from '../../core/config/D.ts';
import { COINS, DIAMONDS, dressOf } from '../../services/player/items.ts';
import type { Quality } from '../../ui/kit/palette.ts';

const CURRENCY_QUALITIES: Record<number, Quality> = { [COINS]: 'heirloom', [DIAMONDS]: 'precious' };
const DRESS_QUALITIES: readonly Quality[] = ['rare', 'rare', 'precious', 'heirloom'];

/** Returns the quality that an item's square shows. Skins have one of their own, and most other items count as rare. */
export function qualityOf(itemId: number): Quality {
  const dress = dressOf(D.itemList[itemId]);
  return CURRENCY_QUALITIES[itemId] ?? DRESS_QUALITIES[dress?.qualityLv ?? 0] ?? 'rare';
}
