/*
 * Tests orders for money from placing to delivery: the daily limit, the bonus for a first
 * purchase, the VIP bonus of a pack and the receipts of two app stores. `buy` places an order and
 * completes it at once, as if the money had arrived, while `order` leaves it unpaid. A virtual
 * clock lets a test move on to the next day.
 */
import { beforeEach, expect, test } from 'vitest';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { ChannelPayType } from '../../src/services/pay/order.ts';
import { ChangeReason } from '../changeReasons.ts';
import { HallServer } from '../HallServer.ts';
import { DOUBLE_CARD } from '../items.ts';
import type { Player } from '../Players.ts';
import { ShopError } from '../tables/shopErrors.ts';
import { countOf } from './bagItems.ts';
import { completeOrder } from './orders.ts';

const DAY = 86_400_000;
/** Diamonds for 648, 328, 30 and 18 yuan. */
const [LARGE, MEDIUM, SMALL, TINY] = [108, 104, 102, 152];
/** The `type` of a request for the records of a player's items. */
const ITEM_RECORDS = 2;

let time: VirtualClock;
let hall: HallServer;
let player: Player;

beforeEach(() => {
  time = setClock(new VirtualClock(new Date(2026, 9, 9, 12).getTime()));
  hall = new HallServer();
  player = hall.players.createPlayer('guest', 'a');
});

const order = (goods_id: number) => (hall.handlers.placeOrder as any)({ hall, player, fields: { goods_id } });
/**
 * Without a `pay_type`, `placeOrder` returns JSON text that contains the order's id. The bare id
 * that iOS gets couldn't be parsed here.
 */
const buy = (goodsId: number) => completeOrder(hall, player, JSON.parse(order(goodsId).data).order_id);

test('a player can pay up to 1000 yuan per day; orders that were never paid don’t count', () => {
  // Stays unpaid. If it counted, the next order would bring the day to 648 + 648 = 1296 yuan and
  // be refused.
  order(LARGE);
  buy(LARGE);
  buy(MEDIUM);
  // Paid so far: 648 + 328 = 976 yuan. Another 30 would make 1006, but 18 makes only 994.
  expect(order(SMALL)).toMatchObject({ ret: 0, err_id: ShopError.DAILY_LIMIT });
  expect(buy(TINY)).toBe(true);
  time.advance(DAY);
  expect(buy(SMALL)).toBe(true);
});

test('the first purchase of a top-up brings its bonus, which the item records list, even if it isn’t made in the shop', () => {
  const cards = countOf(player, DOUBLE_CARD);
  buy(SMALL);
  expect(countOf(player, DOUBLE_CARD) - cards).toBe(12);

  const fields = { type: ITEM_RECORDS, begin_time: 0, end_time: Infinity, count: 5 };
  const { values } = (hall.handlers.getPrivacyRecords as any)({ hall, player, fields });
  expect(values).toContainEqual([expect.any(Number), ChangeReason.BOUGHT, DOUBLE_CARD, 12]);

  // A paid order for these goods exists now, so `isFirstTopUp` is false and no more cards are
  // added.
  buy(SMALL);
  expect(countOf(player, DOUBLE_CARD) - cards).toBe(12);
});

test('a pack sold for money contains the VIP bonus that its offer shows, even if the payment raises the VIP level', () => {
  // The player needs 30 yuan for the next level, and the pack costs 12.
  Object.assign(player.user, { vip_level: 1, vip_exp: 2900, gold_bean: 0 });
  buy(106002);
  // `deliver` works out the contents before `addPayment` raises the level, so `gold_bean` includes
  // the bonus of level 1 although the level ends at 2.
  expect([player.user.gold_bean, player.user.vip_level]).toEqual([157_500, 2]);
});

const iosReceipt = (order_id: string) => ({ order_id, receipt: 'paid' });
/**
 * For Huawei, `data` is JSON text whose `orderid` comes back as the `developerPayload` of a
 * purchase in Base64. The receipt has no `order_id`, which makes `submitReceipt` decode the
 * purchase.
 */
const huaweiReceipt = (data: string) => {
  const purchase = JSON.stringify({ purchaseToken: 'token', developerPayload: JSON.parse(data).orderid });
  return { apppurchasedata: btoa(purchase), purchasedatasign: 'signature' };
};

test.each([
  ['iOS', ChannelPayType.IOS, iosReceipt],
  ['Huawei', ChannelPayType.DEFAULT, huaweiReceipt],
])('players on %s get the goods when the app store returns the order with its receipt', (_, pay_type, receiptOf) => {
  const { placeOrder, submitReceipt } = hall.handlers as any;
  const { data } = placeOrder({ hall, player, fields: { goods_id: SMALL, pay_type } });
  const diamonds = player.user.holy_bean;
  submitReceipt({ hall, player, fields: { data: JSON.stringify({ ...receiptOf(data), callback: 1 }) } });
  expect(player.user.holy_bean).toBeGreaterThan(diamonds);
});
