/** Something that is to be paid with money. */
export interface PaymentOrder {
  goods_id: number;
  /** The activity whose bonus comes with it. */
  act_id?: number;
  act_type?: number;
  target_id?: number;
  /** In hundredths of a yuan. */
  other_data: { real_price: number };
  /** Comes back with the push that tells of the payment. */
  param?: object;
  /** Told when the order came to nothing: refused, cancelled or failed. Not every platform says so. */
  ended?(): void;
  /** What the customer service passes on in place of `param`. */
  client_data?: string;
}

/** The `type` in the `param` of an order for the goods themselves; a top-up for others has none. */
export const MONEY_GOODS = 'diamondItem';

/** How an order is paid, as the server counts it. */
export const ChannelPayType = { DEFAULT: 0, IOS: 1, WECHAT: 2, ALIPAY: 3 } as const;
export type ChannelPayType = (typeof ChannelPayType)[keyof typeof ChannelPayType];
