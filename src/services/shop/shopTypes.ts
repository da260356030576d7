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

export interface Bought {
  ret: number;
  err_id?: number;
  reward: Prop[];
}
