/*
 * Drives `AdHelper` and `ThirdAdvertHelper` together against a fake shell in `hub`, on a virtual
 * clock. A request goes through `watchAd`, the fake `advertPlay` records the ID it is given, and
 * `sendCode` returns that ID with the shell's codes, which reach the helper as an event. The
 * module's variables are both the controls of the fakes (`loadCode`, `owned`) and the record of
 * what happened (`results`, `toasts`, `volumes`), so `beforeEach` has to reset them before a test
 * makes its first request.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AppConfig } from '../../core/config/AppConfig.ts';
import { D } from '../../core/config/D.ts';
import { AdResult } from '../../core/constants/AdResult.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { type Stop, setClock, VirtualClock } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { AdHelper } from './AdHelper.ts';
import { AdSceneType } from './AdSceneType.ts';
import { ThirdAdvertHelper } from './ThirdAdvertHelper.ts';

const plainEnv = { ...env };
const { ad_9 } = AdSceneType;
const { NONE, CLOSED, WATCHED } = AdResult;
const report = (name: string) => reported.push(name);
let time: VirtualClock;
let stop: Stop;
let results: number[];
let toasts: string[];
let reported: string[];
/** The shell's response when an advertisement is loaded; undefined if it doesn't respond. */
let loadCode: string | undefined;
let played: string[];
let volumes: number[];
let owned: number;

beforeEach(() => {
  // The virtual clock has to be in place before a request starts timers. The limits of 30 and 300
  // seconds then pass only when a test moves the time.
  time = setClock(new VirtualClock());
  vi.spyOn(log, 'write').mockReturnValue();
  Object.assign(env, { native: true, os: 'android' });
  AppConfig.channelId = 201;
  D.adConfig = { 201009: { ad_id: 77 as never, ad_scene: '5', scene_type: ad_9, minigameadv_off: 1 } };
  // Three failed loads within 300 seconds earn the reward. Row 25 is the one that `countFailure`
  // reads; without it, failures wouldn't be counted.
  D.Client_Config = { 25: { globalArry: [300, 3] } };
  D.itemList = { 40: { itemId: 40, itemType: 40, itemName: '免广告卡' } };
  [results, toasts, reported, played, volumes, loadCode, owned] = [[], [], [], [], [], '0', 0];

  const thirdAdvertHelper = new ThirdAdvertHelper();
  Object.assign(hub, {
    thirdAdvertHelper,
    userBagManager: { getValidItemCountById: () => owned },
    UiToast: { showToast: (text: string) => toasts.push(text) },
    AudioHelper: { Self: { setBGMVolume: (volume: number) => volumes.push(volume) } },
    msgHelper: { setKeepalive: async () => {}, send_keepalive: () => {} },
    GSdkHelper: {
      // Without a `loadCode`, the promise never settles, like a shell that doesn't answer.
      advertLoad: () => new Promise((done) => loadCode && done({ code: loadCode })),
      advertPlay: (_request: object, id: string) => played.push(id),
    },
  });

  stop = thirdAdvertHelper.wake();
  eventMananger.AddListener(EventName.on_custom_shushu, report);
});
afterEach(() => {
  // A new helper numbers its advertisements from `ThirdAdvertHelper_1` again. One that kept
  // listening would therefore react to the messages of the next test.
  stop();
  eventMananger.RemoveListener(EventName.on_custom_shushu, report);
  Object.assign(env, plainEnv);
  vi.restoreAllMocks();
});

/** Requests an advertisement, and then makes the shell send the given codes about it. */
async function watchAd(...codes: string[]): Promise<void> {
  new AdHelper().playAd(ad_9, (result) => results.push(result));
  // Loading and the announcement before playing are asynchronous. Until they are done, `played`
  // lacks the new ID, and the codes wouldn't reach this advertisement.
  await time.pass(0);
  for (const code of codes) sendCode(code);
}

