/*
 * Runs the real shop services against a fake hall server, a virtual clock and a stubbed payment
 * page. A purchase starts with `buy`; if it needs money, the order lands in `orders` and stays
 * open until the test pushes the delivery message that reports the payment. What the player sees
 * is checked through `questions` and the toasts of the hall, and what the server sees through the
 * list of sent requests. The setup rebuilds services, config tables and balance before each test,
 * so a test must make its own changes before it starts to buy.
 */
import { beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest';
import { FakeHall } from '../../../testing/fakeHall.ts';
import { D } from '../../core/config/D.ts';
import { onOffManager } from '../../core/config/OnOffManager.ts';
import { ShopCurrency } from '../../core/constants/shopGoods.ts';
import { combineStops } from '../../core/events/combineStops.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { app } from '../../engine/app.ts';
import { flushPromises, type Stop, setClock, VirtualClock } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import { hub } from '../../hub.ts';
import { RevocableQuestion } from '../../net/RevocableQuestion.ts';
import { ShareHelper } from '../../net/share/ShareHelper.ts';
import { activityService } from '../activity/activityService.ts';
import { clientData } from '../pay/customerService.ts';
import type { PaymentOrder } from '../pay/order.ts';
import { UserBagManager } from '../player/UserBagManager.ts';
import { UserManager } from '../player/UserManager.ts';
import type { BuyOptions } from './Buying.ts';
import { getBestGood } from './bestTopUp.ts';
import { highlightPrice } from './purchaseWords.ts';
import { createShopServices } from './shop.ts';
import type { Sale } from './shopTypes.ts';

/**
 * A copy taken before a test changes the platform, from which the setup and the cleanup put the
 * fields back.
 */
const originalEnv = { ...env };
/** How many diamonds each top-up brings, by goods id. The top-ups in `QUICK_TOP_UPS` are sold in a separate shop. */
const TOP_UPS: Record<number, number> = { 11: 10, 12: 60, 13: 300, 21: 60, 22: 200 };
const QUICK_TOP_UPS = [21, 22, 23];

let hall: FakeHall;
let shop: ReturnType<typeof createShopServices>;
let stop: Stop;
/** Fields that a test changes in the shop's list of top-ups, by goods id. */
let entries: Record<number, object>;
/**
 * `questions` holds the texts of the dialogs that were opened, `orders` what was handed to the
 * payment page.
 */
let questions: string[];
let orders: { goods_id: number }[];

beforeEach(() => {
  // The services of the previous test listen to the same global events, so they have to stop
  // before new ones start. There is nothing to stop before the first test.
  stop?.();
  setClock(new VirtualClock());
  Object.assign(env, originalEnv, { browser: true });
  entries = {};
  questions = [];
  orders = [];

  // The changes in `entries` are spread last and read when the list is requested, so a test can
  // still set them after this setup has run.
  const listOf = (isQuick: boolean) =>
    Object.entries(TOP_UPS)
      .map(([id, reward_num]) => ({
        goods_id: Number(id),
        reward_num,
        can_buy: 1,
        total_buy_count: 0,
        ...entries[Number(id)],
      }))
      .filter(({ goods_id }) => QUICK_TOP_UPS.includes(goods_id) === isQuick);

  // Only the bonus for top-up 12 can still be claimed. Top-up 13 has a bonus, too, but its state
  // excludes it.
  const first_diamonds = [
    { shopid: 12, state: 1, give_id: 901, give_num: 2 },
    { shopid: 13, state: 0, give_id: 901, give_num: 9 },
  ];

  // The failed reply to `getOwnUser` leaves the balance that a test has set unchanged when the
  // client tries to refresh it. `buySeveralGoods` is refused with error 9, whose text is in
  // `D.errorCode` below. Shop 14 sells the quick top-ups, and other ids get the main list.
  hall = new FakeHall({
    getShopGoods: ({ shop_id }) => ({ ret: 1, goods_list: listOf(shop_id === 14) }),
    buyGoods: { ret: 1, reward: [] },
    getOwnUser: { ret: 0 },
    buySeveralGoods: { ret: 0, err_id: 9 },
    getActivityDetail: { ret: 1, act_data: JSON.stringify({ first_diamonds }) },
  });

  // These rows have no currency. That is enough to offer them as top-ups, but tests that buy one
  // directly set its currency to money first.
  const money = Object.keys(TOP_UPS).map((id) => [
    id,
    { goods_id: Number(id), goods_type: null, goods_price: 600, goods_reward: 1, goods_nums: 60 },
  ]);

  // Goods 1 cost 100 diamonds, goods 3 cost 50 coins, and goods 2 are earned by sharing. Goods 4
  // are a bundle whose reward 77 is missing from `rewardConfig`, so the client can't tell what
  // they contain.
  D.shopGoods = {
    ...Object.fromEntries(money),
    1: { goods_id: 1, goods_name: '礼包', currency: 1, goods_price: 100 },
    2: { goods_id: 2, currency: 99997 },
    3: { goods_id: 3, goods_name: '喇叭', currency: 2, goods_price: 50 },
    4: { goods_id: 4, goods_type: 1, goods_reward: 77 },
  };

  D.Client_Config = { 7: { globalArry: [21, 22] } };
  D.itemList = {};
  D.rewardConfig = {};
  D.errorCode = { 9: { type: 1, errorInfo: '卖完了' } };
  // With every switch on, the player is asked wherever a switch decides about it.
  onOffManager.getOnff = () => true;
  shop = createShopServices();
  // Replaces the payment page. The order is only recorded, so it stays unpaid until a test reports
  // the payment.
  shop.shopPayHelper.callPay = (order) => orders.push(order);
  Object.assign(hub, shop, {
    Gh5Sdk: { isInIframe: () => false },
    userManager: new UserManager(),
    userBagManager: new UserBagManager(),
    activityService,
    activityManager: { getActiveTriggerList: async () => ({ ret: 1, act_list: [{ act_id: 5, act_type: 71 }] }) },
    liveHelper: { isLiveing: false },
    UiWaiting: { showWaiting: () => () => {} },
  });

  // Accepts any method call on a dialog and records only the message. Nobody presses a button, so
  // a question that is asked through it stays unanswered.
  const dialog = new Proxy({} as any, {
    get: (_, name) => (text: unknown) => name === 'setMessage' && questions.push(text as string),
  });

  Object.assign(hub.uiManager, { getUIVisible: () => false, getUiFrm: (_: string, use: any) => use(dialog) });
  // The cases for `getBestGood` build on this balance: a price of 80 leaves 30 diamonds missing.
  hub.userManager.getLocalUserData(globalData.myUid).holy_bean = 50;
  stop = combineStops(shop.shopPayHelper.wake(), shop.shopManager.wake());

  return () => Object.assign(env, originalEnv);
});

/**
 * Makes one shop fail and passes requests for the others on to the earlier reply, so the other
 * list still arrives.
 */
const closeShop = (id: number) => {
  const originalReply = hall.replies.getShopGoods as (message: { shop_id: number }) => object;
  hall.replies.getShopGoods = (message) => (message.shop_id === id ? { ret: 0 } : originalReply(message));
};

// The player has 50 diamonds. For a price of 80, top-ups 12 and 21 both bring 60, and the quick
// one, 21, wins the tie. For 300, the missing 250 need top-up 13, which brings 300. On iOS, a
// price of 200 leaves 150 missing, which 22 would cover if quick top-ups were offered there, so 13
// is chosen. If shop 5 fails, 22 is the largest one left, although its 200 diamonds are too few.
test.each<[string, number, () => void, number | 'nothing sold', object]>([
  ['offers the smallest top-up that covers the missing diamonds', 80, () => {}, 21, { act_id: 0, act_type: 0 }],
  ['offers a top-up that covers the missing diamonds exactly', 60, () => {}, 11, {}],
  [
    'adds the bonus of an activity to the top-up',
    80,
    () => Object.assign(entries, { 21: { can_buy: 0 } }),
    12,
    { act_id: 5, act_type: 71, give_id: 901, give_num: 2 },
  ],
  ['adds no bonus that the player has already claimed', 300, () => {}, 13, { act_id: 0, give_num: 0 }],
  ['offers the largest top-up if none covers the missing diamonds', 9999, () => {}, 13, {}],
  [
    'offers no top-up that was bought as often as allowed',
    9999,
    () => Object.assign(entries, { 13: { total_buy_count: 1, current_buy_count: 1 } }),
    22,
    {},
  ],
  ['offers no quick top-ups on iOS', 200, () => Object.assign(env, { os: 'ios' }), 13, {}],
  [
    'offers no quick top-ups that aren’t configured',
    80,
    () => Object.assign(D.Client_Config, { 7: { globalArry: [] } }),
    12,
    {},
  ],
  ['offers a quick top-up if the main shop returns no list', 300, () => closeShop(5), 22, {}],
  ['finds no top-up if the shop sells none', 80, () => Object.assign(D, { shopGoods: {} }), 'nothing sold', {}],
])('%s', async (_, cost, prepare, goods, bonus) => {
  // Runs after the setup and before the lists are requested, so that its changes reach them.
  prepare();
  const best = await getBestGood(cost);
  if (best === 'nothing sold') return expect(best).toBe(goods);
  expect(best).toMatchObject({ shopItem: { goods_id: goods }, act_data: bonus });
});

test('if no top-up is available, a message says why, and the player is asked nothing', async () => {
  // Taking the toasts out of the list lets each call return only its own.
  const toastsAfterBuying = async () => {
    void hub.shopManager.buy(1);
    await flushPromises();
    return hall.toasts.splice(0);
  };

  // The lists still arrive, but nothing in them can be bought. Further down, the lists themselves
  // are missing, which leads to a different message.
  for (const id of Object.keys(TOP_UPS)) entries[Number(id)] = { can_buy: 0 };
  expect(await toastsAfterBuying()).toEqual(['钻石不足，无法购买']);

  hub.shopService = { ...hub.shopService, getShopList: async () => null };
  expect(await toastsAfterBuying()).toEqual(['您的数据迷路了，赶快重新试试吧~']);
  expect([questions, orders]).toEqual([[], []]);
});

test('switching accounts clears the lists of goods, which contain the previous player’s purchase limits', async () => {
  await hub.shopManager.getShopList(14);
  expect(hub.shopManager.allShopData[14]).toHaveProperty('21');
  eventMananger.sendEvent(EventName.on_account_change, 1, 2);
  expect(hub.shopManager.allShopData).toEqual({});
});

test('goods can’t be bought by sharing if the platform doesn’t support it, or for more coins than the player has', async () => {
  const own = hub.userManager.getLocalUserData(globalData.myUid);
  // One coin less than the price of goods 3. The only request is the attempt to refresh this
  // balance; the attempt to share sends nothing.
  own.gold_bean = 49;
  void hub.shopManager.buy(2);
  void hub.shopManager.buy(3);
  await flushPromises();
  expect(hall.sent.map(({ request }) => request)).toEqual(['getOwnUser']);
  expect(hall.toasts).toEqual(['金币不足，请充值']);

  // A balance equal to the price is enough, so the player gets as far as the question.
  own.gold_bean = 50;
  void hub.shopManager.buy(3);
  await flushPromises();
  expect(questions).toHaveLength(1);
});

describe('buying', () => {
  // Reports an order as paid. The parameters of the order travel as JSON text in `other_data`,
  // where the shop finds the activity and the goods to buy with the top-up.
  const reportPayment = (order: any) =>
    hall.push(Hall.purchaseDelivered, { goods_id: order.goods_id, other_data: JSON.stringify(order.param) });
  const purchaseRequests = () =>
    hall.sent.filter(({ request }) => request === 'buyGoods' || request === 'buySeveralGoods');
  const recordSales = () => {
    const sales: Sale[] = [];
    // The event manager is shared by all tests, so the listener is removed when the test ends.
    onTestFinished(eventMananger.AddListener(EventName.on_bought, (sale) => sales.push(sale)));
    return sales;
  };

  // Returning the purchase from an async function means that awaiting this call waits for the
  // whole purchase, not only for the flush. A test that still has to report a payment must
  // therefore keep the promise and await it later, or it would wait forever.
  const startBuying = async (goods: number, options?: BuyOptions) => {
    const result = shop.shopManager.buy(goods, options);
    await flushPromises();
    return result;
  };

  // Runs after the outer setup and overrides parts of it: no confirmation that depends on a
  // switch, and exactly enough diamonds for goods 1.
  beforeEach(() => {
    onOffManager.getOnff = () => false;
    hub.userManager.getLocalUserData(globalData.myUid).holy_bean = 100;
  });

  test('goods can’t be bought again while their purchase is in progress', async () => {
    // Both calls start before either can finish, so the second one finds the first in progress.
    // Once that has ended, the same goods can be bought again, which makes two requests in all.
    const [first, second] = [shop.shopManager.buy(1), shop.shopManager.buy(1)];
    expect(await Promise.all([first, second])).toMatchObject([{ is: 'bought' }, { is: 'refused' }]);
    expect(await shop.shopManager.buy(1)).toMatchObject({ is: 'bought' });
    expect(purchaseRequests()).toHaveLength(2);
  });

  test('charges the price that the server has named for the sale', async () => {
    D.shopGoods[21]!.currency = ShopCurrency.money;
    // 50 diamonds cover the named price of 40 but not the 100 in the table, so the purchase
    // succeeds only if the named price counts.
    hub.userManager.getLocalUserData(globalData.myUid).holy_bean = 50;
    expect(await startBuying(1, { price: 40 })).toMatchObject({ is: 'bought' });

    // Stays open, as its payment is never reported. The order has to carry 300 instead of the 600
    // in the table.
    void startBuying(21, { price: 300 });
    await flushPromises();
    expect(orders).toMatchObject([{ goods_id: 21, other_data: { real_price: 300 } }]);
  });

  test('an activity is notified when its goods are paid for, even through customer service', async () => {
    D.shopGoods[21]!.currency = ShopCurrency.money;
    Object.assign(hub, { loginService: { getOpenId: () => 'o' } });

    const sales = recordSales();
    void startBuying(21, { activity: { act_id: 3 } });
    await flushPromises();
    // Here the payment comes back with the data that `clientData` makes from the order, not with
    // the plain parameters that `reportPayment` sends. The activity must be found in it all the
    // same.
    hall.push(Hall.purchaseDelivered, { goods_id: 21, other_data: clientData(orders[0] as PaymentOrder) });
    expect(sales).toMatchObject([{ goods: [21], act_id: 3 }]);
  });

  test('goods that may still be paid for are ordered again only if the player confirms', async () => {
    const time = setClock(new VirtualClock());
    D.shopGoods[21]!.currency = ShopCurrency.money;

    const buy = (goods: number) => {
      void shop.shopManager.buy(goods);
      return time.pass(4000);
    };

    // The second attempt comes while the first is still in progress, so it neither orders nor
    // asks.
    void shop.shopManager.buy(21);
    await buy(21);
    expect([orders.length, questions]).toEqual([1, []]);

    // The payment page reports that it has ended, which frees the goods for a new order without a
    // question.
    (orders[0] as any).ended();
    await buy(21);
    expect([orders.length, questions]).toEqual([2, []]);

    // The second order hasn't ended, so the player is asked. The dialog gives no answer, and the
    // number of orders stays at 2.
    await buy(21);
    expect([orders.length, questions]).toEqual([2, ['上一笔订单仍在处理，是否重新支付？']]);
    // By now, the earlier order no longer counts, even if the payment page never reported that the player gave up.
    await time.pass(30 * 60_000);
    await buy(21);
    expect([orders.length, questions.length]).toEqual([3, 1]);
  });

  test('a player who may still pay for a top-up is asked before ordering another one for the same goods', async () => {
    const time = setClock(new VirtualClock());
    // Goods 1 cost 100, so the player needs a top-up, and it is this order for diamonds that
    // remains open.
    hub.userManager.getLocalUserData(globalData.myUid).holy_bean = 50;

    const buy = () => {
      void shop.shopManager.buy(1);
      return time.pass(4000);
    };

    await buy();
    await buy();
    expect([orders.length, questions]).toEqual([1, ['上一笔订单仍在处理，是否重新支付？']]);
  });

  test('a player who may still pay for one pack of an activity is asked before ordering another pack', async () => {
    const time = setClock(new VirtualClock());
    // The two packs are different goods. The question about the second one shows that open
    // payments are also matched by activity.
    for (const id of [21, 22]) D.shopGoods[id]!.currency = ShopCurrency.money;

    const sales = recordSales();
    const buy = (goods: number) => {
      void shop.shopManager.buy(goods, { activity: { act_id: 8 } });
      return time.pass(4000);
    };

    await buy(21);
    await buy(22);
    expect([orders.length, questions.length]).toEqual([1, 1]);

    // The reported payment settles the first order, so the next attempt orders at once and the
    // number of questions stays at 1.
    reportPayment(orders[0]);
    await buy(21);
    expect([orders.length, questions.length]).toEqual([2, 1]);
    expect(sales).toMatchObject([{ goods: [21], act_id: 8 }]);
  });

  // With 100 diamonds, `buy` announces the sale itself. With 50, the delivery message announces it
  // and names the goods from `new_target_id` as well; `buy` must not announce them a second time.
  // Without automatic buying, that field is 0 and the activity is reported as 0, since it has sold
  // nothing yet.
  test.each<[string, BuyOptions, number, object[]]>([
    ['a purchase with diamonds is reported once', {}, 100, [{ goods: [1], act_id: 8 }]],
    [
      'a top-up is reported together with the goods that the server bought with it',
      {},
      50,
      [{ goods: [21, 1], act_id: 8 }],
    ],
    [
      'if the goods aren’t bought automatically after a top-up, only the top-up is reported',
      { autobuy: false },
      50,
      [{ goods: [21], act_id: 0 }],
    ],
  ])('%s', async (_, options, diamonds, expected) => {
    hub.userManager.getLocalUserData(globalData.myUid).holy_bean = diamonds;

    const sales = recordSales();
    // The result is awaited only after the payment has been reported, because a purchase with a
    // top-up can't finish before that.
    const result = startBuying(1, { activity: { act_id: 8 }, ...options });

    await flushPromises();
    if (orders[0]) reportPayment(orders[0]);
    await result;
    expect(sales).toMatchObject(expected);
  });

  test('fetches the balance first, so that players don’t pay for diamonds they already have', async () => {
    hub.userManager.getLocalUserData(globalData.myUid).holy_bean = 0;
    // The local balance of 0 is out of date. The refreshed one covers the price of 100, so no
    // top-up is ordered.
    hall.replies.getOwnUser = { ret: 1, holy_bean: 3280 };
    expect(await shop.shopManager.buy(1)).toMatchObject({ is: 'bought' });
    expect(orders).toEqual([]);
  });

  const price = (text: string) => `是否消耗${highlightPrice(text)}`;

  // One piece costs 5 tokens, so three cost 15, and 14 are one too few. The question appears
  // although all switches are off, because this currency has no switch that could suppress it.
  test.each<[string, { tokens: number; confirms?: boolean; options?: BuyOptions }, string[], string[]]>([
    ['aren’t bought if the player declines', { tokens: 5, confirms: false }, [price('5灯会令')], []],
    ['are bought if the player agrees to the price', { tokens: 5 }, [price('5灯会令')], ['buyGoods']],
    ['have the price of all pieces', { tokens: 15, options: { count: 3 } }, [price('15灯会令')], ['buySeveralGoods']],
    ['are bought at once if the player has just agreed', { tokens: 5, options: { isAgreed: true } }, [], ['buyGoods']],
    ['can’t be bought with too few of that item', { tokens: 14, options: { count: 3 } }, [], []],
  ])('goods that cost an item %s', async (_, { tokens, confirms = true, options }, asked, requests) => {
    const TOKEN = 37;
    D.itemList = { [TOKEN]: { itemId: TOKEN, itemName: '灯会令', itemType: 1 } };
    D.shopGoods[5] = { ...D.shopGoods[3]!, goods_id: 5, currency: TOKEN, goods_price: 5 };
    // The mock of `ask` sits on the shared prototype and would answer the questions of later tests
    // if it weren't restored.
    onTestFinished(() => void vi.restoreAllMocks());
    hall.replies.getBag = { ret: 0 };
    vi.spyOn(hub.userBagManager, 'getValidItemCountById').mockReturnValue(tokens);
    // Answers at once, unlike the dialog of the outer setup, so the purchase can run to its end.
    vi.spyOn(RevocableQuestion.prototype, 'ask').mockImplementation(async (message) => {
      questions.push(message);
      return confirms;
    });

    await shop.shopManager.buy(5, options);
    // Only the part up to the price is compared; the rest of the question names the goods.
    expect(questions.map((question) => question.split('兑换')[0])).toEqual(asked);
    expect(purchaseRequests().map(({ request }) => request)).toEqual(requests);
  });

  test('once the received items are shown, a missing response neither blocks the screen nor shows an error', async () => {
    const clock = setClock(new VirtualClock());
    // Counts the overlays that are open now: showing one adds 1, and the function returned for
    // closing it subtracts 1.
    let overlays = 0;
    Object.assign(hub.uiManager, { getUIVisible: () => false });

    const showWaiting = () => {
      overlays++;
      return () => overlays--;
    };

    hub.UiWaiting = { showWaiting } as never;
    // Without a reply for `buyGoods`, the request stays open until the connection is lost.
    Object.assign(hall.replies, { buyGoods: undefined, getBag: { ret: 0 } });

    const result = startBuying(1);
    await clock.pass(1000);

    const overlaysBefore = overlays;
    // The message about the received items arrives before any response. The overlay has to go from
    // 1 to 0 although the request is still waiting.
    hall.push(Hall.rewardReceived, { window_type: 0, data: [] });
    await clock.pass(100);
    expect([overlaysBefore, overlays]).toEqual([1, 0]);

    // The lost connection ends the request without a reply. The result is still unknown to the
    // caller, but the player has seen the items and gets no error.
    eventMananger.sendEvent(EventName.on_net_disconnect, 1);
    expect(await result).toEqual({ is: 'unknown' });
    expect(hall.toasts).toEqual([]);
  });

  test('if the server doesn’t respond to a purchase, the player is told that the result is unknown, and balance and bag are fetched again', async () => {
    hall.replies.buyGoods = undefined;

    const result = startBuying(1);
    await flushPromises();
    // No items were shown this time, so the player is warned, and the balance and the bag are
    // requested to show what really happened.
    eventMananger.sendEvent(EventName.on_net_disconnect, 1);
    expect(await result).toEqual({ is: 'unknown' });
    expect(hall.toasts).toEqual(['网络异常，结果未知，请以最新的余额和背包为准']);
    expect(hall.sent.map(({ request }) => request)).toEqual(['buyGoods', 'getOwnUser', 'getBag']);
  });

  test.each<[string, object, string[], boolean]>([
    [
      'a player who has invited friends gets the goods on returning to the game',
      { native: true, os: 'android' },
      ['1'],
      true,
    ],
    [
      'a player without the app for invitations can’t invite friends and doesn’t get the goods',
      { native: true, os: 'android' },
      ['2'],
      false,
    ],
    [
      'a player on a platform without sharing can’t invite friends and doesn’t get the goods',
      { miniGame: true },
      [],
      false,
    ],
  ])('%s', async (_, platform, loginList, isEarned) => {
    Object.assign(env, platform);

    const data = { url: 'https://a.cn', title: '', type2: 1, icon: '', content: '' };
    // Stands in for the platform's sharing functions and for the web request that supplies the
    // content to share. `loginList` decides whether the app for invitations is available.
    Object.assign(hub, {
      miniGame: { onShareAppMessage: () => {}, onShareTimeline: () => {} },
      GSdkHelper: { getLoginList: () => ({ code: '0', loginList }), sdkShare: async () => {} },
      httpHelper: { getForm: () => ({}), request: async () => ({ status: 0, data }) },
      shareHelper: new ShareHelper(),
    });

    hall.replies.reportShare = { ret: 1 };
    Object.assign(D, { SharePoint: { 3: { image_id: [], title_id: [] } }, image: {}, title: {} });

    const stop = hub.shareHelper.wake();
    const result = shop.shopManager.buy(2, { share: { point: 3, type: 7 } });

    // The invitation must be under way before the player returns to the game, and the helper must
    // keep listening until then, so it is stopped only after the event.
    await flushPromises();
    app.shown.emit();
    stop();
    expect((await result).is).toBe(isEarned ? 'bought' : 'refused');
    // The unary plus turns the flag into the expected number of requests, 1 or 0.
    expect(purchaseRequests()).toHaveLength(+isEarned);
  });

  test('if the player buys a single piece of the goods, the server itself buys it as soon as the top-up is paid', async () => {
    hub.userManager.getLocalUserData(globalData.myUid).holy_bean = 50;

    const result = startBuying(1, { activity: { act_id: 3 }, payparam: { from: 'vip' } });
    await flushPromises();

    // `new_target_id` names the goods that the server buys with the top-up. The client therefore
    // sends no purchase request of its own, which could buy them twice.
    const param = { from: 'vip', act_id: 3, act_type: 0, window_flag: 1, zen_ving_id: 0, new_target_id: 1 };
    expect(orders).toMatchObject([{ goods_id: 21, other_data: { real_price: 600 }, param }]);
    reportPayment(orders[0]);
    expect(await result).toEqual({ is: 'bought' });
    expect(purchaseRequests()).toEqual([]);
  });

  // Two pieces cost 200 and the player has 100, so a top-up is needed. At a sale price of 80 they
  // cost 160, which still leaves 60 missing. The last column counts the requests sent after the
  // payment, not the purchases that succeed: the fake server refuses `buySeveralGoods`.
  test.each<[string, (order: object) => void, BuyOptions, number]>([
    [
      'if the player buys several pieces of the goods, the client buys them as soon as the top-up is paid',
      reportPayment,
      {},
      1,
    ],
    [
      'after a top-up, several pieces of the goods are bought at the price of this sale',
      reportPayment,
      { price: 80 },
      1,
    ],
    [
      'after a top-up, several pieces of the goods aren’t bought if the player no longer wants them',
      reportPayment,
      { isWanted: () => false },
      0,
    ],
    [
      'after a top-up, several pieces of the goods aren’t bought if their price has changed since the player agreed to it',
      (order) => {
        // The price rises from 100 to 110 between order and payment, so what the player agreed to
        // no longer holds.
        D.shopGoods[1]!.goods_price = 110;
        reportPayment(order);
      },
      {},
      0,
    ],
    [
      'after a top-up, no goods are bought if the diamonds still don’t cover the price of all pieces',
      reportPayment,
      { count: 9999 },
      0,
    ],
    [
      'no goods are bought if the reported payment is for a different order of the same top-up',
      (order) => reportPayment({ ...order, param: {} }),
      {},
      0,
    ],
  ])('%s', async (_, afterOrder, options, times) => {
    void shop.shopManager.buy(1, { count: 2, ...options });
    await flushPromises();
    // A target of 0 tells the server not to buy anything with the top-up, which leaves several
    // pieces to the client.
    expect(orders).toMatchObject([{ param: { new_target_id: 0 } }]);
    afterOrder(orders[0]!);
    await flushPromises();
    expect(purchaseRequests()).toHaveLength(times);
  });
});

// The meaning is reversed on the way to the server: a caller's 1 is sent as 0, and a missing flag
// as 1. Fields that the caller omits are sent as 0.
test.each<[string, object, object]>([
  [
    'unless `window_flag` is set, the purchase request asks the server to show the received items',
    { goods_id: 1 },
    { window_flag: 1, act_id: 0, act_type: 0, buy_type: 0 },
  ],
  [
    'if `window_flag` is set, the purchase request asks the server not to show the received items',
    { goods_id: 1, window_flag: 1, act_id: 4 },
    { window_flag: 0, act_id: 4 },
  ],
])('%s', async (_, purchase, sent) => {
  await hub.shopService.buyItem(purchase as { goods_id: number });
  expect(hall.sent).toMatchObject([{ request: 'buyGoods', goods_id: 1, ...sent }]);
});

test('returns the items that goods contain, and shows an error if the server refuses a purchase', async () => {
  // The row has a null `goods_type`, which counts as a plain item. For goods 4, whose content is
  // unknown, the list is empty rather than null.
  expect(await hub.shopService.getRewardByGoodsId(11)).toEqual([{ prop_id: 1, prop_num: 60 }]);
  expect(await hub.shopService.getRewardByGoodsId(4)).toEqual([]);

  // A count of 0 returns null before anything is sent, so the server never sees it.
  expect(await hub.shopService.buyItems(1, 0)).toBeNull();
  expect(hall.sent).toEqual([]);

  expect(await hub.shopService.buyItems(1, 2)).toMatchObject({ ret: 0 });
  expect(hall.toasts).toEqual(['卖完了']);
});
