/*
 * Runs logins from `chooseStrategy` to the sent form, with the outside world simulated: native
 * shell, embedding page, mini-game platform and server. What a login causes is collected in the
 * shared arrays `received`, `forms` and `toasts`, which start empty for each test, so assertions
 * compare them as a whole or by index. The environment decides which strategy is chosen, so tests
 * change `env` and `AppConfig` before they call `chooseStrategy`. The protected store is not
 * replaced between tests, so a test that needs a missing guest account removes it first.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AppConfig } from '../../core/config/AppConfig.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { flushPromises } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import { protectedStore } from '../../engine/protectedStore.ts';
import { MemoryStore, setStorage, storage } from '../../engine/storage.ts';
import { hub } from '../../hub.ts';
import { sdkHelper } from '../shell/sdkHelper.ts';
import { ChannelType, LoginMethod } from './channels.ts';
import type { LoginParams } from './ILoginStrategy.ts';
import { chooseStrategy } from './strategies.ts';

/**
 * A copy, because tests change `env` in place. `afterEach` writes these values back.
 */
const plainEnv = { ...env };
const EVENTS = [EventName.on_login_prepare_error, EventName.on_login_jiyan_error, EventName.on_http_login_result];
/**
 * Built once, so that `afterEach` removes the same function objects that `beforeEach` added. The
 * listeners look up `received` when they run, so they also work after it has been assigned a new
 * array.
 */
const listeners = EVENTS.map((name) => [name, () => received.push(name)] as const);
let received: string[];
let forms: Record<string, any>[];
let toasts: string[];

beforeEach(() => {
  vi.spyOn(log, 'write').mockReturnValue();
  setStorage(new MemoryStore());
  for (const [name, listener] of listeners) eventMananger.AddListener(name, listener);
  received = [];
  forms = [];
  toasts = [];

  // `push` returns the new length, so the first reply has status 1 and the second has status 2.
  // The JSON round trip stores a snapshot that later changes to the form can't affect, and drops
  // undefined fields.
  const request = async (_url: string, form: object) => ({ status: forms.push(JSON.parse(JSON.stringify(form))) });
  // `getForm` keeps the two numbers that identify a call, so tests can tell the login (1001, 1)
  // from the exchange of a login code (1060, 1).
  Object.assign(hub, {
    httpHelper: { getForm: (com: number, task: number) => ({ com, task }), request },
    thinkingHelper: { getShushuDistinctId: () => '' },
    UiToast: { showToast: (text: string) => toasts.push(text) },
    UiWaiting: { hideWaiting: () => {} },
  });
});
afterEach(() => {
  for (const [name, listener] of listeners) eventMananger.RemoveListener(name, listener);
  Object.assign(env, plainEnv);
  vi.restoreAllMocks();
});

/** Signs in within a simulated native shell, which answers each command with a code and data. */
async function login(channel: string, params: LoginParams, replies: Record<string, [string, object?]> = {}) {
  // On iOS, the channel name plays no part in the choice of the strategy, so 'apple' only has to
  // select the system here.
  Object.assign(env, { native: true, os: channel === ChannelType.APPLE ? 'ios' : 'android' });
  Object.assign(AppConfig, { channelName: channel, deviceId: 'device', channelAppId: '77' });

  // Answers synchronously. A command without an entry in `replies` gets code '1' and no data,
  // which the strategies treat as a failure. The numeric keys in the tables below match because
  // property names are strings.
  const CallSDK = (command: string, _request?: object, done?: (reply: any) => void) => {
    const [code, data] = replies[command] ?? ['1'];
    done?.({ code, data });
  };

  // The own property hides the method of the class, so the real methods of `sdkHelper` run and
  // only the call into the native app is simulated.
  hub.GSdkHelper = Object.assign(new sdkHelper(), { CallSDK });
  await chooseStrategy()!.processLogin(params);

  // Undefined if the login was given up before anything was sent.
  return forms[0];
}

const { GUEST, PHONE, PHONE_JIYAN, APPLE, WECHAT, CHANNEL, QQ } = LoginMethod;
const player = { tuname: 'u', tnick: '张 a', tsex: '女', thead: 'http://h/http://i', unionid: 'un', openid: 'op' };
const profile = { nick: '%u5F20%20a', sex: '2', head: 'https://h/http://i', is_third_user: '1' };
const oneTap = { token: 't', process_id: 'p', id_2_sign: 's', authcode: 'a' };

