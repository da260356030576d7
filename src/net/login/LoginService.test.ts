/*
 * Drives a `LoginService` through whole logins without a server or real timers. Before each test,
 * `beforeEach` fills the shared hub with stubs, installs a virtual clock and wakes a new service,
 * so that the service hears the events the tests send. A test then plays the outside world: it
 * sends HTTP results and disconnects as events, and runs the callback passed to `connect` once the
 * connection should exist. The outcome is read from the shared variables `question`, `posted`,
 * `connect` and `received`, which `beforeEach` resets.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AppConfig } from '../../core/config/AppConfig.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { ApiReply, LoginRecord } from '../../core/wire/httpCalls.ts';
import { setSession } from '../../demo/setSession.ts';
import { app } from '../../engine/app.ts';
import { files } from '../../engine/assets/files.ts';
import { type Stop, setClock, VirtualClock } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { LoginMethod } from './channels.ts';
import { LoginService } from './LoginService.ts';

const EVENTS = [EventName.on_show_login_window, EventName.on_account_change];
/**
 * Created once, so that `afterEach` can remove the same functions that `beforeEach` added. They
 * look up `received` only when an event arrives, which lets each test have a new array.
 */
const listeners = EVENTS.map((name) => [name, (...args: unknown[]) => received.push([name, ...args])] as const);
let received: unknown[];
/**
 * State of the one fake dialog. `ok` and `drop` hold the handlers registered last, so calling
 * `question.ok()` stands for a tap on the button. Hiding the dialog leaves `message` as it was.
 */
let question: { isOpen: boolean; message: string; ok(): void; drop(): void };
let posted: any[];
/**
 * Stands in for `TryConnect`. It doesn't run its callback, so a test decides when, or whether, the
 * connection is established.
 */
let connect: ReturnType<typeof vi.fn<(done: () => void) => void>>;
let time: VirtualClock;
let service: LoginService;
let stop: Stop;

/**
 * `out_time` is in seconds while the clock counts milliseconds, so the record is valid for one
 * more minute. Because it reads `time`, it can only be called once `beforeEach` has set the clock.
 */
const record = (user_id: number, fields: Partial<LoginRecord> = {}): LoginRecord => ({
  user_id,
  auth_token: 'a',
  qe_token: 1,
  out_time: time.now() / 1000 + 60,
  reg_type: 'guest',
  user_name: 'n',
  user_pwd: 'p',
  ...fields,
});
const sendResult = (reply: ApiReply<LoginRecord> | null) =>
  eventMananger.sendEvent(EventName.on_http_login_result, reply);

beforeEach(() => {
  vi.spyOn(log, 'write').mockResolvedValue();
  for (const [name, listener] of listeners) eventMananger.AddListener(name, listener);
  time = setClock(new VirtualClock());
  received = [];
  posted = [];
  question = { isOpen: false, message: '', ok: () => {}, drop: () => {} };
  connect = vi.fn();
  setSession({ myUid: 0, loginState: false });

  // Members that a stub lacks become functions that do nothing, so the service can call methods
  // that a test doesn't care about.
  const proxyHandler = { get: (own: any, name: string) => own[name] ?? (() => {}) };
  const dialog = {
    show: () => Object.assign(question, { isOpen: true }),
    hide: () => Object.assign(question, { isOpen: false }),
    setMessage: (message: string) => Object.assign(question, { message }),
    setDropListener: (drop: () => void) => Object.assign(question, { drop }),
    setOkClickListener: (ok: () => void) => Object.assign(question, { ok }),
  };
  const stub = new Proxy({}, proxyHandler);

  // `close` runs its callback at once, so dialogs that wait for the connection to close open
  // synchronously. The status of `request` is the new length of `posted`, hence at least 1 and
  // never the 0 that means success; successful logins come from `sendResult`.
  Object.assign(hub, {
    addFeatures: async () => {},
    uiManager: {
      // The name is ignored, so whichever form is requested, the caller gets the same dialog
      // immediately.
      getUiFrm: (_name: string, run: (form: any) => void) => run(new Proxy(dialog, proxyHandler)),
      getUIVisible: () => question.isOpen,
    },
    httpHelper: { getForm: () => ({}), request: async (_url: string, form: object) => ({ status: posted.push(form) }) },
    GControl: { init: async () => true, h5_ser_err: 0 },
    netHelper: { TryConnect: connect, close: (done?: () => void) => done?.() },
    SocketManager2: { inst: stub },
    ...Object.fromEntries(
      ['msgHelper', 'thinkingHelper', 'activityManager', 'UiToast', 'UiWaiting', 'GSdkHelper'].map((n) => [n, stub]),
    ),
  });

  service = new LoginService();
  // A record stored by an earlier test would otherwise make `call_login` skip the HTTP login.
  service.clearAutoLoginData();
  // This overwrites `AppConfig.channelName`, so a test that needs another channel has to set it
  // afterwards.
  service.initLoginStrategy();
  stop = service.wake();
});
afterEach(() => {
  // Without this, the service of a finished test would still react to the events of the next one.
  stop();
  for (const [name, listener] of listeners) eventMananger.RemoveListener(name, listener);
  vi.restoreAllMocks();
});

