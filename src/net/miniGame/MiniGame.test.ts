/*
 * Runs the real `MiniGame` against a fake `wx` object and checks both what reaches the platform
 * and what comes back to the game. Before a test starts, the fake is installed and `wake`
 * registers its handlers with it, so they end up among the recorded calls. A test then plays the
 * platform's part by taking a recorded handler out of `calls` and calling it. Events that the game
 * sends are collected separately in `received`. Tests that need a particular answer from the
 * platform add a function to `wx` first.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { app } from '../../engine/app.ts';
import { copyText } from '../../engine/clipboard.ts';
import { flushPromises, type Stop } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { MiniGame } from './MiniGame.ts';

/**
 * A copy taken before a test changes `env`, so that `afterEach` can put the values back.
 */
const plainEnv = { ...env };
const EVENTS = ['on_sys_show', 'on_sys_hide', 'on_banner_loaded', 'on_update_bgmusic', 'on_custom_shushu'] as const;
/**
 * These functions are created once, so that `RemoveListener` gets the same ones as `AddListener`.
 * They look up `received` when an event arrives and therefore write to the current test's array.
 */
const listeners = EVENTS.map((name) => [name, (...args: unknown[]) => received.push([name, ...args])] as const);
const place = { left: 1, top: 2, width: 3, height: 4 };
/** Arguments of all calls to the platform, by function name. */
let calls: Record<string, any[]>;
/**
 * The events sent during the test, in order, each as its name followed by its arguments.
 */
let received: unknown[][];
/**
 * The handlers behind the fake platform. They are looked up at the time of a call, so a test can
 * still add some after `wake` has run.
 */
let wx: any;
let game: MiniGame;
let stop: Stop;

/**
 * Returns a fake platform object whose functions record their arguments. The functions in `handlers` provide the
 * results.
 */
function fakeObject(handlers: object = {}): any {
  // Whatever name is read, the result is a function, so no platform function seems to be absent.
  // All fake objects record into the same `calls`: `calls.destroy`, for example, counts destroyed
  // banners and buttons together.
  return new Proxy(handlers as Record<string, any>, {
    get: (target, name: string) => (options: unknown) => {
      // Recorded before the handler runs, so a call counts even if its handler throws. Arguments
      // after the first aren't kept.
      calls[name] = [...(calls[name] ?? []), options];
      return target[name]?.(options);
    },
  });
}

