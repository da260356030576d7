/*
 * Runs payments against a fake hall server and fakes of the SDKs, dialogs and web page, all on a
 * virtual clock. The setup rebuilds the fakes before each test. Tests steer them by reassigning
 * `order` and `outcome`, which the fakes read only when they are called, and then check `calls`
 * for what reached the platform and `hall.sent` for what reached the server. The platform in `env`
 * and the channel name must be set before a `Payment` is created, because they decide its channel.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { FakeHall } from '../../../testing/fakeHall.ts';
import { AppConfig } from '../../core/config/AppConfig.ts';
import { D } from '../../core/config/D.ts';
import { onOffManager } from '../../core/config/OnOffManager.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { setSession } from '../../demo/setSession.ts';
import { flushPromises, setClock, VirtualClock } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import { hub } from '../../hub.ts';
import { UserManager } from '../player/UserManager.ts';
import { allowPay } from './allowPay.ts';
import { currentChannelName } from './choosePayment.ts';
import { iosPay } from './customerService.ts';
import { OpenOrders } from './OpenOrders.ts';
import { Payment } from './Payment.ts';
import { ShopPayHelper } from './ShopPayHelper.ts';

/**
 * A copy, because the tests change `env` itself.
 */
const originalEnv = { ...env };
let hall: FakeHall;
/**
 * What the client has asked the platform and other services to do, for example to take a payment. Also contains the
 * windows that it has opened.
 */
let calls: [name: string, request?: unknown][];
/** The response of the payment SDK. */
let outcome: object;
/**
 * The hall's response to `placeOrder`. Its `data` is a JSON string that the channel passes to the
 * SDK or parses first.
 */
let order: object;

/**
 * Creates a fake function that records its name and arguments. `response` runs at each call, so it
 * sees an `outcome` that a test has set after the setup.
 */
const recordCall =
  (name: string, response?: () => unknown) =>
  (...args: any[]) => {
    // Only arguments that are functions themselves are dropped. The object with the callbacks of
    // `addOrder` stays in the record, which is why the expected call for the embedded page ends
    // with `{}`.
    calls.push([name, ...args.filter((arg) => typeof arg !== 'function')] as [string]);
    return response?.();
  };

beforeEach(() => {
  setClock(new VirtualClock());
  calls = [];
  outcome = { code: '0' };
  order = { ret: 1, err_id: 0, data: '{"order_id":"o1","orderid":"o1"}' };
  // `placeOrder` is a function so that a test can still replace `order` after the hall was
  // created.
  hall = new FakeHall({ placeOrder: () => order, submitReceipt: { ret: 1 } });
  // Starts without the browser platform, so that each test switches on just the platform it needs.
  Object.assign(env, originalEnv, { browser: false });
  AppConfig.channelName = 'varnok';
  // Only goods 5 exist. They cost 600, which is 6 yuan, and their `shop_id` leads to the type "A1"
  // in the request to Apple.
  D.shopGoods = { 5: { goods_id: 5, goods_name: '60钻石', goods_price: 600, shop_id: 5 } } as any;
  onOffManager.getOnff = () => true;

  // Any method that isn't defined here is recorded under its own name and resolves to `outcome`.
  // `CallSDK` needs its own version because it answers through a callback and is recorded under
  // the command, such as "3002".
  const shell: any = new Proxy(
    {
      CallSDK: (command: string, request: object, onReply: (reply: object) => void) => {
        calls.push([command, request]);
        // `outcome` comes last, so it supplies the code and could also replace the purchase data
        // with the order ID `s1`.
        onReply({ type: command, data: { orderId: 's1' }, ...outcome });
      },
    },
    { get: (target: any, name: string) => target[name] ?? recordCall(name, async () => outcome) },
  );
  const loginService: any = { getOpenId: () => 'open', getUnionId: () => 'union', getSessionKey: () => 'key' };

  Object.assign(hub, {
    GSdkHelper: shell,
    Gh5Sdk: {
      // Read at each call, so `framed` in a test's platform is enough to switch from the test
      // cashier to the embedded page.
      isInIframe: () => env.framed,
      addOrder: recordCall('addOrder'),
      receivedGoods: recordCall('receivedGoods'),
    },
    loginService,
    userManager: new UserManager(),
    accountManager: { canCharge: 1 },
    deskManager: { last_roomid: 0 },
    scenceManager: { getCurScence: () => 'hall' },
    shopManager: { iosPay },
    msgHelper: { ...hub.msgHelper, setKeepalive: recordCall('keepalive', async () => ({})), send_keepalive: () => {} },
    httpHelper: { getForm: () => ({}), request: recordCall('record', async () => ({})) },
    shareHelper: { getShareConfig: () => ({ title: 't', imageUrl: 'i' }) },
    miniGame: { openCustomerServiceConversation: ({ query }: any) => calls.push(['chat', query]) },
    GExceptionReport: { TRACKBACK: recordCall('failure') },
    UiWaiting: { showWaiting: () => () => {} },
  });

  // Stands for the dialog with the payment methods, in which the player chooses the second one.
  hub.uiManager.getUiFrm = ((name: string, onForm: (form: any) => void) =>
    onForm({
      show: (first: unknown, ...rest: unknown[]) => {
        calls.push([name, rest]);
        // 3 is `ChannelPayType.ALIPAY`. The test cashier gets the goods' ID as its first argument,
        // so nothing is called there.
        if (typeof first === 'function') first(3);
      },
    })) as any;

  // Vitest calls the returned function after each test.
  return () => Object.assign(env, originalEnv);
});

