import type { Prop } from '../player/items.ts';

declare module '../../ui/shop/goods.ts' {
  interface GoodsRow {
    /** Of `GoodsType`; null for an item. */
    goods_type?: number | null;
    /** So many more of the item on top of `goods_nums`. */
    goods_favour?: number;
    goods_icon?: string;
    /** Higher ones come first. */
    order_idx?: number;
  }
}

/** What `goods_reward` is: an item, a row of `rewardConfig`, or something that only the server knows. */
export const GoodsType = { ITEM: 0, BUNDLE: 1, GIFT: 2 } as const;

/** How things stand between the player and something that a shop sells. */
export interface ShopEntry {
  goods_id: number;
  /** Of `ShopCurrency`. */
  currency: number;
  /** 0: not now. */
  can_buy: number;
  /** The most that may be bought, 0 without a limit, and what was bought already. */
  total_buy_count: number;
  current_buy_count: number;
  /** For which the limit counts: 0 for ever, 1 a day, 2 a week, 3 a month. */
  limit_buy_type: number;
  reward_id: number;
  reward_num: number;
  goods_all_nums?: number;
  discount?: string;
  /** The price before the discount. */
  dash_price?: number;
  /** 2: `cond_value` is the VIP level it takes. */
  cond_type?: number;
  cond_value?: number;
  /** The activity that adds something, and what: an item and how many of it. */
  act_id?: number;
  act_type?: number;
  give_id?: number;
  give_num?: number;
}

export interface ShopList {
  ret: number;
  err_id?: number;
  goods_list: ShopEntry[];
}

export interface Bought {
  ret: number;
  err_id?: number;
  reward: Prop[];
}
