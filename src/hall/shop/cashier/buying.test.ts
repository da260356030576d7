/*
 * Tests purchases from the client's shop services to a HallServer running in the same process,
 * with the cashier window, the toasts and the waiting display replaced by fakes. A purchase starts
 * at hub.shopManager or hub.shopService, the server books it, and its messages update the client's
 * copies of the user and the bag. The fakes write into `orders` and `toasts`, where the tests pick
 * up order IDs and visible messages. One player serves all tests, so balances carry over and the
 * tests depend on their order.
 */
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { HallServer } from '../../../../localhall/HallServer.ts';
import { addItems } from '../../../../localhall/handlers/bagItems.ts';
import { completeOrder } from '../../../../localhall/handlers/orders.ts';
import { seconds } from '../../../../localhall/Players.ts';
import { TestClient } from '../../../../testing/testClient.ts';
import { waitFor } from '../../../../testing/waitFor.ts';
import { onOffManager } from '../../../core/config/OnOffManager.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { Hall, type HallContent } from '../../../core/wire/hallMessages.ts';
import { onPush } from '../../../core/wire/pushes.ts';
import type { Stop } from '../../../engine/clock.ts';
import { env } from '../../../engine/env.ts';
import { hub } from '../../../hub.ts';
import { createActivityServices } from '../../../services/activity/activities.ts';
import { createPlayerServices } from '../../../services/player/player.ts';
import { highlightGoods, highlightPrice } from '../../../services/shop/purchaseWords.ts';
import { createShopServices } from '../../../services/shop/shop.ts';
import type { WindowName } from '../../../ui/forms/Forms.ts';
import { markOrderPaid } from './UiTestCashier.ts';

const [COINS_FOR_DIAMONDS, MEGAPHONE, CARD, TOP_UP, SMALL_TOP_UP] = [203, 302, 301, 104, 101];
const hall = new HallServer();
let client: TestClient;
let stops: Stop[];
/** IDs of the orders that the cashier was opened with. */
const orders: string[] = [];
const toasts: string[] = [];

beforeAll(async () => {
  env.browser = true;
  await hall.start();

  const player = createPlayerServices();
  const shop = createShopServices();
  const overlay: any = {
    // `toasts` works as a stack: hiding a toast removes the latest entry, so what remains are
    // messages that were shown and not hidden again.
    showToast: (text: string) => toasts.push(text),
    hideToast: () => toasts.pop(),
    showWaiting: () => () => {},
    hideWaiting: () => {},
  };
  const instances = { ...player, ...shop, ...createActivityServices(), UiToast: overlay, UiWaiting: overlay };

  client = await TestClient.start(hall, instances);
  onOffManager.on_load_bundle_ok();

  const { getUiFrm } = hub.uiManager;
  const cashier: any = { show: (_goods: number, data: string) => orders.push(JSON.parse(data).order_id) };

  // The cashier's callback gets the fake at once, so opening that window only records the order
  // ID. Other windows still go to the original function.
  hub.uiManager.getUiFrm = (name: WindowName, use?: (form: any) => void) =>
    name === 'UiTestCashier' ? use?.(cashier) : getUiFrm(name, use);

  const { userManager, userBagManager } = player;
  stops = [userManager, userBagManager, shop.shopPayHelper, shop.shopManager].map((manager) => manager.wake());
  // Loads the client's copies of the user and the bag, which `localUser` and `count` read.
  await hub.userManager.getMyHallUserInfo();
  await hub.userBagManager.getUserBag();
});
afterAll(async () => {
  env.browser = false;
  for (const stop of stops) stop();
  client.stop();
  await hall.stop();
});

beforeEach(() => {
  orders.length = toasts.length = 0;
});

/**
 * Reads the server's own record, which is current without any message. `localUser` and `count`
 * show only what the client has learned so far, so the tests often have to wait for them.
 */
const serverUser = () => hall.players.find(client.uid)!.user;
const localUser = () => hub.userManager.getLocalUserData(client.uid);
const count = (item: number) => hub.userBagManager.getValidItemCountById(item);

/** Waits for a question that contains `text` and confirms it. */
async function confirmQuestion(text: string): Promise<void> {
  // The text is checked before confirming, so that a different question isn't accepted by mistake.
  await waitFor(() => expect(client.question?.message).toContain(text));
  client.question!.ok();
}

/**
 * Takes the order out of the list, so that the next call waits for a new one. Exactly one order
 * may be pending: with two, the wait fails instead of returning the wrong ID.
 */
async function nextOrder(): Promise<string> {
  await waitFor(() => expect(orders).toHaveLength(1));
  return orders.pop()!;
}

