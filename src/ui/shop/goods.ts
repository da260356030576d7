declare module '../../core/config/D.ts' {
  interface Tables {
    shopGoods: GoodsRow;
  }
}

/** Goods in a shop or an activity. */
export interface GoodsRow {
  goods_id: number;
  goods_name: string;
  /** A short text about the goods, for example what is special about them. */
  goods_info?: string;
  /** A value of `ShopCurrency`, or the id of the item that the player pays with. */
  currency: number;
  /** In units of the currency; real money is in hundredths of a yuan. */
  goods_price: number;
  /** The price before a discount; 0 if there is none. */
  dash_price?: number;
  /** How many pieces the player gets, and the id of the item or bundle. */
  goods_nums: number;
  goods_reward: number;
  /** How many times a player may buy the goods; 0 for no limit. */
  limit_nums?: number;
  /** The period for this limit: 0 is for ever, 1 a day, 2 a week, 3 a month. */
  limit_type?: number;
  /** A value of `ShopType` if a page of the shop shows the goods. */
  shop_id: number;
  /** The discount, as in "8折"; empty or "0" if there is none. */
  discount?: string;
  /** Which of two ribbons shows the discount, 1 or 2; 1 by default. */
  desk_type?: number;
}
