import type { ShopEntry } from '../../core/wire/hall/shop.ts';
import type { Prop } from '../../core/wire/Prop.ts';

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

export interface ShopList {
  ret: number;
  err_id?: number;
  goods_list: ShopEntry[];
}

/** What the player has bought, by whatever way; `on_bought` tells of it. */
export interface Sale {
  /** A top-up that was made for other goods stands before them. */
  goods: number[];
  /** The activity that sold them, else 0. */
  act_id: number;
  reward: Prop[];
  /** Of a payment that something waits for. */
  mark?: string;
}

export interface Bought {
  ret: number;
  err_id?: number;
  reward: Prop[];
}
