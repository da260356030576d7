import type { DefaultFields } from '../defaultFields.ts';
import { defineRequests, type RequestsOf } from '../fieldKinds.ts';
import type { Prop } from '../Prop.ts';

export const requests = defineRequests({
  119001: { shop_id: 'int' },
  119003: {
    goods_id: 'int',
    /** The value that came with the goods, sent back unchanged. */
    zen_ving_id: 'int?',
    /** 1 if the server should send the push message that shows the reward. */
    window_flag: 'int?',
    act_id: 'int?',
    act_type: 'int?',
    buy_type: 'int?',
  },
  119004: { goods_id: 'int' },
  /** `other_data` is JSON. The push message about the payment returns it. */
  119009: {
    act_id: 'int?',
    act_type: 'int?',
    goods_id: 'int',
    pay_type: 'int?',
    target_id: 'int?',
    other_data: 'text(5000)?',
  },
  /** The receipt of an app store, as JSON. */
  119010: { pay_type: 'int?', data: 'text(200000)' },
  119012: { goods_id: 'int', buy_nums: 'int(10000)', window_flag: 'int?' },
  119014: { goods_list: 'int[]' },
});

const STANDING = { can_buy: 0, total_buy_count: 0, current_buy_count: 0, limit_buy_type: 0 } as const;

export const leftOut = {
  119001: { goods_list: [{ ...STANDING, currency: 0 }] },
  // The reward may be missing in the response if it arrives as a push message.
  119003: { reward: [] },
  119012: { reward: [] },
  // `currency` has no default here. For goods requested by id, the client's table of goods says how they are paid for.
  119014: { goods_info: [STANDING] },
} as const satisfies Record<number, DefaultFields>;

/** Goods in a shop, with their state for the player. */
export interface ShopEntry {
  goods_id: number;
  /** A value of `ShopCurrency`. */
  currency: number;
  /** 0 if the goods can't be bought now. */
  can_buy: number;
  /** The most that the player may buy (0 for no limit), and how much they have already bought. */
  total_buy_count: number;
  current_buy_count: number;
  /** The period of the limit: 0 forever, 1 a day, 2 a week, 3 a month. */
  limit_buy_type: number;
  reward_id: number;
  reward_num: number;
  goods_all_nums?: number;
  discount?: string;
  /** The price before the discount. */
  dash_price?: number;
  /** If this is 2, `cond_value` is the required VIP level. */
  cond_type?: number;
  cond_value?: number;
  /** The activity that adds a gift to the purchase, and the gift itself: an item and its number. */
  act_id?: number;
  act_type?: number;
  give_id?: number;
  give_num?: number;
}

declare module '../hallMessages.ts' {
  interface HallRequests extends RequestsOf<typeof requests> {}
  interface HallReplies {
    119001: { goods_list: ShopEntry[] };
    119003: { reward: Prop[] };
    119004: { reward: Prop[] };
    /** The order as JSON, which the payment channel reads. */
    119009: { data: string };
    119012: { reward: Prop[] };
    /** One entry for each requested id; null if the id is unknown. */
    119014: { goods_info: (ShopEntry | null)[] };
  }
}