/**
 * Places a typical order on the current platform. It creates its own `Payment` because `payapi`
 * keeps the first channel, which would carry over from one case to the next.
 */
async function pay(): Promise<Payment> {
  const payment = new Payment(currentChannelName()!);
  payment.placeOrder({ goods_id: 5, act_id: 7, other_data: { real_price: 600 }, param: { mark: 'm' } });
  // `placeOrder` isn't awaited, so the responses of the hall and the SDK must be let through
  // before anything is checked.
  await flushPromises();
  return payment;
}

const android = { native: true, os: 'android' } as const;
const sdk = { order_id: 'o1', orderid: 'o1' };

// The columns are the name, the platform, the channel name, the expected `pay_type`, the fields
// that the channel adds to `param`, and the expected call. On iOS, the price 600 becomes "6",
// because the channel divides it by 100.
test.each<[string, Partial<typeof env>, string, number, object, unknown[]]>([
  [
    'an order in a browser is paid in the test cashier',
    { browser: true },
    '',
    0,
    { is_sandbox: 0, openid: 'open' },
    ['UiTestCashier', expect.anything()],
  ],
  [
    'an order in the mini-game can be paid in the test cashier, too',
    { browser: true, miniGame: true, os: 'android' },
    '',
    0,
    { is_sandbox: 0, openid: 'open' },
    ['UiTestCashier', expect.anything()],
  ],
  [
    'an order in a browser is paid by the web page in which the game is embedded, if there is one',
    { browser: true, framed: true },
    '',
    0,
    { openid: 'open' },
    ['addOrder', { mchOrderId: 'o1', totalPrice: 600 }, {}],
  ],
  [
    'an order on iOS is paid through the app store',
    { native: true, os: 'ios' },
    '',
    1,
    { payAppId: '1' },
    ['3002', { price: '6', type: 'A1', orderId: expect.anything() }],
  ],
  [
    'an order in the app that the game’s own maker distributes is paid with the method that the player chooses',
    android,
    'varnok',
    3,
    { apkid: 201 },
    ['callAliPayPay', { jsonstr: JSON.stringify(sdk) }],
  ],
  [
    'an order in a distributor’s package is paid through the distributor’s SDK',
    android,
    'oppo',
    0,
    { payAppId: '1' },
    ['callQDPay', sdk],
  ],
  [
    'the order that is passed to a distributor’s SDK includes the price if the SDK needs it',
    android,
    'douyu',
    0,
    { amount: 600 },
    ['callQDPay', { ...sdk, amount: 600 }],
  ],
  [
    'an order can also be paid through an SDK that takes long',
    android,
    'douyin',
    0,
    { payjson: { appid: '1' } },
    ['callQDPay', sdk],
  ],
])('%s', async (_, platform, channel, pay_type, extraFields, call) => {
  Object.assign(env, platform);
  AppConfig.channelName = channel;
  await pay();

  // Only the first request is checked, because on iOS the receipt follows the order.
  const [sent] = hall.sent;
  // The order has no `act_type` and no `target_id`; both must be sent as 0.
  expect(sent).toMatchObject({ request: 'placeOrder', goods_id: 5, act_id: 7, act_type: 0, pay_type, target_id: 0 });
  expect(JSON.parse(sent!.other_data as string)).toMatchObject({ mark: 'm', ...extraFields });
  // Searches by name because other calls may come first: the payment dialog, for example, is
  // recorded before `callAliPayPay`.
  expect(calls.find(([name]) => name === call[0])).toMatchObject(call);
});

