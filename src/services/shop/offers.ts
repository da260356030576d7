import { D } from '../../core/config/D.ts';
import { ItemType } from '../../core/constants/items.ts';
import type { ItemDressRow } from '../../core/state/dress.ts';
import type { ShopEntry } from '../../core/wire/hall/shop.ts';
import { log } from '../../engine/log.ts';
import { contentOf, isBundle } from './contentOf.ts';
import { isWithinLimit } from './goodsTexts.ts';

/** An article in a shop, at one price or several. */
export interface Offer {
  /** One entry for each price. The first one represents the article. */
  entries: [ShopEntry, ...ShopEntry[]];
  dressId: number;
  /** Missing if the article isn't a skin. */
  dress?: ItemDressRow;
}

/** Returns the activity that currently adds a bonus to the goods, if there is one. */
export const bonusOf = ({ give_id, give_num = 0, act_id, act_type }: Partial<ShopEntry> = {}) =>
  give_id && give_num > 0 ? { act_id, act_type } : undefined;

/** Returns the item that the goods contain. If they are a bundle, this is its first item, which describes it best. */
export function itemOf({ goods_id }: Pick<ShopEntry, 'goods_id'>) {
  const itemId = isBundle(goods_id) ? contentOf(goods_id)?.[0]?.prop_id : D.shopGoods[goods_id]?.goods_reward;
  return D.itemList[itemId ?? 0];
}

/** Whether the player already owns the skin, which therefore can't be bought. */
export const isOwned = (entry: ShopEntry): boolean =>
  entry.can_buy === 0 && isWithinLimit(entry) && itemOf(entry)?.itemType === ItemType.DRESS;

/**
 * Returns the skins that can be bought now, each listed once with all its prices. Those with the highest `order_idx`
 * come first.
 */
export function dressOffers(entries: readonly ShopEntry[]): Offer[] {
  const sortOrder = ({ goods_id }: ShopEntry) => D.shopGoods[goods_id]!.order_idx ?? 0;
  const availableEntries = entries.filter((entry) => entry.can_buy !== 0 && isKnownDress(entry));
  availableEntries.sort((a, b) => sortOrder(b) - sortOrder(a));

  // Each entry sells a skin at one price. Collect the entries for the same skin in one offer.
  const offers = new Map<number, Offer>();
  for (const entry of availableEntries) {
    const dressId = itemOf(entry)!.effectParameter!;
    const offer = offers.get(dressId);
    if (offer) offer.entries.push(entry);
    else offers.set(dressId, { entries: [entry], dressId, dress: D.itemDress[dressId] });
  }

  return [...offers.values()];
}

function isKnownDress(entry: ShopEntry): boolean {
  const isDress = !!D.itemDress[itemOf(entry)?.effectParameter ?? 0];
  if (!isDress) log.error('goods without a dress', entry.goods_id);
  return isDress;
}