test('spending coins or diamonds asks for confirmation first', async () => {
  const bought = vi.fn();
  // The purchase isn't awaited, because it stays pending until the question below is confirmed.
  // The spy counts only purchases that end as 'bought'.
  void hub.shopManager.buy(MEGAPHONE).then(({ is }) => is === 'bought' && bought());
  await confirmQuestion(`${highlightPrice('5000金币')}兑换${highlightGoods('喇叭')}`);
  await waitFor(() => expect(bought).toHaveBeenCalledOnce());
  void hub.shopManager.buy(CARD).then(({ is }) => is === 'bought' && bought());
  await confirmQuestion(`${highlightPrice('10钻石')}购买`);
  await waitFor(() => expect(bought).toHaveBeenCalledTimes(2));
  // Coins fell by 5000 to 95000 and diamonds by 10 to 990. The next test calculates with these
  // remainders.
  await waitFor(() =>
    expect([localUser().gold_bean, localUser().holy_bean, count(902), count(901)]).toEqual([95000, 990, 1, 4]),
  );
});

test('a player short of diamonds tops up and receives the goods once, even if the payment is reported twice', async () => {
  const bought = vi.fn();
  // The goods cost 3000 diamonds and the player has 990, so the client offers a top-up of 3280,
  // which covers the missing 2010.
  void hub.shopManager.buy(COINS_FOR_DIAMONDS).then(({ is }) => is === 'bought' && bought());
  await confirmQuestion(
    `充值【${highlightPrice('328元')}】可得【${highlightGoods('3280钻石')}】，充值后将自动购买当前商品`,
  );

  const id = await nextOrder();
  const paid: HallContent<'purchaseDelivered'>[] = [];
  // Listens before the payment is reported, so that the first push is captured and can be repeated
  // below.
  const stop = onPush(Hall.purchaseDelivered, (message) => paid.push(message));

  expect(await markOrderPaid(id)).toMatchObject({ status: 0 });
  await waitFor(() => expect(bought).toHaveBeenCalledOnce());
  // A repeated report is answered with success as well, but must not credit anything again.
  expect(await markOrderPaid(id)).toMatchObject({ status: 0 });
  // Repeats the delivery on the client's side too. It is the second of the two messages awaited
  // next; the first came from the payment itself.
  hall.push(client.uid, Hall.purchaseDelivered, paid[0]!);
  await waitFor(() => expect(paid).toHaveLength(2));
  stop();
  // This gives 1270 diamonds and 3983000 coins. Crediting the top-up twice or buying the goods
  // twice would change these sums.
  expect(serverUser()).toMatchObject({ holy_bean: 990 + 3280 - 3000, gold_bean: 95000 + 3888000, vip_level: 4 });
  expect(localUser()).toMatchObject({ holy_bean: 1270, gold_bean: 3983000 });
  expect(await markOrderPaid('another')).toMatchObject({ status: 1011 });
});

test('a player who abandons a purchase during its top-up only receives diamonds from a later top-up, not the goods', async () => {
  const bought = vi.fn();
  void hub.shopManager.buy(COINS_FOR_DIAMONDS).then(({ is }) => is === 'bought' && bought());
  await confirmQuestion('充值');
  await nextOrder();
  // The first order stays unpaid. `nextOrder` has already removed its ID, so the next call returns
  // the order of this second purchase.
  void hub.shopManager.buy(TOP_UP);
  await markOrderPaid(await nextOrder());
  await waitFor(() => expect(localUser().holy_bean).toBe(1270 + 3280));
  // After these requests the payment notification and everything it triggered have arrived.
  for (let i = 0; i < 2; i++) await hub.request(Hall.getOwnUser);
  // Had the first purchase continued after the top-up, it would have cost 3000 diamonds and left
  // 1550 instead of 4550.
  expect(bought).not.toHaveBeenCalled();
  expect(serverUser().holy_bean).toBe(1270 + 3280);
});

/** Drops the player's connection, and runs `action` just before the player enters the hall again. */
function whileDisconnected(action: () => void): void {
  const { enter } = hall;
  // This replacement serves a single login: it puts the original back before calling it, so later
  // logins don't run `action` again. It has to be in place before the connection is dropped below.
  hall.enter = (uid, connection) => {
    action();
    hall.enter = enter;
    hall.enter(uid, connection);
  };
  hall.dropConnection(client.uid);
}

/** Runs `action` just before the connection drops, when its messages no longer reach the player. */
function beforeDisconnect(action: () => void): void {
  // Muting comes first, so that messages sent by `action` are lost although the connection still
  // exists.
  hall.muteConnection(client.uid);
  action();
  hall.dropConnection(client.uid);
}