// Each row has the channel, the parameters, the shell's replies by command, and the fields
// expected in the form. Rows that differ little cover fallbacks: an empty `oaid` gives the account
// 'device', while 'oa' is used as it is, and vivo's ID is found under both spellings.
test.each<[string, LoginParams, Record<string, [string, object?]>, object]>([
  ['varnok', { loginMethod: GUEST }, { 1018: ['0', { oaid: '' }] }, { account: 'device', regType: 'guest' }],
  ['varnok', { loginMethod: GUEST }, { 1018: ['0', { oaid: 'oa' }] }, { account: 'oa', devType: 'android' }],
  ['varnok', { loginMethod: PHONE, tel: '138', telCode: '1' }, {}, { account: '138', telCode: '1', regType: 'phone' }],
  [
    'varnok',
    { loginMethod: PHONE_JIYAN },
    { 2007: ['0', oneTap] },
    { account: 's', regType: 'phone', jiyan: '2', loginjson: JSON.stringify(oneTap) },
  ],
  [
    'huawei',
    { loginMethod: CHANNEL },
    { 2008: ['0', { ...player, authorizationcode: 'ac' }] },
    { ...profile, account: 'u', regType: 'huawei', unionid: 'un', authorization_code: 'ac', loginAppId: '77' },
  ],
  ['vivo', {}, { 2008: ['0', { openId: 'o', authToken: 't' }] }, { account: 'o', authtoken: 't', nick: '' }],
  ['vivo', {}, { 2008: ['0', { openID: 'o', userName: 'a' }] }, { account: 'o', authtoken: '', nick: 'a' }],
  ['oppo', {}, { 2008: ['0', { ...player, token: 't' }] }, { account: 'u', authtoken: 't', nick: '%u5F20%20a' }],
  ['qihoo', {}, { 2008: ['0', { token: 't' }] }, { account: 'qihoo', access_token: 't' }],
  ['yyb', { loginMethod: QQ }, { 2008: ['0', player] }, { ...profile, account: 'u', regType: 'yyb' }],
  [
    'douyin',
    { loginMethod: GUEST },
    { 2008: ['0', { username: '张', id: 5 }] },
    { account: 'qd', regType: 'douyin', loginjson: '{"username":"%u5F20","id":5}' },
  ],
  [
    'douyu',
    { loginMethod: GUEST },
    { 2008: ['0', { sid: 's', appid: 'a' }] },
    { account: 's', regType: 'douyu', loginjson: '{"appid":"a","sid":"s"}' },
  ],
  ['apple', { loginMethod: APPLE }, { 2004: ['0', { user: 'us' }] }, { account: 'us', reg_operators: 'ios' }],
  [
    'apple',
    { loginMethod: WECHAT },
    { 2004: ['0', player] },
    { ...profile, account: 'un', openid: 'op', regType: 'wechat' },
  ],
  ['apple', { loginMethod: WECHAT }, { 2004: ['0', { openid: 'op' }] }, { openid: 'op', regType: 'wechat' }],
  ['apple', { loginMethod: GUEST }, {}, { account: 'device', regType: 'guest', devType: 'ios' }],
])('a login on %s with %j sends the expected fields', async (channel, params, replies, fields) => {
  // Other fields may be present, since only the listed ones are compared.
  expect(await login(channel, params, replies)).toMatchObject({ com: 1001, task: 1, ...fields });
  // The exact comparison also proves that the result is announced once and that no error event
  // accompanies it.
  expect(received).toEqual([EventName.on_http_login_result]);
});

