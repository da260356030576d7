import { describe, type RequestsOf } from '../fieldKinds.ts';
import type { Blank } from '../leftOut.ts';
import type { Prop } from '../Prop.ts';

export const requests = describe({
  119001: { shop_id: 'int' },
  119003: {
    goods_id: 'int',
    /** Goes back as it came with the goods. */
    zen_ving_id: 'int?',
    /** 1: the server has the reward shown. */
    window_flag: 'int?',
    act_id: 'int?',
    act_type: 'int?',
    buy_type: 'int?',
  },
  119004: { goods_id: 'int' },
  /** `other_data` is JSON; the push of the payment brings it back. */
  119009: {
    act_id: 'int?',
    act_type: 'int?',
    goods_id: 'int',
    pay_type: 'int?',
    target_id: 'int?',
    other_data: 'text(5000)?',
  },
  /** The receipt of a store, as JSON. */
  119010: { pay_type: 'int?', data: 'text(200000)' },
  119012: { goods_id: 'int', buy_nums: 'int(10000)', window_flag: 'int?' },
  119014: { goods_list: 'int[]' },
});

const STANDING = { can_buy: 0, total_buy_count: 0, current_buy_count: 0, limit_buy_type: 0 } as const;

export const leftOut = {
  119001: { goods_list: [{ ...STANDING, currency: 0 }] },
  // Where it comes as a push the reply may have none.
  119003: { reward: [] },
  119012: { reward: [] },
  // Of single goods their table says how they are paid.
  119014: { goods_info: [STANDING] },
} as const satisfies Record<number, Blank>;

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

declare module '../hallMessages.ts' {
  interface HallRequests extends RequestsOf<typeof requests> {}
  interface HallReplies {
    119001: { goods_list: ShopEntry[] };
    119003: { reward: Prop[] };
    119004: { reward: Prop[] };
    /** JSON of the order, which the channel of the payment reads. */
    119009: { data: string };
    119012: { reward: Prop[] };
    /** One for each id asked for; null for one that nobody knows. */
    119014: { goods_info: (ShopEntry | null)[] };
  }
}