test('an order that is paid through customer service keeps the mark by which the client recognizes it', async () => {
  Object.assign(env, { miniGame: true, os: 'ios' });
  // On iOS, the mini-game may sell only if `canCharge` is 1, so this first order must leave no
  // trace at all.
  hub.accountManager.canCharge = 0;
  await pay();
  expect(calls).toEqual([]);

  hub.accountManager.canCharge = 1;
  await pay();

  const [, query] = calls.find(([name]) => name === 'chat') as [string, any];
  // The chat gets numbers as strings, so 5 becomes "5".
  expect(query).toMatchObject({ goods_id: '5', act_id: '7', inviteUid: '500001', invitePosition: '30' });
  // The order's `param` holds only the mark; `clientData` fills in 1 for `window_flag` and 0 for
  // `new_target_id`.
  expect(JSON.parse(query.other_data)).toMatchObject({ window_flag: 1, new_target_id: 0, mark: 'm' });
  // This channel never calls `place`, so the hall gets no order.
  expect(hall.sent).toEqual([]);
});

// Without a refusal in the second column, the server accepts the order and the SDK fails with code
// "2", for which `ApplePayment` has its own message.
test.each<[string, object | undefined, string[]]>([
  ['an order that the server refuses shows the reason', { ret: 1, err_id: 9 }, ['不行']],
  ['an order shows no second message if the platform has already told the player', { ret: 0, err_id: 201001 }, []],
  ['an order that the player cancels shows a message', undefined, ['用户取消支付']],
])('%s', async (_, refusal, toasts) => {
  Object.assign(env, { native: true, os: 'ios' });
  D.errorCode = { 9: { type: 1, errorInfo: '不行' } };
  if (refusal) order = refusal;
  else outcome = { code: '2' };
  await pay();
  expect(hall.toasts).toEqual(toasts);
  // The failure report belongs to the store, so it's expected only if the payment got as far as
  // the SDK.
  expect(calls.some(([name]) => name === 'failure')).toBe(!refusal);
  // No receipt may be sent for a purchase that didn't succeed.
  expect(hall.sent.map(({ request }) => request)).toEqual(['placeOrder']);
});

test.each<[string, Partial<typeof env>, () => void]>([
  [
    'an order ends if the player closes the choice of payment methods',
    android,
    () => {
      // `PayCashDialog` gets `ended` as its last argument; calling it stands for closing the
      // dialog.
      hub.uiManager.getUiFrm = ((_: string, onForm: (form: any) => void) =>
        onForm({ show: (...params: any[]) => params.at(-1)() })) as any;
    },
  ],
  [
    'an order ends if the page around the game reports a failure',
    { browser: true, framed: true },
    () => {
      hub.Gh5Sdk.addOrder = (_order, reply) => reply.fail?.({});
    },
  ],
  [
    'an order ends if nothing may be sold on this platform',
    { miniGame: true, os: 'ios' },
    () => {
      hub.accountManager.canCharge = 0;
    },
  ],
])('%s', async (_, platform, prepare) => {
  Object.assign(env, platform);
  prepare();
  const ended = vi.fn();
  new Payment(currentChannelName()!).placeOrder({ goods_id: 5, other_data: { real_price: 600 }, ended });
  await flushPromises();
  expect(ended).toHaveBeenCalledOnce();
});

// The number is how often `ended` must be called. In the browser, the player may already have been
// charged although the response was lost, so the order must stay open.
test.each<[string, Partial<typeof env>, number]>([
  [
    'an order without a response from the server isn’t given up if the platform can charge the player without the client',
    { browser: true },
    0,
  ],
  ['an order without a response from the server is given up if only the client could start the payment', android, 1],
])('%s', async (_, platform, times) => {
  Object.assign(env, platform);
  order = { __retErr: true };
  const ended = vi.fn();
  new Payment(currentChannelName()!).placeOrder({ goods_id: 5, other_data: { real_price: 600 }, ended });
  await flushPromises();
  expect(ended).toHaveBeenCalledTimes(times);
});

test('the analytics can tell an order without a response from a placed one, even if the server sends no code for success', async () => {
  Object.assign(env, { browser: true });
  const codes: unknown[] = [];
  const stopListening = eventMananger.AddListener(EventName.on_custom_shushu, (event, properties: any) => {
    if (event === 'c_reqorder_end') codes.push(properties.err_id);
  });

  // The loop assigns to the shared `order`, so the hall gives a different response in each round.
  // A response without `err_id` is reported as 0, a missing response as null.
  for (order of [{ ret: 1, data: '{}' }, { __retErr: true }]) await pay();
  // Stops before the check, so that a failed expectation doesn't leave the listener behind.
  stopListening();
  expect(codes).toEqual([0, null]);
});