// The ban time is in seconds: 8683200 / 86400 = 100.5 days after the start of 1970, which is noon
// UTC on April 11. Being noon, it falls on the same date for offsets from -12 up to just under +12
// hours.
test.each<[ApiReply<LoginRecord> | null, string]>([
  [null, '您的数据迷路了，赶快重新试试吧!'],
  [{ status: 7 }, '您的数据迷路了，赶快重新试试吧!'],
  [{ status: 1002, msg: 'x' }, '登录失败,请重新登录'],
  [{ status: 15, msg: '系统维护' }, '系统维护'],
  [{ status: 15, msg: '{"ban_info":"作弊","ban_time":8683200}' }, '作弊\n解封时间为:1970年04月11日'],
])('after the response %j the player sees the reason, and then the login screen', async (reply, text) => {
  await service.call_login();
  // Stored only after `call_login`, which would have used it to sign in. It is there to show that
  // a refusal removes it.
  service.setAutoLoginData(record(500001));
  sendResult(reply);
  expect(question.message).toContain(text);
  // The login screen has to wait for the tap, so no event has been sent yet.
  expect([service.getAutoLoginData(), received]).toEqual([null, []]);
  question.ok();
  expect(received).toEqual([[EventName.on_show_login_window, 'browser', undefined]]);
});

test('if the server refuses a login with a message for the player, such as 验证码错误, the login screen opens without a dialog before it', async () => {
  await service.call_login();
  sendResult({ status: 1011, msg: '验证码错误' });
  expect(received).toEqual([[EventName.on_show_login_window, 'browser', '验证码错误']]);
  expect(question.message).toBe('');
});

test('signing in to another account sends an event; the first login and the same account don’t', async () => {
  await service.call_login();
  // The uid goes from 0 to 500001, stays there, and then changes to 500002. Only the last step
  // replaces an account, but each success connects again.
  for (const id of [500001, 500001, 500002]) sendResult({ status: 0, data: record(id) });
  expect(received).toEqual([[EventName.on_account_change, 500001, 500002]]);
  expect(connect).toHaveBeenCalledTimes(3);
  expect(service.getAutoLoginData()?.user_id).toBe(500002);
});

// The columns after the name are changes to the stored record, parameters of the login, the
// channel, and whether the stored record is used. An `out_time` of 1 ends one second into 1970.
test.each([
  ['a stored login is used while it is valid', {}, {}, 'browser', true],
  ['a stored login isn’t used once it has expired', { out_time: 1 }, {}, 'browser', false],
  [
    'a stored login isn’t used if the player enters a code',
    {},
    { loginMethod: LoginMethod.PHONE, tel: '138', telCode: '1' },
    'browser',
    false,
  ],
  [
    'a stored login isn’t used on a distribution channel that has to identify the player at every login',
    {},
    {},
    'vivo',
    false,
  ],
])('%s', async (_, fields, params, channel, isUsed) => {
  service.setAutoLoginData(record(500001, fields));
  AppConfig.channelName = channel;
  await service.call_login(params);
  // `call_login` doesn't wait for the strategy, so its request may be posted only after the call
  // has returned.
  await time.pass(0);
  expect([connect.mock.calls.length, posted.length]).toEqual(isUsed ? [1, 0] : [0, 1]);
});

