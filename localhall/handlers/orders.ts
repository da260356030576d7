import { randomUUID } from 'node:crypto';
import { ShopCurrency } from '../../src/core/constants/shopGoods.ts';
import { Base64Util } from '../../src/core/text/Base64Util.ts';
import { sum } from '../../src/core/tools/sum.ts';
import { Hall } from '../../src/core/wire/hallMessages.ts';
import { ChannelPayType } from '../../src/services/pay/order.ts';
import { ChangeReason } from '../changeReasons.ts';
import { today } from '../days.ts';
import type { HallServer } from '../HallServer.ts';
import { type Handlers, refuse } from '../handler.ts';
import { type Player, playerData } from '../Players.ts';
import { mergeProps } from '../rewards.ts';
import { firstTopUps } from '../tables/firstTopUps.ts';
import { DAILY_LIMIT } from '../tables/globalConfig.ts';
import { ShopError } from '../tables/shopErrors.ts';
import type { Goods } from '../tables/shopGoods.ts';
import { giveItems, type Prop } from './bagItems.ts';
import { buyGoods, contentOf, FEN_PER_YUAN, goodsOf, packBonus, purchaseErrorOf, recordSale } from './shop.ts';
import { addPayment } from './userVip.ts';

interface Order {
  goods_id: number;
  /** JSON text that the client gets back after the payment. */
  other_data: string;
  isPaid: boolean;
  /** The day on which the order was paid, as a number from `today`. Orders saved by older versions have none. */
  paymentDay?: number;
}

const ordersOf = (player: Player) => playerData<Record<string, Order>>(player, 'orders', () => ({}));

/** Whether the player has ever paid for anything with money. */
export const hasToppedUp = (player: Player): boolean => Object.values(ordersOf(player)).some(({ isPaid }) => isPaid);

/** Whether the player can still get the bonus for buying these goods for the first time. */
export const isFirstTopUp = (player: Player, goodsId: number) =>
  !Object.values(ordersOf(player)).some(({ goods_id, isPaid }) => isPaid && goods_id === goodsId);

/** Whether the player can pay this price, in hundredths of a yuan, without exceeding the daily spending limit. */
function isWithinDailyLimit(player: Player, price: number): boolean {
  const paidToday = Object.values(ordersOf(player)).filter(({ paymentDay }) => paymentDay === today());
  const spent = sum(paidToday.map(({ goods_id }) => goodsOf(goods_id)?.goods_price ?? 0));
  return spent + price <= DAILY_LIMIT * FEN_PER_YUAN;
}

/**
 * Called when the money has arrived. An order is delivered only once, even if it is paid again. Returns false if there
 * is no such order.
 */
export function completeOrder(hall: HallServer, player: Player, orderId: string): boolean {
  const orders = ordersOf(player);
  const order = Object.hasOwn(orders, orderId) ? orders[orderId] : undefined;
  const goods = goodsOf(order?.goods_id);
  if (!order || !goods) return false;
  if (order.isPaid) return true;

  // This has to be determined before the order is marked as paid, because `isFirstTopUp` looks for paid orders.
  const bonus = bonusOf(player, order.goods_id);
  order.isPaid = true;
  order.paymentDay = today();
  recordSale(player, goods);
  deliver(hall, player, order, goods, bonus);

  return true;
}

/**
 * Returns the additional items for a player who buys these goods for the first time. It doesn't matter where they buy
 * them: the shop, which announces the bonus, or the question at a table whether to top up.
 */
const bonusOf = (player: Player, goodsId: number): Prop[] =>
  isFirstTopUp(player, goodsId) ? (firstTopUps[goodsId] ?? []) : [];

/** Gives the player the goods of a paid order and the bonus, and counts the payment for their VIP level. */
function deliver(hall: HallServer, player: Player, order: Order, goods: Goods, bonus: Prop[]): void {
  const { window_flag = 1, new_target_id: nextGoodsId = 0 } = optionsOf(order);
  const isShown = window_flag !== 0;
  // The bonus is that of the VIP level with which the goods were offered, not of the one that the payment leads to.
  const props = mergeProps([...contentOf(goods, player), ...packBonus(player, goods), ...bonus]);
  giveItems(hall, player, props, { isShown });

  addPayment(hall, player, goods.goods_price);
  hall.push(player.user_id, Hall.purchaseDelivered, {
    goods_id: order.goods_id,
    other_data: order.other_data,
    reward: props,
  });
  hall.emitPlayerEvent('sold', player, goods, 1);
  hall.emitPlayerEvent('received', player, ChangeReason.BOUGHT, props);

  // The player bought the diamonds to pay for other goods, so these are bought right away.
  if (nextGoodsId) buyGoods(hall, player, nextGoodsId, { isShown });
}

/**
 * The options that the client has sent with the order as JSON text, for example for which goods the diamonds are
 * bought.
 */
function optionsOf({ other_data }: Order): { window_flag?: number; new_target_id?: number } {
  try {
    return JSON.parse(other_data) ?? {};
  } catch {
    return {};
  }
}

/** Returns the order that belongs to a purchase in Huawei's store. The store describes it as JSON text in Base64. */
const huaweiOrderId = (purchase: string) => JSON.parse(Base64Util.base64_decode(purchase)).developerPayload;

export const handlers: Handlers = {
  placeOrder: ({ hall, player, fields: { goods_id, pay_type, other_data = '' } }) => {
    const goods = goodsOf(goods_id);
    if (goods?.currency !== ShopCurrency.money) return refuse(ShopError.NO_SUCH_GOODS);

    const refusal = purchaseErrorOf(hall, player, goods);
    if (refusal) return refuse(refusal);
    if (!isWithinDailyLimit(player, goods.goods_price)) return refuse(ShopError.DAILY_LIMIT);

    const order_id = randomUUID();
    ordersOf(player)[order_id] = { goods_id, other_data, isPaid: false };

    // iOS apps hand the data to the app store unchanged, and it returns with the receipt.
    if (pay_type === ChannelPayType.IOS) return { data: order_id };

    // Huawei's store has names of its own for the order and the goods.
    return { data: JSON.stringify({ order_id, orderid: order_id, productid: `${goods_id}` }) };
  },

  // The receipt of an app store. This server accepts every receipt.
  submitReceipt: ({ hall, player, fields }) => {
    const { order_id, apppurchasedata, callback } = JSON.parse(fields.data);
    const isFound = completeOrder(hall, player, String(order_id ?? huaweiOrderId(apppurchasedata)));
    const result = isFound ? { ret: 1, err_id: 0 } : refuse(ShopError.NO_SUCH_ORDER);
    hall.push(player.user_id, Hall.receiptChecked, { ...result, callback });
    return {};
  },
};