test("a store's purchase is completed once the server has accepted its receipt, even one from before the login", async () => {
  Object.assign(env, { native: true, os: 'ios' });

  const payment = await pay();
  // The order is the first request, the receipt the second. `callback` counts the receipts from 1
  // and links the server's answer to the purchase.
  expect(JSON.parse(hall.sent[1]!.data as string)).toMatchObject({ order_id: 's1', callback: 1 });

  const ended = () => calls.filter(([name]) => name === 'endApplePay').map(([, request]) => request);
  // A refused receipt must leave the purchase uncompleted.
  payment.on_deal_hallmsg(Hall.receiptChecked.id, { ret: 0, callback: 1 });
  expect(ended()).toEqual([]);
  payment.on_deal_hallmsg(Hall.receiptChecked.id, { ret: 1, callback: 1 });
  // The repeated answer must not complete the purchase a second time.
  payment.on_deal_hallmsg(Hall.receiptChecked.id, { ret: 1, callback: 1 });
  expect(ended()).toEqual([{ orderId: 's1' }]);

  // While the player is logged out, the receipt for `s2` must be held back, so the hall still has
  // only two requests.
  setSession({ loginState: false });
  payment.on_platform_msg({ type: '3002', code: '0', data: { orderId: 's2' } });
  await flushPromises();
  expect(hall.sent).toHaveLength(2);

  setSession({ loginState: true });
  // The fake shell doesn't report `s2` again at login, so its receipt can be sent only if
  // `Payment` has kept the purchase.
  payment.on_sys_login();
  await flushPromises();
  payment.on_deal_hallmsg(Hall.receiptChecked.id, { ret: 1, callback: 2 });
  expect(ended()).toEqual([{ orderId: 's1' }, { orderId: 's2' }]);
});

test('the same goods can be ordered again after the device’s clock was set back', async () => {
  const orders = new OpenOrders();
  const question: any = { ask: recordCall('question', () => true) };
  const now = Date.UTC(2026, 0, 5);

  // The second order comes ten minutes before the first by the device's clock. Both use the same
  // `OpenOrders`, so the second meets the entry of the first.
  for (const time of [now, now - 600_000]) {
    setClock(new VirtualClock(time));
    expect(await orders.begin(question, 5)).toBe(true);
  }
  // Two orders, but only one question to the player, which the fake answers with yes.
  expect(calls).toHaveLength(1);
});

test('payments are reported so that advertising campaigns can be evaluated', () => {
  Object.assign(env, { browser: true });

  const events: unknown[] = [];
  const { on_message_for_ad_developer } = EventName;
  const listener = (purchase: unknown) => events.push(purchase);
  eventMananger.AddListener(on_message_for_ad_developer, listener);

  const helper = new ShopPayHelper();
  for (const id of [Hall.receiptChecked.id, Hall.purchaseDelivered.id])
    helper.on_deal_hallmsg(id, { ret: 1, goods_id: 5 });
  // Goods 6 have no entry in `D.shopGoods` and thus no price, so they add no event. The accepted
  // receipt above adds none either; only the delivery of goods 5 counts.
  helper.on_deal_hallmsg(Hall.purchaseDelivered.id, { goods_id: 6 });
  eventMananger.RemoveListener(on_message_for_ad_developer, listener);
  expect(events).toEqual([{ stype: 'pay', money: 600 }]);
});

// The columns are the platform, the shop's switch and the expected result. `canCharge` is 1 from
// the setup, so on iOS the mini-game depends on the switch alone. The mini-game on Android and the
// browser ignore the switch, and Windows is refused even if it's on.
test.each<[Partial<typeof env>, boolean, boolean]>([
  [{ miniGame: true, os: 'android' }, false, true],
  [{ miniGame: true, os: 'ios' }, true, true],
  [{ miniGame: true, os: 'ios' }, false, false],
  [{ native: true, os: 'android' }, true, true],
  [{ native: true, os: 'ios' }, false, false],
  [{ native: true, os: 'windows' }, true, false],
  [{ browser: true }, false, true],
])(
  'payments are allowed only on supported platforms, some of which also need the shop’s switch: platform %j, switch %s',
  (platform, isOn, expected) => {
    Object.assign(env, platform);
    onOffManager.getOnff = () => isOn;
    expect(allowPay()).toBe(expected);
  },
);