beforeEach(() => {
  vi.spyOn(log, 'write').mockReturnValue();
  // This has to come before `wake`, whose calls to the platform are needed later, such as the one
  // to `onShow`.
  [calls, received] = [{}, []];
  env.miniGame = true;

  const button = fakeObject();
  wx = {
    getLaunchOptionsSync: () => ({ query: { a: '1' } }),
    // `wake` calls `onUpdateReady` on the result at once, so `undefined` wouldn't do here.
    getUpdateManager: () => fakeObject(),
    createOpenSettingButton: () => button,
    createUserInfoButton: () => button,
  };

  vi.stubGlobal('wx', fakeObject(wx));
  for (const [name, listener] of listeners) eventMananger.AddListener(name, listener);
  game = new MiniGame();
  stop = game.wake();
});
afterEach(() => {
  // Removes the scene listener and the clipboard writer, which are registered outside `game` and
  // would otherwise last into the next test.
  stop();
  for (const [name, listener] of listeners) eventMananger.RemoveListener(name, listener);
  Object.assign(env, plainEnv);
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

/**
 * Brings the game to the foreground with this query, through the handler that `wake` gave to the
 * platform.
 */
const show = (query = {}) => calls.onShow![0]({ query });

test('when the player returns to the game, the start parameters are updated before the waiting callbacks run, and `on_sys_show` is sent last', () => {
  expect(game.getStartQuery().query.a).toBe('1');

  const seen: string[] = [];
  for (const name of ['one', 'two']) game.addShareEvent(() => seen.push(`${name} ${game.getStartQuery().query.b}`));
  // Added last, so it runs first. The other two must still run after its error.
  game.addShareEvent(() => {
    throw new Error('broken');
  });

  game.addCollageEvent(() => seen.push('replaced'));
  game.addCollageEvent(({ query }) => seen.push(`page ${query.b}`));
  show({ b: '2' });
  // Adds nothing to `seen`, because callbacks are removed when they run. The event and the share
  // menu update do happen again.
  show({ b: '3' });
  expect(seen).toEqual(['two 2', 'one 2', 'page 2']);
  expect(received).toEqual([['on_sys_show'], ['on_sys_show']]);
  expect(calls.updateShareMenu).toHaveLength(2);
});

test('leaving the mini-game and returning to it is reported to the whole client, before rewards for sharing are claimed', () => {
  const seen: string[] = [];
  const stops = [app.hidden.on(() => seen.push('hidden')), app.shown.on(() => seen.push('shown'))];
  game.addShareEvent(() => seen.push('claimed'));
  calls.onHide![0]();
  show();
  for (const stopListening of stops) stopListening();
  expect(seen).toEqual(['hidden', 'shown', 'claimed']);
});

// The last column is the expected path. `a=1` comes from the launch options of the fake platform.
test.each([
  ['before the login keeps the invitation that has opened the game', true, '?a=1'],
  ['after the login doesn’t follow the invitation again', false, undefined],
])('a restart %s', (_, isInLoginScene, path) => {
  Object.assign(hub, { scenceManager: { isInLoginScene: () => isInLoginScene } });
  game.restart();
  expect(calls.restartMiniProgram).toEqual([{ path }]);
});

test('the query of a shared link isn’t percent-encoded', () => {
  game.share({ title: 't', imageUrl: 'u', query: { a: 1, b: 'x y' } });
  expect(calls.shareAppMessage).toEqual([
    { title: 't', imageUrl: 'u', imageUrlId: '', query: 'a=1&b=x y', toCurrentGroup: false },
  ]);
  game.onShareAppMessage(() => ({ query: { c: 3 } }));
  expect(calls.onShareAppMessage![0]()).toMatchObject({ query: 'c=3' });
});

// The columns after the title are the outcomes of successive `show` calls, the `isEnded` value
// sent on closing (`undefined` if no video appears), and the expected result.
test.each<[string, (boolean | 'fail')[], boolean | undefined, number]>([
  ['reports a video advertisement that was watched to the end', [true], true, 2],
  ['reports a video advertisement that was closed early', ['fail', true], false, 1],
  ['reports no advertisement if the video fails twice', ['fail', 'fail'], undefined, 0],
])('%s', async (_, shows, isEnded, expected) => {
  const video = fakeObject({
    show: async () => shows.shift() === 'fail' && Promise.reject('no video'),
    load: async () => {},
  });
  wx.createRewardedVideoAd = () => video;

  const results: number[] = [];
  // The platform uses one object for all videos.
  for (const round of [1, 2]) {
    // `show` consumes the list, so a copy is kept to give the second round the same outcomes.
    const left = [...shows];
    game.playRewardVideoAd(9, 'adunit-1', (result) => results.push(result));
    await flushPromises();
    // Index 0 in both rounds: the listener from the first round must also deliver the second
    // result.
    if (isEnded !== undefined) calls.onClose![0]({ isEnded });
    expect(results).toHaveLength(round);
    shows = left;
  }

  expect(results).toEqual([expected, expected]);
  expect(received.at(-1)).toEqual(['on_custom_shushu', 'c_ad_end', { scene_type: 9, isend: expected }]);
});

test('every request for a video advertisement gets a result, even if another one follows before it has loaded', async () => {
  // Settles the `show` calls by hand, in order: with an error the call fails, without one it
  // succeeds.
  const loads: ((error?: string) => void)[] = [];
  const show = () => new Promise<void>((done, fail) => loads.push((error) => (error ? fail(error) : done())));
  wx.createRewardedVideoAd = () => fakeObject({ show, load: () => Promise.reject('none') });

  const results: string[] = [];
  for (const name of ['first', 'second'])
    game.playRewardVideoAd(9, 'adunit-1', (result) => results.push(`${name} ${result}`));
  // Both videos must have been asked to show by now, as nothing has been awaited yet. The first
  // fails while the second is pending, and each callback must get its own result.
  loads[0]!('too slow');
  loads[1]!();
  await flushPromises();
  calls.onClose!.at(-1)({ isEnded: true });
  expect(results).toEqual(['first 0', 'second 2']);
});

test('a new advertising banner appears at the bottom and replaces the previous one', () => {
  app.screen = { width: 800, height: 400 };
  wx.createBannerAd = () => fakeObject();
  for (const adUnitId of ['a', 'b']) game.addBanner({ adUnitId, width: 300, height: 100 });
  // Centred and flush with the bottom: (800 - 300) / 2 = 250 and 400 - 100 = 300.
  expect(calls.createBannerAd![1].style).toEqual({ left: 250, top: 300, width: 300, height: 100 });
  expect(calls.destroy).toHaveLength(1);
  // Creating a banner isn't enough for the event; it follows when the platform reports that the
  // banner has loaded.
  expect(received).toEqual([]);
  calls.onLoad![1]();
  expect(received).toMatchObject([['on_banner_loaded', [expect.anything()]]]);
});

test('creating the mini-game platform’s user info button again replaces it, while its settings button is reused', () => {
  for (const left of [1, 2]) {
    game.initUserInfoBtn_wechat(() => {}, { ...place, left });
    game.createOpenSettingButton(() => {}, place);
  }

  expect(calls.createUserInfoButton!.map(({ style }) => style.left)).toEqual([1, 2]);
  expect(calls.destroy).toHaveLength(1);
  expect(calls.createOpenSettingButton).toHaveLength(1);
  // Two listeners for the user info buttons and two for the settings button, which gets another
  // one although it is reused.
  expect(calls.onTap).toHaveLength(4);
});

test('the mini-game platform’s buttons are hidden when the scene changes', () => {
  game.initUserInfoBtn_wechat(() => {}, place);
  game.showUserinfoBtn_wechat();
  expect(calls.hide).toBeUndefined();
  app.sceneChanged.emit('hall');
  expect(calls.hide).toHaveLength(1);
});

test.each<[string, object | null, object | null]>([
  [
    'returns the player’s position together with its address',
    { regeocode: { addressComponent: { city: '武汉市', citycode: 27, adcode: '420111' } } },
    { longitude: '114.3', latitude: '30.5', city: '武汉市', cityCode: '27', adCode: '420111' },
  ],
  ['returns null instead of the player’s position if the address of that position can’t be found', null, null],
])('%s', async (_, reply, expected) => {
  wx.getFuzzyLocation = ({ success }: any) => success({ longitude: 114.3, latitude: 30.5 });
  hub.httpHelper = { request: async () => reply } as any;
  const position = await game.getGps();
  // The coordinates and the city code arrive as numbers and must be returned as text.
  if (expected) expect(position).toMatchObject(expected);
  else expect(position).toBeNull();
});

test('when the mini-game platform refuses a request, the callback gets null', () => {
  const answers: unknown[] = [];
  const fail = (options: any) => options.fail('no');
  Object.assign(wx, { requestSubscribeMessage: fail, openCustomerServiceConversation: fail });
  game.requestSubscribeMessage({ tmplIds: ['x'] }, (answer) => answers.push(answer));
  game.openCustomerServiceConversation({ callback: (answer) => answers.push(answer) });
  expect(answers).toEqual([null, null]);
});

test.each(['success', 'fail'])('copying a text through the platform reports the result: %s', async (outcome) => {
  // Calls either the `success` or the `fail` option, which settles the promise of the clipboard
  // writer installed by `wake`.
  wx.setClipboardData = (options: any) => options[outcome]({});
  expect(await copyText(Promise.resolve('x'))).toBe(outcome === 'success');
  expect(calls.setClipboardData).toMatchObject([{ data: 'x' }]);
});

test('a function that the player’s version of the platform doesn’t have reports a failure', () => {
  // A plain object, because the usual fake would answer to these names too.
  vi.stubGlobal('wx', {});
  const fail = vi.fn();
  game.openChannelsLiveCollection({ openIds: [''], fail });
  // Without a `fail` option, the missing function must not cause an exception.
  game.startGameLive({});
  expect(fail).toHaveBeenCalledOnce();
});

test('the mini-game functions do nothing on other platforms', async () => {
  env.miniGame = false;

  // A new object is needed, since `beforeEach` has already woken `game` as a mini-game. The fake
  // `wx` is still there, so the setting in `env` alone has to prevent the calls.
  const otherGame = new MiniGame();
  otherGame.wake();
  otherGame.addShareEvent(() => {});
  otherGame.hideBanner();
  otherGame.openChannelsLive({ finderUserName: 'sph1' });
  expect(otherGame.isMiniGame).toBe(false);
  expect(otherGame.getStartQuery()).toEqual({ query: {} });
  expect(await otherGame.getGps()).toBeNull();
  expect(calls.openChannelsLive).toBeUndefined();
});
