export interface LevelGoods {
  goods_id: number;
  /** The account level from which the goods are sold. Missing if every player can buy them. */
  level?: number;
  can_buy: boolean | number;
  /** How many times the goods can be bought; 0 means there is no limit. */
  total_buy_count: number;
  current_buy_count: number;
  /** The price in diamonds, or in hundredths of a yuan. */
  real_price?: number;
}

export interface LevelData {
  list?: LevelGoods[];
  /** Address of a picture that replaces the animated figure next to the list. */
  url?: string;
}

/** Returns whether the goods can be bought by a player with this account level. */
export function purchaseState(entry: LevelGoods, playerLevel: number): 'locked' | 'sold' | 'open' {
  const { level = 0, total_buy_count: limit, current_buy_count: boughtCount } = entry;
  if (level > playerLevel) return 'locked';

  const isLimitReached = limit > 0 && boughtCount >= limit;
  return isLimitReached || !entry.can_buy ? 'sold' : 'open';
}
