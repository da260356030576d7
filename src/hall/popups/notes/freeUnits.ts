import { hub } from '../../../hub.ts';

/**
 * Returns how many of the goods the player can still get today for watching advertisements, and how many there are per
 * day. Null if the goods aren't offered or the request has failed.
 */
export async function freeUnitsOf(goodsId: number): Promise<{ left: number; total: number } | null> {
  const response = goodsId > 0 ? await hub.shopService.getShopList_v2([goodsId]) : null;
  const entry = response?.goods_info.find((goods) => goods?.goods_id === goodsId);
  if (!entry) return null;
  const { total_buy_count: total, current_buy_count: taken } = entry;
  return { left: Math.max(0, total - taken), total };
}

export const freeUnitsText = (unitsLeft: number, total: number): string =>
  `${unitsLeft > 0 ? '免费锄头' : '明日重置'}(${unitsLeft}/${total})`;
