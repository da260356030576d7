export interface LevelGoods {
  goods_id: number;
  /** The account level from which the goods are sold. */
  level: number;
  can_buy: boolean | number;
  /** The limit; 0 means there is none. */
  total_buy_count: number;
  current_buy_count: number;
  /** The price in diamonds, or in hundredths of a yuan. */
  real_price?: number;
}

export function purchaseState(entry: LevelGoods, level: number): 'locked' | 'sold' | 'open' {
  const { total_buy_count: limit, current_buy_count: boughtCount } = entry;
  const isLimitReached = limit > 0 && boughtCount >= limit;
  if (entry.level > level) return 'locked';
  return isLimitReached || !entry.can_buy ? 'sold' : 'open';
}