// Each row has the channel, the parameters, the shell's code, the expected events and possibly a
// toast. A strategy that returns null causes `on_login_prepare_error`, while `ABORT` adds no
// event. For example, douyu reports code '5' but stays silent for '-100', where the player
// cancelled. The phone login on varnok fails for another reason: its parameters contain no phone
// number.
test.each<[string, LoginParams, string, string[], string?]>([
  ['vivo', {}, '1', [EventName.on_login_prepare_error]],
  ['huawei', {}, '1', [EventName.on_login_prepare_error]],
  ['douyu', {}, '5', [EventName.on_login_prepare_error]],
  ['douyu', {}, '-100', []],
  ['douyin', {}, '1', []],
  ['varnok', { loginMethod: PHONE }, '1', [EventName.on_login_prepare_error]],
  ['varnok', { loginMethod: PHONE_JIYAN }, '5', [EventName.on_login_jiyan_error]],
  ['apple', { loginMethod: PHONE_JIYAN }, '2', []],
  ['yyb', { loginMethod: QQ }, '2', [], '您没有安装QQ,无法使用QQ登录!'],
  ['yyb', { loginMethod: WECHAT }, '2', [], '您没有安装微信,无法使用微信登录!'],
])(
  'a login on %s with %j that is refused with code %s sends nothing to the server',
  async (channel, params, code, events, toast) => {
    // The same code answers all three login commands, so the table needn't say which one a channel
    // uses.
    await login(channel, params, { 2004: [code], 2007: [code], 2008: [code] });
    expect([forms, received, toasts]).toEqual([[], events, toast ? [toast] : []]);
  },
);

test('a browser always uses the same guest account, even after an account switch', async () => {
  const strategy = chooseStrategy()!;
  await strategy.processLogin();
  strategy.switchAccount();
  expect(storage.get('LOGIN_METHOD')).toBeNull();
  // A new strategy object, so the account must come from the store and not from the first object.
  await chooseStrategy()!.processLogin({ loginMethod: GUEST });
  expect(forms[0]).toMatchObject({ account: expect.stringMatching(/^[\da-f]{32}$/), regType: 'guest' });
  expect(forms[1]!.account).toBe(forms[0]!.account);
});

test('a browser also uses the same guest account after a reload of a page without HTTPS, where nothing can be encrypted', async () => {
  // An account left by an earlier test would be found here, and the login would not create one.
  protectedStore.remove('GUEST_ACCOUNT');
  await chooseStrategy()!.processLogin();
  // Without HTTPS, texts in the protected store only last as long as the page.
  protectedStore.remove('GUEST_ACCOUNT');
  await chooseStrategy()!.processLogin();
  // The second login finds the account in the plain storage, where it is only written if
  // `isLasting` returns false.
  expect(forms[1]!.account).toBe(forms[0]!.account);
});

test('no guest account is created until the browser has loaded the stored one', async () => {
  protectedStore.remove('GUEST_ACCOUNT');

  const waitUntilRead = vi.spyOn(protectedStore, 'waitUntilRead').mockResolvedValue(false);
  await chooseStrategy()!.processLogin();
  expect([forms, received]).toEqual([[], [EventName.on_login_prepare_error]]);
  waitUntilRead.mockResolvedValue(true);
  protectedStore.set('GUEST_ACCOUNT', 'known');
  await chooseStrategy()!.processLogin();
  // The first login sent nothing, so the form of the second one is at index 0.
  expect(forms[0]!.account).toBe('known');
});

test('if two logins are in progress, only the later one counts', async () => {
  const resolvers: ((reply: object | null) => void)[] = [];
  const results: unknown[] = [];
  const stop = eventMananger.AddListener(EventName.on_http_login_result, (reply) => results.push(reply));
  Object.assign(hub.httpHelper, { request: () => new Promise((done) => resolvers.push(done)) });

  const strategy = chooseStrategy()!;
  const logins = [strategy.processLogin()];

  // Lets the first login reach its request, so that `resolvers[0]` belongs to it and
  // `resolvers[1]` to the later login.
  await flushPromises();
  logins.push(strategy.processLogin());
  await flushPromises();
  resolvers[1]!({ status: 0 });
  // For a current login, null means a lost response and leads to another request. The outdated
  // login must not send one, as nothing would ever resolve it.
  resolvers[0]!(null);
  await Promise.all(logins);
  stop();
  expect(results).toEqual([{ status: 0 }]);
});

test('a login whose response was lost is sent again', async () => {
  // The mock records a call before it runs this function, so the length is already 1 during the
  // first call, which gets null.
  const request = vi.fn(async () => (request.mock.calls.length === 1 ? null : { status: 0 }));
  Object.assign(hub.httpHelper, { request });
  await chooseStrategy()!.processLogin();
  expect(received).toEqual([EventName.on_http_login_result]);
  expect(request).toHaveBeenCalledTimes(2);
});