function sendCode(code: string): void {
  eventMananger.sendEvent(EventName.on_platform_msg, { type: '6002', code, info: { advertcallid: played.at(-1) } });
}

test.each<[string, string[], number, string[]]>([
  ['an advertisement that is watched to the end earns the reward', ['0', '7', '9'], WATCHED, []],
  [
    'an advertisement that is closed early earns no reward, and the player sees a message',
    ['0', '9'],
    CLOSED,
    ['广告观看失败'],
  ],
  [
    'an advertisement that fails to play earns no reward, and the player sees a message',
    ['1'],
    NONE,
    ['当前暂无可用的广告，请稍后再试!!!', '广告观看失败'],
  ],
])('%s', async (_, codes, result, texts) => {
  await watchAd(...codes);
  // A message after the end still sets the volume, but `end` ignores it because the advertisement
  // no longer runs, so the result isn't reported twice.
  sendCode('9');
  expect([results, toasts]).toEqual([[result], texts]);
  expect(volumes.at(-1)).toBe(1);
  expect(reported[0]).toBe('c_ad_request');
});

test.each<[string, string | undefined, string[], number]>([
  ['while an advertisement loads', undefined, [], NONE],
  ['before an advertisement plays', '0', [], NONE],
  ['while an advertisement plays', '0', ['0'], CLOSED],
  ['after an advertisement earned the reward', '0', ['0', '7'], WATCHED],
])('a shell that stops responding %s doesn’t block later ones', async (_, response, codes, result) => {
  loadCode = response;
  await watchAd(...codes);
  // A second request fails immediately while the first one is still running.
  await watchAd();
  expect(results).toEqual([NONE]);
  // This covers the longest wait: 30 seconds until the start, or 300 seconds once the shell has
  // sent '0'.
  await time.pass(300_000);
  expect(results).toEqual([NONE, result]);
  loadCode = '0';
  await watchAd('0', '7', '9');
  expect(results).toEqual([NONE, result, WATCHED]);
});

test('if three advertisements fail to load within the time limit, the player gets the reward anyway', async () => {
  loadCode = '1';
  await watchAd();
  await time.pass(299_000);
  await watchAd();
  // The first failure started the 300 seconds, so at 299 + 1 seconds the count of 2 falls back to
  // 0. The next three failures count 1, 2, 3, and only the last reaches the limit.
  await time.pass(1000);
  for (let i = 0; i < 3; i++) await watchAd();
  expect(results).toEqual([NONE, NONE, NONE, NONE, WATCHED]);
  expect(reported.at(-1)).toBe('c_ad_frocesuccess');
});

test('a player who owns the item for skipping advertisements gets the reward without watching, unless the place in the game doesn’t allow skipping', async () => {
  owned = 1;
  await watchAd();
  expect([results, played]).toEqual([[WATCHED], []]);
  D.adConfig[201009]!.minigameadv_off = 0;
  // The code '9' without a '7' before it gives `CLOSED`, which shows that the advertisement really
  // played and wasn't skipped.
  await watchAd('9');
  expect(results).toEqual([WATCHED, CLOSED]);
});

test.each<[string, object, number]>([
  ['a browser has no advertisements', { native: false, testBuild: false }, NONE],
  ['a test build grants the reward without playing an advertisement', { native: false, testBuild: true }, WATCHED],
])('%s', async (_, platform, result) => {
  Object.assign(env, platform);
  await watchAd();
  expect(results).toEqual([result]);
});

test('the mini-game platform plays its own advertisements', async () => {
  Object.assign(env, { native: false, miniGame: true });
  AppConfig.default_apkid = 201;

  const playRewardVideoAd = vi.fn();
  hub.miniGame = { playRewardVideoAd } as any;
  await watchAd();
  // A prefix that the table already contains must not be added twice.
  D.adConfig[201009]!.ad_id = 'adunit-8';
  await watchAd();
  expect(playRewardVideoAd.mock.calls.map(([, unit]) => unit)).toEqual(['adunit-77', 'adunit-8']);
});
