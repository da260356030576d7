import type { DefaultsOf } from '../defaultFields.ts';
import { defineMessages, push, request } from '../defineMessages.ts';
import type { Prop } from '../Prop.ts';

const STANDING: DefaultsOf<ShopEntry> = { can_buy: 0, total_buy_count: 0, current_buy_count: 0, limit_buy_type: 0 };

export const shopMessages = defineMessages({
  getShopGoods: request(119001, { shop_id: 'int' }).returns<{ goods_list: ShopEntry[] }>({
    goods_list: [{ ...STANDING, currency: 0 }],
  }),
  /** Buys goods. The reward may be missing in the reply if it arrives as a push message. */
  buyGoods: request(119003, {
    goods_id: 'int',
    /** Only for goods of the battle rooms' shop, which requires the id of the goods in this field, too. */
    zen_ving_id: 'int?',
    /** 1 if the server should send the push message that shows the reward. */
    window_flag: 'int?',
    act_id: 'int?',
    act_type: 'int?',
    buy_type: 'int?',
  }).returns<{ reward: Prop[] }>({ reward: [] }),
  /** Fetches what a gift contains. */
  previewGift: request(119004, { goods_id: 'int' }).returns<{ reward: Prop[] }>(),
  /**
   * Creates an order for goods that are paid for with money. `other_data` is JSON, which `purchaseDelivered` returns.
   * The reply contains the order as JSON, which the payment channel reads.
   */
  placeOrder: request(119009, {
    act_id: 'int?',
    act_type: 'int?',
    goods_id: 'int',
    pay_type: 'int?',
    target_id: 'int?',
    other_data: 'text(5000)?',
  }).returns<{ data: string }>(),
  /** Submits the receipt of an app store, as JSON. */
  submitReceipt: request(119010, { pay_type: 'int?', data: 'text(200000)' }),
  buySeveralGoods: request(119012, { goods_id: 'int', buy_nums: 'int(10000)', window_flag: 'int?' }).returns<{
    reward: Prop[];
  }>({ reward: [] }),
  /**
   * Fetches the state of single goods. The reply has one entry for each id; null if the id is unknown. `currency` may
   * be missing, because the client's own table of goods says how the goods are paid for.
   */
  getGoods: request(119014, { goods_list: 'int[]' }).returns<{ goods_info: (ShopEntry | null)[] }>({
    goods_info: [STANDING],
  }),

  /** The goods that the player has paid for were delivered. `other_data` is the text that was sent with the order. */
  purchaseDelivered: push<{ goods_id: number; other_data?: unknown; reward?: Prop[] }>(19013),
  /**
   * The server has checked the receipt of an app store. `callback` is the number that the client had added to this
   * receipt.
   */
  receiptChecked: push<{ ret: number; err_id?: number; callback: number }>(38005),
});

/** Goods in a shop, with their state for the player. */
export interface ShopEntry {
  goods_id: number;
  /** The currency of the price, as a value of `ShopCurrency`. */
  currency: number;
  /** 0 if the goods can't be bought now. */
  can_buy: number;
  /**
   * How many of the goods the player may buy in each period (0 for no limit), and how many they have already bought in
   * the current one.
   */
  total_buy_count: number;
  current_buy_count: number;
  /** The period in which the purchases are counted: 0 forever, 1 a day, 2 a week, 3 a month. */
  limit_buy_type: number;
  reward_id: number;
  reward_num: number;
  goods_all_nums?: number;
  discount?: string;
  /** The price of the goods before the discount. */
  dash_price?: number;
  /** If this is 2, only players with the VIP level `cond_value` or a higher one can buy the goods. */
  cond_type?: number;
  cond_value?: number;
  /** The activity that adds a gift to the purchase, and the gift itself: an item and its number. */
  act_id?: number;
  act_type?: number;
  give_id?: number;
  give_num?: number;
}