test('the page that embeds the game identifies the player, or the login fails', async () => {
  env.framed = true;

  let reply: any;
  // Keeps the handlers instead of answering, so the test decides when and how each login ends.
  const login = (_app: number, _merchant: number, handlers: object) => {
    reply = handlers;
  };
  hub.Gh5Sdk = { ...hub.Gh5Sdk, login };

  // Stored when the player opened the game without the embedding page.
  storage.set('LOGIN_METHOD', String(GUEST));
  const strategy = chooseStrategy()!;
  const running = strategy.processLogin();

  // Nothing is awaited before this, so `processLogin` must have called the page's `login`
  // synchronously, or `reply` would still be undefined.
  reply.success({ openId: 'o', token: 't', unionId: 'u' });
  await running;
  expect(forms[0]).toMatchObject({ account: 'u', openid: 'o', unionid: 'u', regType: 'h5_official' });
  expect(strategy.getSessionKey()).toBe('t');

  const failing = strategy.processLogin();
  reply.fail('no');
  await failing;
  expect(received).toEqual([EventName.on_http_login_result, EventName.on_login_prepare_error]);

  const replaced = strategy.processLogin();
  // The next login overwrites `reply`, so the handler of the replaced one is saved first.
  const { fail } = reply;
  const latest = strategy.processLogin();

  reply.success({ openId: 'o', token: 't', unionId: 'u' });
  await latest;
  // A late failure of the replaced login must not be reported after the newer one has succeeded.
  fail('no answer');
  await replaced;
  expect(received.slice(2)).toEqual([EventName.on_http_login_result]);
});

test('on the mini-game platform, the server identifies the player by the platform’s login code', async () => {
  env.miniGame = true;

  const stored = new Map<string, string>();
  vi.stubGlobal('wx', {
    login: ({ success }: any) => success({ code: 'c' }),
    setStorageSync: (key: string, text: string) => stored.set(key, text),
  });
  hub.miniGame = { ...hub.miniGame, getLaunchOptionsSync: () => ({ query: { channel: '12' } }) };

  const data = { openid: 'o', session_key: 'k', unionid: 'u' };
  // Only the exchange of the code succeeds. The login itself gets no response, which doesn't
  // matter here because the test looks at the forms that were sent.
  const requestSpy = vi.fn(async (_url: string, form: any) => (form.com === 1060 ? { status: 0, data } : null));

  Object.assign(hub.httpHelper, { request: requestSpy });
  await chooseStrategy()!.processLogin();
  // `vi.restoreAllMocks` doesn't undo stubbed globals. Doing it before the assertions keeps a
  // failed one from leaving `wx` behind for later tests.
  vi.unstubAllGlobals();

  // The code has to be exchanged first, since the login form contains the IDs from that response.
  // Repeated requests after these two are ignored.
  const [codeForm, form] = requestSpy.mock.calls.map(([, sentForm]) => sentForm);
  expect(codeForm).toMatchObject({ com: 1060, task: 1, jscode: 'c' });
  expect(form).toMatchObject({ account: 'u', openid: 'o', unionid: 'u', regType: 'wechat', channel: '12' });
  expect(stored.get('openId')).toBe('o');
});

test('players who leave the game close the phone app or the mini-game', () => {
  const quitGame = vi.fn();
  const exitMiniProgram = vi.fn();
  hub.GSdkHelper = { ...hub.GSdkHelper, quitGame };
  vi.stubGlobal('wx', { exitMiniProgram });

  Object.assign(env, { native: true, os: 'ios' });
  chooseStrategy()!.exitGame();
  expect([quitGame, exitMiniProgram].map(({ mock }) => mock.calls.length)).toEqual([1, 0]);

  Object.assign(env, { native: false, miniGame: true });
  chooseStrategy()!.exitGame();
  // The counts add up over both parts, so the unchanged 1 shows that the mini-game didn't call
  // `quitGame` as well.
  expect([quitGame, exitMiniProgram].map(({ mock }) => mock.calls.length)).toEqual([1, 1]);
  vi.unstubAllGlobals();
});