test('if the connection drops during a login, the client retries once automatically; if it drops again, a dialog offers the player a retry', async () => {
  const dropConnection = () => eventMananger.sendEvent(EventName.on_net_disconnect, 1);
  await service.call_login();
  sendResult({ status: 0, data: record(500001) });
  connect.mock.lastCall![0]();
  dropConnection();
  // `TCPLogin` has set `loginState` to false, so the service's own disconnect handler returns
  // early and this second attempt comes from `SocketLogin`.
  expect([connect.mock.calls.length, question.message]).toEqual([2, '']);
  connect.mock.lastCall![0]();
  dropConnection();
  expect([connect.mock.calls.length, question.message]).toEqual([2, '您的数据迷路了，赶快重新试试吧!']);
  dropConnection();
  question.ok();
  expect(connect).toHaveBeenCalledTimes(3);
});

test('if the connection has dropped during a login, the dialog doesn’t open again when the unanswered request times out', async () => {
  const timeOut: (() => void)[] = [];
  // Keeps the callback, the fourth argument, instead of answering, so that the timeouts can arrive
  // after the connection has dropped.
  const sendMsg = (...[, , , callback]: any[]) => timeOut.push(() => callback({ __retErr: 1 }));
  Object.assign(hub.msgHelper, { sendMsg });
  await service.call_login();
  sendResult({ status: 0, data: record(500001) });

  for (const _ of 'ab') {
    connect.mock.lastCall![0]();
    eventMananger.sendEvent(EventName.on_net_disconnect, 1);
  }

  // The second drop has already opened the dialog. Clearing its text reveals whether a late
  // timeout opens it again.
  question.message = '';
  for (const run of timeOut) run();
  expect([timeOut.length, question.message]).toEqual([2, '']);
});

test('after a long time without a network, the player sees again that the login is running', async () => {
  let isOverlayShown = false;
  const showWaiting = () => {
    isOverlayShown = true;
  };
  const hideWaiting = () => {
    isOverlayShown = false;
  };
  Object.assign(hub, { UiWaiting: { showWaiting, hideWaiting } });

  await service.call_login();
  sendResult({ status: 0, data: record(500001) });
  // The question whether to retry connecting hides the overlay.
  hub.UiWaiting.hideWaiting();
  connect.mock.lastCall![0]();
  expect(isOverlayShown).toBe(true);
});

test('after each login without a response, the next one waits longer, because a slow connection needs the time', async () => {
  const timeouts: number[] = [];
  const sendMsg = (...[, , , callback, seconds]: any[]) => {
    timeouts.push(seconds);
    // The request fails at once, so the dialog is already open when the loop taps its button. That
    // tap calls `TCPLogin`, which gives `connect` a new last call for the next round.
    callback({ __retErr: 1 });
  };

  Object.assign(hub.msgHelper, { sendMsg });
  await service.call_login();
  sendResult({ status: 0, data: record(500001) });

  for (const _ of 'abcd') {
    connect.mock.lastCall![0]();
    question.ok();
  }

  // The wait doubles from 5 to 10 to 20 seconds and then stays at 20.
  expect(timeouts).toEqual([5, 10, 20, 20]);
});

test('the dialog that offers to retry a login closes when another login starts', async () => {
  await service.call_login();
  sendResult({ status: 0, data: record(500001) });

  for (const _ of 'ab') {
    connect.mock.lastCall![0]();
    eventMananger.sendEvent(EventName.on_net_disconnect, 1);
  }

  expect(question.isOpen).toBe(true);
  // The page does this when it returns to the foreground.
  service.TCPLogin();
  expect(question.isOpen).toBe(false);
});

