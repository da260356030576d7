/*
 * Runs `sdkHelper` against a fake bridge on the global object, so no native app is needed.
 * Commands go through `callShell` to the fake, which records them in `sent` and answers at once
 * from `responses`. Later responses and push messages take the opposite way: `sendMessage` calls
 * the global functions that `wake` defines, and what no callback claims ends up in `pushes`. The
 * tests change the shared `env`, so it is restored after each one.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { copyText } from '../../engine/clipboard.ts';
import type { Stop } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import { sdkHelper } from './sdkHelper.ts';

/**
 * Copied before `beforeEach` first changes `env`, which is one object shared with the code under
 * test.
 */
const plainEnv = { ...env };
/**
 * A single function, because the listener must be removed by the same reference. It looks up
 * `pushes` at each call and so fills the current test's list.
 */
const recordPush = (message: unknown) => pushes.push(message);
let sdk: sdkHelper;
let stop: Stop;
let sent: [entry: string, command: string, request: any][];
let pushes: unknown[];
/** The immediate responses of the native shell, by command. */
let responses: Record<string, object>;

beforeEach(() => {
  vi.spyOn(log, 'write').mockReturnValue();
  Object.assign(env, { native: true, os: 'android' });
  [sent, pushes, responses] = [[], [], {}];

  const call = (entry: string) => (command: string, request: string) => {
    // A command without fields has an empty body. It is recorded as "", since `JSON.parse` would
    // throw on it.
    sent.push([entry, command, request && JSON.parse(request)]);
    // An empty text stands for no immediate response, which `CallSDK` turns into code "1".
    return responses[command] ? JSON.stringify(responses[command]) : '';
  };
  const methods = ['doAndroidMessage', 'callSDKMethod:withJsonString:'];

  vi.stubGlobal('nativeBridge', Object.fromEntries(methods.map((name) => [name, call(name)])));
  eventMananger.AddListener(EventName.on_platform_msg, recordPush);
  // A new instance has its own `CallBackHelper`, so callback IDs start at 1 again in each test.
  sdk = new sdkHelper();
  stop = sdk.wake();
});
afterEach(() => {
  stop();
  eventMananger.RemoveListener(EventName.on_platform_msg, recordPush);
  Object.assign(env, plainEnv);
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

/**
 * Strings are delivered unchanged, so that tests can send malformed JSON.
 */
function sendMessage(message: object | string): void {
  const name = env.os === 'ios' ? 'nativeCallBackIOS' : 'nativeCallBackAndroid';
  (globalThis as any)[name](typeof message === 'string' ? message : JSON.stringify(message));
}

test('copies text through the native shell', async () => {
  expect(await copyText('x')).toBe(true);
  expect(sent).toMatchObject([['doAndroidMessage', '1010', { action: '2', info: 'x' }]]);
});

test('each response of the native shell goes to its own request, and only once', async () => {
  const battery = sdk.getBattery();
  const net = sdk.getNetType();

  expect(sent).toEqual([
    ['doAndroidMessage', '1006', { callbackid: 1 }],
    ['doAndroidMessage', '1005', { callbackid: 2 }],
  ]);

  // The responses arrive in reverse order, and this ID comes back as a string although it was sent
  // as a number.
  sendMessage({ type: '1005', code: '0', info: { callbackid: '2' }, data: { networktype: '1' } });
  // With a code other than "0", `toReply` drops the data, so `power` doesn't reach the caller.
  sendMessage({ type: '1006', code: '3', info: { callbackid: 1 }, data: { power: '50' } });
  expect(await net).toEqual({ code: '0', networktype: '1' });
  expect(await battery).toEqual({ code: '3' });
  // Callback 2 is already used up. The message still has an ID, so it isn't announced as a push
  // message either.
  sendMessage({ type: '1005', code: '0', info: { callbackid: 2 }, data: {} });
  expect(pushes).toEqual([]);
});

test('announces push messages from the native shell and drops malformed ones', () => {
  sdk.getIOSBuDan();
  expect(sent).toEqual([['doAndroidMessage', '3000', '']]);
  sendMessage({ type: '3002', code: '0', data: { orderId: '7' } });
  // `null` parses without an error and has the type "object", but it is dropped like the others.
  for (const broken of ['{', '', '"text"', 'null']) sendMessage(broken);
  expect(pushes).toEqual([{ type: '3002', code: '0', data: { orderId: '7' } }]);
});

test('an error in a callback is logged and doesn’t reach the native shell', () => {
  sdk.CallSDK('2008', {}, () => {
    throw new Error('broken');
  });
  sendMessage({ type: '2008', code: '0', info: { callbackid: 1 } });
  expect(log.write).toHaveBeenCalledWith('error', expect.arrayContaining([new Error('broken')]));
});

test('returns the immediate responses of the native shell, and treats an empty one as a failure', () => {
  env.os = 'ios';
  // Only this command gets a response; the two others below fail because theirs is empty.
  responses[2001] = { type: '2001', code: '0', data: { loginList: ['1', '2'] } };
  expect(sdk.getLoginList()).toEqual({ code: '0', loginList: ['1', '2'] });
  expect(sdk.getRegistID()).toEqual({ code: '1' });
  expect(sdk.splashAdvertPlay({ slotId: '1', sceneId: '2' })).toBe(false);
  expect(sent[0]).toEqual(['callSDKMethod:withJsonString:', '2001', '']);
});

test('without a native shell, commands succeed at once and return no data', async () => {
  Object.assign(env, { native: false, os: 'mac' });
  expect(await sdk.askStartInfo()).toEqual({ code: '0' });
  expect(sdk.getYybPayData()).toEqual({ code: '0' });
  expect(await sdk.GC_SetVoiceMode()).toBe(true);
  env.os = 'windows';
  // `askStartInfo` checks for Windows itself, before any command is sent.
  expect(await sdk.askStartInfo()).toBeNull();
  expect(sent).toEqual([]);
});

test.each([
  [0, 1],
  [0.555, 55],
  [1.5, 100],
])('a speaker volume of %d is sent to the native shell as %d', (speakVolume, level) => {
  sdk.GC_SetspeakVolume({ speakVolume });
  expect(sent).toEqual([['doAndroidMessage', '9011', { speakVolume: level }]]);
});

test.each([
  ['https://a.b.cn/x/y?z=1', '443', 'https://10.0.0.1:8080/x/y?z=1'],
  ['wss://a.b.cn:9001/ws', '9001', 'wss://10.0.0.1:8080/ws'],
])('the native shell can redirect %s to another host', (url, port, target) => {
  const { scheme, domain, port: ownPort, path } = sdk.getUrlMeta(url)!;
  // Without a response there is no `status`, so the URL stays as it was. The default port 443 is
  // sent to the shell but not added to the URL.
  expect(sdk.getGreatWallUrl(scheme, domain, ownPort, path)).toBe(url);
  expect(sent[0]![2]).toEqual({ host: 'a.b.cn', port });
  responses[7002] = { type: '7002', code: '0', data: { status: '1', host: '10.0.0.1', port: '8080' } };
  expect(sdk.getGreatWallUrl(scheme, domain, ownPort, path)).toBe(target);
  // No port was passed in, so the redirected port 8080 is left out.
  expect(sdk.getNewHost('a.b.cn')).toMatchObject({ host: '10.0.0.1', port: '' });
  expect(sdk.getUrlMeta('https://a.b.cn')).toBeNull();
});
