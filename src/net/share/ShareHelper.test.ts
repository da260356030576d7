/*
 * Checks what `ShareHelper` hands over on different platforms, and which result it reports to the
 * caller. The mini-game platform, the native shell and the clipboard are stubs that write to
 * `shared`, while `toasts` and `results` collect messages and result codes. The server's answer
 * comes from `reply`, which a test changes before it starts sharing. `app.shown.emit()` plays the
 * player's return to the game, on which a successful share depends.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { D } from '../../core/config/D.ts';
import { Base64Util } from '../../core/text/Base64Util.ts';
import { setSession } from '../../demo/setSession.ts';
import { app } from '../../engine/app.ts';
import { clipboard } from '../../engine/clipboard.ts';
import { flushPromises, type Stop, setClock, VirtualClock } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { ShareHelper } from './ShareHelper.ts';
import { share_result } from './SharePointType.ts';

/**
 * A copy of the values, because the tests write to `env` itself and `afterEach` has to put them
 * back.
 */
const plainEnv = { ...env };
const link = { url: 'https://a.cn/s', title: '来打牌吧', type2: 1, icon: 'https://a.cn/i.png', content: '三缺一' };
let time: VirtualClock;
let helper: ShareHelper;
let stop: Stop;
let toasts: string[];
/** Everything that was passed to the mini-game platform, the native shell or the clipboard, in order. */
let shared: unknown[];
let results: number[];
/**
 * Undefined lets sharing on the native shell go ahead. The WeChat case sets a list for which the
 * player is asked to install the app.
 */
let loginList: string[] | undefined;
let reply: object | null;

beforeEach(() => {
  time = setClock(new VirtualClock());
  vi.spyOn(log, 'write').mockReturnValue();
  setSession({ myUid: 500001, loginState: false });
  [toasts, shared, results, loginList] = [[], [], [], undefined];
  reply = { status: 0, data: { ...link } };
  // Place 3 lists two images, but only image 1 has an entry below, so the expected card shows
  // `u1`. Place 4 has no entry at all.
  D.SharePoint = { 3: { image_id: [1, 2], title_id: [7] } };
  D.image = { 1: { image_url: 'u1', image_number: 'n1' } };
  D.title = { 7: { title: '来玩' } };
  Object.assign(hub, {
    UiToast: { showToast: (text: string) => toasts.push(text) },
    httpHelper: { getForm: () => ({ apkId: 201 }), request: async () => reply },
    GSdkHelper: {
      getLoginList: () => ({ code: '0', loginList }),
      sdkShare: async (share: object) => shared.push(share),
    },
    miniGame: {
      onShareAppMessage: () => {},
      onShareTimeline: () => {},
      addShareEvent: (callback: () => void) => shared.push(callback),
      share: (share: object) => shared.push(share),
    },
    shellPictures: { readScreen: () => null, writablePath: '' },
  });

  // The text can be a promise, so it is recorded only once the link is known. If the promise
  // fails, `shared` stays empty.
  vi.spyOn(clipboard, 'write').mockImplementation(async (text) => void shared.push(await text));
  helper = new ShareHelper();
  stop = helper.wake();
});
afterEach(() => {
  stop();
  Object.assign(env, plainEnv);
  vi.restoreAllMocks();
});

/**
 * Sets the platform before sharing from place 7, then gives the request for the link a second to
 * finish.
 */
async function share(platform: Partial<typeof env>): Promise<void> {
  Object.assign(env, platform);
  void helper.tryShare(7, (result) => results.push(result));
  await time.pass(1000);
}

test('a shared chat card contains the inviting player and the place it was shared from', () => {
  env.miniGame = true;

  const onReturn = () => {};
  const query = { bf_pwd: '123456' };

  helper.doShare(3, query, onReturn);
  // The inviter and the place are added to the caller's own object, as strings, next to the room
  // password.
  expect(query).toEqual({ bf_pwd: '123456', inviteUid: '500001', invitePosition: '3' });
  expect(shared).toEqual([onReturn, { imageUrl: 'u1', imageUrlId: 'n1', title: '来玩', query, shareScene: 0 }]);
  helper.doShare(4, {}, onReturn);
  // Without a configuration for place 4, neither the callback nor a card is passed on, so the
  // count stays at 2.
  expect(shared).toHaveLength(2);
  expect(helper.getShareConfig(3, {}, '冠军')?.title).toBe('冠军');
});

/**
 * The place goes into the link as encoded JSON. The 7 is the one that `share` passes to
 * `tryShare`.
 */
const extra = Base64Util.base64_encode('{"t":"7"}');
const ownParameters = `apkId=201&userId=500001&extra=${extra}&t=1`;

test('the native shell shares the player’s own link, and returning to the game counts as success', async () => {
  await share({ native: true, os: 'android' });

  const { title, content: text, icon: imageUrl } = link;
  const url = `https://a.cn/s?${ownParameters}`;

  expect(shared).toEqual([{ title, text, imageUrl, url, contentType: '1', shareType: '1' }]);
  // Handing the link to the shell isn't a success yet. The first return reports it, and the second
  // must not report it again.
  expect(results).toEqual([]);
  app.shown.emit();
  app.shown.emit();
  expect(results).toEqual([share_result.success]);
});

test('a native shell that can’t take screenshots copies the link instead', async () => {
  // This type needs a screenshot, but the stubbed `readScreen` returns null, so the link ends up
  // on the clipboard.
  reply = { status: 0, data: { ...link, type2: 4 } };
  await share({ native: true, os: 'android' });
  app.shown.emit();
  expect([shared, toasts]).toEqual([[`https://a.cn/s?${ownParameters}`], ['链接已复制，快去分享给好友吧！']]);
  expect(results).toEqual([share_result.success]);
});

test.each<[string, Partial<typeof env>]>([
  ['a browser', { native: false }],
  ['the app on a desktop', { native: true, os: 'windows' }],
])('in %s the link is copied to the clipboard', async (_, platform) => {
  // This link already has a query, so the player's parameters must follow with `&` instead of `?`.
  reply = { status: 0, data: { ...link, url: 'https://a.cn/s?a=1' } };
  await share(platform);
  expect(shared).toEqual([`https://a.cn/s?a=1&${ownParameters}`]);
  expect(toasts).toEqual(['链接已复制，快去分享给好友吧！']);
  app.shown.emit();
  expect(results).toEqual([share_result.success]);
});

test('copying begins with the tap, because browsers refuse it once the link has loaded', async () => {
  reply = null;
  void helper.tryShare(7, (result) => results.push(result));
  // No time has passed and the link isn't there yet, so `write` must have been called with a text
  // that is still pending.
  expect(clipboard.write).toHaveBeenCalledOnce();
  await time.pass(1000);
  expect([shared, toasts, results]).toEqual([[], ['分享失败!'], [share_result.not_config]]);
});

test.each<[string, () => void, string, number[]]>([
  ['WeChat', () => (loginList = ['2', '3']), '请安装微信应用后，再次分享', []],
  [
    'nothing is shared if the request for the link gets no response',
    () => (reply = null),
    '分享失败!',
    [share_result.not_config],
  ],
  [
    'nothing is shared if the server returns no link',
    () => (reply = { status: 3 }),
    '获取分享配置失败!',
    [share_result.not_config],
  ],
])('%s', async (_, removePart, toast, expected) => {
  removePart();
  await share({ native: true, os: 'android' });
  await flushPromises();
  // Returning to the game after a failed attempt must not add a success to `results`.
  app.shown.emit();
  expect([shared, toasts, results]).toEqual([[], [toast], expected]);
});