test('if a change of scene closes the dialog about a failed login, the dialog opens again, because the player couldn’t sign in otherwise', async () => {
  await service.call_login();
  sendResult({ status: 7 });
  // Imitates a scene change: the dialog disappears and reports that it was dropped, without a tap
  // on its button.
  question.isOpen = false;
  question.drop();
  await time.pass(1000);
  expect(question.isOpen).toBe(true);
  question.ok();
  expect(received).toEqual([[EventName.on_show_login_window, 'browser', undefined]]);
});

test('if the server doesn’t respond to a login because of maintenance, the dialog says so, unless the player has already tapped “retry” in it', async () => {
  hub.GControl.h5_ser_err = '3';

  const messages: string[] = [];
  for (const isFast of [false, true]) {
    // Needed in each round, because the failed login before it ended the session, and results are
    // ignored while no login is wanted.
    await service.call_login();
    sendResult(null);
    // The check for maintenance finishes only during `time.pass(0)`. A tap before that closes the
    // dialog, so its first text remains.
    if (isFast) question.ok();
    await time.pass(0);
    messages.push(question.message);
  }

  expect(messages).toEqual(['服务器维护中，请稍后再来', '您的数据迷路了，赶快重新试试吧!']);
});

test('the player can restart if the hall never loads', async () => {
  app.restart = vi.fn();
  hub.dovImageCache = { clear: () => {} } as never;
  hub.addFeatures = () => new Promise(() => {});
  // Not awaited, because the features never finish loading and the call would never return.
  void service.call_login();
  await time.pass(20_000);
  question.ok();
  expect(app.restart).toHaveBeenCalledOnce();
});

test('a login shows how much of the hall has been downloaded, and offers a restart if the download fails', async () => {
  const texts: string[] = [];
  const addText = (text: string) => void texts.push(text);
  hub.UiWaiting = { showWaiting: addText, changeText: addText, hideWaiting: () => {} } as never;
  hub.dovImageCache = { clear: () => {} } as never;
  app.restart = vi.fn();
  vi.spyOn(files, 'downloadPart').mockImplementation(async (_part, onProgress) => {
    onProgress(0.1);
    onProgress(0.456);
    throw new Error('no network');
  });

  await service.call_login();
  // The first progress replaces the overlay and the second changes its text. Shares are rounded
  // down, so 0.456 becomes 45%.
  expect(texts).toEqual(['登录中，请稍后...', '正在加载 10%', '正在加载 45%']);
  question.ok();
  expect(app.restart).toHaveBeenCalledOnce();
});

test('after an account switch, a pending login doesn’t sign the player in', async () => {
  await service.call_login();
  service.switchAccount();
  // The switch has cleared `wantsLogin`, so this success is ignored. It has also discarded the
  // session, so `TCPLogin` has nothing to sign in with.
  sendResult({ status: 0, data: record(500001) });
  service.TCPLogin();
  expect(connect).not.toHaveBeenCalled();
});

test('messages from the shell set the network type, start a login and end the game of a minor', () => {
  const quitGame = vi.fn();
  const call_login = vi.spyOn(service, 'call_login').mockResolvedValue();

  // Spreading the stub copies nothing, since its proxy has no keys of its own. The new helper
  // therefore has `quitGame` and no fallback for other methods.
  hub.GSdkHelper = { ...hub.GSdkHelper, quitGame };
  hub.loginService = service;
  AppConfig.channelName = 'vivo';

  for (const message of [
    { type: '1005', code: '0', data: { networktype: '3' } },
    { type: '1005', code: '0', data: {} },
    { type: '2010', code: '0' },
    { type: '2011', code: '0', data: { content: 'x' } },
    { type: '9999', code: '0' },
  ]) {
    eventMananger.sendEvent(EventName.on_platform_msg, message);
  }

  // The second message of type 1005 has no network type and leaves the 3 from the first one in
  // place.
  expect(globalData.netType).toBe(3);
  expect(call_login).toHaveBeenCalledExactlyOnceWith({ qdname: 'vivo', loginMethod: LoginMethod.CHANNEL });
  expect(question.message).toContain('未满18周岁');
  question.ok();
  expect(quitGame).toHaveBeenCalledOnce();
});