test.each([
  ['a payment made while the player is disconnected', whileDisconnected],
  ['a payment made just before the connection drops', beforeDisconnect],
])(
  'after the next login, the client is notified once of %s, which also appears in the records',
  async (_, disconnect) => {
    const pushes: number[] = [];
    // Records the ID of every hall message announced by this event. `received` keeps just the two
    // kinds that report a delivery, because unrelated messages may arrive in between.
    const stop = eventMananger.AddListener(EventName.on_deal_hallmsg, (id: number) => pushes.push(id));
    const received = () => pushes.filter((id) => id === Hall.rewardReceived.id || id === Hall.purchaseDelivered.id);
    void hub.shopManager.buy(SMALL_TOP_UP);

    const id = await nextOrder();
    // Has to be set up before the connection drops, or the login could be missed.
    const reconnected = client.nextEvent(EventName.on_sys_login);

    // Completes the order directly on the server, because the payment must happen at the exact
    // moment that `disconnect` chooses.
    disconnect(() => completeOrder(hall, hall.players.find(client.uid)!, id));
    await reconnected;
    // Two round trips give a duplicate notification time to arrive before the exact list is
    // compared.
    for (let i = 0; i < 2; i++) await hub.request(Hall.requestRedDots);
    await waitFor(() => expect(received()).toEqual([Hall.rewardReceived.id, Hall.purchaseDelivered.id]));
    stop();

    const paid = await hub.request(Hall.getPrivacyRecords, {
      type: 3,
      begin_time: 0,
      end_time: seconds() + 60,
      count: 1,
    });

    expect(paid?.values).toEqual([[expect.any(Number), SMALL_TOP_UP, 6]]);
    addItems(hall, hall.players.find(client.uid)!, [{ prop_id: 1, prop_num: -60 }]);
  },
);

test.each([
  ['if the server announces purchased goods', {}],
  ['if the client announces purchased goods itself', { window_flag: 0 }],
])(
  '%s, a purchase whose response is lost is made only once, and its goods are shown after the next login',
  async (_, extraFields) => {
    const cards = count(901);
    toasts.length = 0;

    const shown = vi.fn();
    const stop = onPush(Hall.rewardReceived, ({ data }) => shown(data));
    const { buyGoods: buy } = hall.handlers;
    // Runs the real handler between muting and dropping the connection: the server completes the
    // purchase, but neither its response nor its messages reach the client.
    const handler = vi.fn(async (call) => {
      hall.muteConnection(client.uid);
      const response = await buy!(call);
      hall.dropConnection(client.uid);
      return response;
    });
    hall.handlers.buyGoods = handler;

    const reconnected = client.nextEvent(EventName.on_sys_login);
    // The result is null although the server has already made the purchase, so null must not be
    // read as a refusal.
    expect(await hub.shopService.buyItem({ goods_id: CARD, ...extraFields })).toBeNull();
    await reconnected;
    for (let i = 0; i < 2; i++) await hub.request(Hall.requestRedDots);
    expect(shown.mock.calls).toEqual([[[{ prop_id: 901, prop_num: 1 }]]]);
    // One additional card and one handler call show that the client didn't send the purchase again
    // after the login.
    expect([count(901) - cards, handler.mock.calls.length]).toEqual([1, 1]);
    expect(toasts).toEqual([]);
    stop();
    // The tests below buy goods through this handler too, so the original has to be back in place.
    hall.handlers.buyGoods = buy!;
  },
);

test('a skin can be bought for a week repeatedly, until it is owned permanently', async () => {
  const [FOR_A_WEEK, PERMANENT] = [403, 401];
  const buy = async (goods_id: number) => (await hub.shopService.buyItem({ goods_id }))?.ret;
  // Asks for two goods at once. The reply keeps their order and holds null for ID 0, as the last
  // check of this test shows.
  const entry = async () => (await hub.shopService.getShopList_v2([FOR_A_WEEK, 0]))?.goods_info;
  const dress = async () =>
    (await hub.request(Hall.getSkins, { all_flag: 0 }))?.data?.find(
      ({ dress_id }: { dress_id: number }) => dress_id === 2000002,
    );
  const week = 7 * 86_400;

  expect([await buy(FOR_A_WEEK), await buy(FOR_A_WEEK)]).toEqual([1, 1]);
  // Two weeks are 1209600 seconds. Reaching that, with 60 seconds of tolerance, shows that the
  // second week was added to the first instead of replacing it.
  expect((await dress())?.expire_time).toBeGreaterThan(seconds() + 2 * week - 60);
  expect(await buy(PERMANENT)).toBe(1);
  expect(await dress()).toMatchObject({ forever_flag: 1, expire_time: 0 });
  // With permanent ownership, the weekly offer is refused with `ret` 0 and listed with `can_buy`
  // 0.
  expect([await buy(FOR_A_WEEK), await entry()]).toMatchObject([0, [{ can_buy: 0 }, null]]);
});

test('a VIP gift can be bought once, and only from its VIP level on', async () => {
  // Earlier top-ups have raised the level, so it is read here instead of being written out.
  const level = serverUser().vip_level as number;
  const buy = async (goods_id: number) => (await hub.shopService.buyItem({ goods_id }))?.ret;
  // The purchases run one after another, from left to right. At level 4, for example, 8104
  // succeeds once, its repetition is refused, and so is 8105, which needs level 5.
  expect([await buy(8100 + level), await buy(8100 + level), await buy(8101 + level)]).toEqual([1, 0, 0]);
});
