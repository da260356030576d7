/** An order that is paid with money. */
export interface PaymentOrder {
  goods_id: number;
  /** The activity that sells the goods or adds a bonus to them. */
  act_id?: number;
  act_type?: number;
  target_id?: number;
  /** The price, in hundredths of a yuan. */
  other_data: { real_price: number };
  /** Additional data about the order. The server returns it with the push message about the payment. */
  param?: object;
  /** Called if the order was refused, was canceled or has failed. Not every platform reports this. */
  ended?(): void;
  /** Replaces `param` if the player pays in the chat with customer service, which forwards this data to the server. */
  client_data?: string;
}

/**
 * Value of `type` in the `param` of an order that pays for the wanted goods directly. `type` is missing if the order
 * only buys the currency that these goods cost.
 */
export const MONEY_GOODS = 'diamondItem';

/** How an order is paid, as numbered by the server. */
export const ChannelPayType = { DEFAULT: 0, IOS: 1, WECHAT: 2, ALIPAY: 3 } as const;
export type ChannelPayType = (typeof ChannelPayType)[keyof typeof ChannelPayType];
