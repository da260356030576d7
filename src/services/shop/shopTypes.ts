import type { ShopEntry } from '../../core/wire/hall/shop.ts';
import type { Prop } from '../../core/wire/Prop.ts';

declare module '../../ui/shop/goods.ts' {
  interface GoodsRow {
    /** One of `GoodsType`, null for an item, or a value that only the server uses. */
    goods_type?: number | null;
    /** Number of extra items in addition to `goods_nums`. */
    goods_favour?: number;
    goods_icon?: string;
    /** Position of the goods in the shop, where higher values come first. */
    order_idx?: number;
  }
}

/** What `goods_reward` refers to: an item, a row of `rewardConfig`, or content that only the server knows. */
export const GoodsType = { ITEM: 0, BUNDLE: 1, GIFT: 2 } as const;

export interface ShopList {
  ret: number;
  err_id?: number;
  goods_list: ShopEntry[];
}

/** A completed purchase of any kind, as reported by `on_bought`. */
export interface Sale {
  /** The ids of the goods. If the player topped up diamonds to buy them, the id of the top-up comes first. */
  goods: number[];
  /** The activity that sold the goods, or 0. */
  act_id: number;
  reward: Prop[];
  /** Identifies the payment, so that the code that ordered it can recognize it. */
  mark?: string;
}

export interface PurchaseReply {
  ret: number;
  err_id?: number;
  reward: Prop[];
}
