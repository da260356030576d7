export interface LevelGoods {
  goods_id: number;
  /** From which on it is sold. */
  level: number;
  can_buy: boolean | number;
  /** 0 without a limit. */
  total_buy_count: number;
  current_buy_count: number;
  /** In diamonds, or hundredths of a yuan. */
  real_price?: number;
}

export function standingOf(entry: LevelGoods, level: number): 'locked' | 'sold' | 'open' {
  const { total_buy_count: total, current_buy_count: bought } = entry;
  if (entry.level > level) return 'locked';
  return (total > 0 && bought >= total) || !entry.can_buy ? 'sold' : 'open';
}
