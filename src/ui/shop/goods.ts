declare module '../../core/config/D.ts' {
  interface Tables {
    shopGoods: GoodsRow;
  }
}

/** Something to be had in a shop or an activity. */
export interface GoodsRow {
  goods_id: number;
  goods_name: string;
  /** Said over its button. */
  goods_info?: string;
  /** Of `ShopCurrency`. */
  currency: number;
  /** Diamonds or coins, or hundredths of a yuan. */
  goods_price: number;
  /** What it cost before; 0 for nothing. */
  dash_price?: number;
  /** How many of which item it brings. */
  goods_nums: number;
  goods_reward: number;
  /** How often a player may buy it; 0 without a limit. */
  limit_nums?: number;
  /** For which time that counts: 0 for ever, 1 a day, 2 a week, 3 a month. */
  limit_type?: number;
  /** Of `ShopType`. */
  shop_id: number;
  /** As in "8折"; empty or "0" for none. */
  discount?: string;
  /** Which of two flags says so. */
  desk_type?: number;
}
