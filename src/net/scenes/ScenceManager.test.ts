/*
 * Drives the scene manager with a virtual clock and a stubbed `hub`, and checks in which order the
 * player would see and hear things. The stubs and the two event listeners append strings to
 * `seen`, so one array comparison covers both content and order. Scenes are registered with the
 * real `app`, so a test can also ask which scene is open. Many scene changes are started with
 * `void` and then driven by `time.pass`, because awaiting them directly would wait for a clock
 * that nobody moves. The session is shared by the tests, so `beforeEach` resets the fields that
 * decide the path.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { D } from '../../core/config/D.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { setSession } from '../../demo/setSession.ts';
import { app } from '../../engine/app.ts';
import { files } from '../../engine/assets/files.ts';
import { type Stop, setClock, VirtualClock } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { Node } from '../../engine/Node.ts';
import { hub } from '../../hub.ts';
import { ScenceManager } from './ScenceManager.ts';

const EVENTS = [EventName.on_reJoin_hall, EventName.on_gold_to_hall];
/**
 * The functions are stored so that `afterEach` can remove the same ones. They read `seen` when an
 * event arrives, so they write to the array of the current test.
 */
const listeners = EVENTS.map((name) => [name, (...args: unknown[]) => seen.push([name, ...args].join(' '))] as const);
/** Windows, sounds and events in the order in which they occurred. */
let seen: string[];
/**
 * Names of the windows that were opened through `getUiFrm`. Once `UiHallMain` is in here,
 * returning to the hall takes the path for a hall that is already loaded.
 */
let loaded: Set<string>;
/**
 * The stubs never add to this set. A test that needs a visible window adds its name by hand.
 */
let visible: Set<string>;
/**
 * The OK callback of the last dialog. Calling it is like tapping OK, and null means that nothing
 * was asked.
 */
let question: (() => void) | null;
/**
 * What `getBundle` resolves to. With null, `enter_game` offers a restart before it shows the
 * loading window.
 */
let bundle: object | null;
let time: VirtualClock;
let scenes: ScenceManager;
let stopFrames: Stop;

/** A stub of a window that records the calls it receives. */
function form(name: string): any {
  return {
    isValid: true,
    // Arguments are recorded as JSON, which is why the expected texts of the loading window
    // contain quotation marks.
    show: (...args: unknown[]) => seen.push([name, ...args.map((arg) => JSON.stringify(arg))].join(' ')),
    hide: () => seen.push(`${name} hidden`),
    update_progress: (part: number) => seen.push(`${name} ${part}`),
    // The requested delay is ignored. One millisecond is enough to put the callback after the
    // music that `openHall` starts synchronously.
    scheduleOnce: (run: () => void) => time.after(1, run),
    setOkClickListener: (ok: () => void) => (question = ok),
  };
}
/**
 * Methods that the stub lacks do nothing. `then` has to be the exception: if it were a function,
 * resolving a promise with this window would call it and wait forever.
 */
const completeForm = (name: string) =>
  new Proxy(form(name), { get: (own, key) => own[key] ?? (key === 'then' ? null : () => {}) });

beforeEach(async () => {
  vi.spyOn(log, 'write').mockReturnValue();
  for (const [name, listener] of listeners) eventMananger.AddListener(name, listener);
  seen = [];
  loaded = new Set();
  visible = new Set();
  question = null;
  bundle = {};
  time = setClock(new VirtualClock());
  stopFrames = app.run();

  // `openHall` hides the first node and covers the hall with the second. It skips nodes that it
  // can't find, so without these there would be nothing to check.
  const fill = (_root: Node, canvas: Node) => {
    for (const name of ['bgground', 'hallbg']) canvas.add(new Node(name));
  };

  app.registerScene('hall', { fill });
  app.registerScene('gamemain_hzxl', { fill: () => {} });
  app.registerScene('gamemain_c10ttl', { fill: () => {} });
  // With `packLoaded` at 0, the first table loads the bundle again. Without lobby parameters,
  // `enter_hall` leads to the hall itself.
  setSession({ packLoaded: 0, enterGoldMainParms: null, bfID: 0, isInThirdGame: false });

  const getUiFrm = (name: string, run?: (form: any) => void) => {
    run?.(completeForm(name));
    loaded.add(name);
  };

  // The functions read `bundle`, `loaded` and `visible` at the time of the call, so a test can
  // still change them after this setup.
  Object.assign(hub, {
    uiManager: {
      getUiFrm,
      getUiFrmPromise: async (name: string) => completeForm(name),
      get_loaded_ui: (name: string) => (loaded.has(name) ? completeForm(name) : null),
      getUIVisible: (name: string) => visible.has(name),
      hideAllUiFrm: () => seen.push('all hidden'),
    },
    assetHelper: { getBundle: vi.fn(async () => bundle), load_res: vi.fn(async () => null) },
    AudioHelper: {
      Self: { setBGMVolume: (to: number) => seen.push(`music ${to}`), playBGM: (name: string) => seen.push(name) },
    },
    activityService: { reportActionDone: vi.fn() },
    activityManager: { checkReturnRoomActList: () => seen.push('returned') },
    miniGame: { hideBanner: () => {} },
    loginService: { switchAccount: (reset: boolean) => seen.push(`signed out ${reset}`) },
    userManager: { getLocalUserData: () => ({ eff_paizhuo: 800 }), showNextFun: () => seen.push('popups') },
    UiToast: { showToast: (text: string) => seen.push(text) },
  });
  scenes = new ScenceManager();
});
afterEach(async () => {
  stopFrames();
  for (const [name, listener] of listeners) eventMananger.RemoveListener(name, listener);
  vi.restoreAllMocks();
});

test('the picture over the hall disappears after a second, and returning to a hall that is already loaded sends `on_reJoin_hall`', async () => {
  void scenes.enter_hall();
  await time.pass(0);

  const { canvas } = app.scene;
  expect([canvas.child('bgground')!.active, canvas.child('hallbg')!.active]).toEqual([false, true]);
  await time.pass(1200);
  expect(canvas.child('hallbg')!.active).toBe(false);
  // `UiHallMain` is loaded by now, so `ready` comes before the music, and the event carries the
  // `false` that is passed here.
  void scenes.enter_hall(() => seen.push('ready'), false);
  await time.pass(10);

  const rest = ['back', 'music 1', 'uiClickAnim'];
  expect(seen).toEqual([
    'UiHallMain',
    ...rest,
    'on_gold_to_hall',
    'UiHallMain',
    'ready',
    ...rest,
    'on_reJoin_hall false',
  ]);
});

// Game 4148 is the battle room: it has its own lobby window and skips the check for activities, so
// `returned` is missing.
test.each([
  [4148, ['UiGoldMain_other {"game_id":4148}', 'popups']],
  [4064, ['UiGoldMain {"game_id":4064}', 'popups', 'returned']],
])('returning from a table reopens the lobby of game %i and plays the music of the hall', async (game_id, expected) => {
  setSession({ enterGoldMainParms: { game_id } });
  void scenes.enter_hall();
  await time.pass(10);
  expect(seen.slice(0, expected.length + 1)).toEqual([...expected, 'back']);
});

// `enter_game` pauses for 500 ms before it preloads the scene. At 499 ms the flag is still set,
// and one millisecond later the table is open.
test('a table loads behind the loading window, and its bundle is loaded only once', async () => {
  void scenes.enter_game(4064);
  await time.pass(499);
  expect(globalData.isLoadGameScence).toBe(true);
  await time.pass(1);
  expect([scenes.getCurScence(), scenes.isInGamesceen(), globalData.isLoadGameScence]).toEqual([
    'gamemain_hzxl',
    true,
    false,
  ]);
  // The loading window isn't hidden here, because `loadScene` hides it only after a failure or a
  // timeout.
  expect(seen).toEqual(['UiHallLoading "努力加载中，请等待..."', 'bg_game_2', 'music 0.3']);

  // With a callback, the scene is only preloaded. `packLoaded` is now 1, so the second call skips
  // the bundle.
  const preloaded = vi.fn();
  void scenes.enter_game(4064, preloaded);
  await time.pass(500);
  expect(preloaded).toHaveBeenCalledOnce();
  expect(hub.assetHelper.getBundle).toHaveBeenCalledOnce();
});

test('a waiting message is shown until the loading window has loaded', async () => {
  const showWaiting = (text: string) => {
    seen.push(text);
    return () => seen.push('message hidden');
  };
  hub.UiWaiting = { showWaiting } as never;
  // The loading window now takes 3000 ms to arrive. After 1000 ms only the waiting message may be
  // there, and after 2000 more the window replaces it.
  hub.uiManager.getUiFrmPromise = ((name: string) =>
    new Promise((done) => time.after(3000, () => done(completeForm(name))))) as never;

  void scenes.enter_game(4064);
  await time.pass(1000);
  expect(seen).toEqual(['请稍候...']);
  await time.pass(2000);
  expect(seen.slice(1)).toEqual(['message hidden', 'UiHallLoading "努力加载中，请等待..."']);
});

test('a newer scene change cancels a table that is still loading', async () => {
  const filled = vi.fn();
  // Registers the scene again with a spy, which counts how often the table is really built.
  app.registerScene('gamemain_hzxl', { fill: filled });
  void scenes.enter_game(4064);
  // At 400 ms the first call is still in its pause of 500 ms. The second call makes it outdated,
  // so it gives up at 500 ms and only the second builds the table, at 900 ms.
  await time.pass(400);
  // After a dropped connection the login opens the same table again.
  void scenes.enter_game(4064);
  await time.pass(1000);
  expect(filled).toHaveBeenCalledOnce();
  await scenes.enter_hall();
  void scenes.enter_game(4064);
  await time.pass(100);
  // Signing out must clear the loading flag itself, because the cancelled `enter_game` returns
  // without touching it.
  scenes._enter_loginMain();
  await time.pass(1000);
  expect([filled.mock.calls.length, scenes.getCurScence(), globalData.isLoadGameScence]).toEqual([1, 'hall', false]);
});

test('offers a restart if a table’s bundle fails to load, and reports a game without a scene as not open yet', async () => {
  bundle = null;
  app.restart = vi.fn();
  hub.dovImageCache = { clear: () => {} } as any;
  await scenes.enter_game(4064);
  question!();
  expect(app.restart).toHaveBeenCalled();
  // The counter stays at 0 after a failure, so the next attempt requests the bundle again.
  expect(globalData.packLoaded).toBe(0);
  bundle = {};
  void scenes.enter_game(9999);
  await time.pass(500);
  expect(seen.slice(-2)).toEqual(['UiHallLoading hidden', '功能暂未开放,尽请期待!']);
  expect(globalData.isLoadGameScence).toBe(false);
});

test('shows how much of the tables has been downloaded, and offers a restart if the download fails', async () => {
  app.restart = vi.fn();
  // Half of the download fills 0.5 × 0.8 = 0.4 of the bar. The error then skips the preparation
  // and leads to the restart dialog, since the scene itself is known.
  vi.spyOn(files, 'downloadPart').mockImplementation(async (_part, onProgress) => {
    onProgress(0.5);
    throw new Error('no network');
  });
  void scenes.enter_game(4064);
  await time.pass(500);
  expect(seen.slice(1)).toEqual(['UiHallLoading 0.4', 'UiHallLoading hidden', 'UiHallTip']);
  question!();
  expect(app.restart).toHaveBeenCalledOnce();
});

test('offers a restart if a game never finishes loading, but only while connected', async () => {
  app.restart = vi.fn();
  app.registerScene('gamemain_slow', { prepare: () => new Promise(() => {}), fill: () => {} });
  setSession({ loginState: false });
  void scenes.enter_thirdGame('gamemain_slow');
  // The check at 30 s finds the player signed out and asks nothing. The next one, at 60 s, falls
  // into the second wait and finds them signed in.
  await time.pass(40_000);
  expect(question).toBeNull();
  setSession({ loginState: true });
  await time.pass(30_000);
  expect(seen.at(-2)).toBe('UiHallLoading hidden');
  question!();
  expect(app.restart).toHaveBeenCalledOnce();
});

test('offers a restart if a game fails to load', async () => {
  app.restart = vi.fn();
  app.registerScene('gamemain_mjxxl', { prepare: () => Promise.reject(new Error('gone')), fill: () => {} });
  question = null;
  void scenes.enter_thirdGame('gamemain_mjxxl');
  // Far less than the 30 s limit, so the question must come from the failure and not from the
  // timer.
  await time.pass(500);
  question!();
  expect(app.restart).toHaveBeenCalled();
  expect(globalData.isInThirdGame).toBe(false);
});

// The stubbed player wears item 800. A model is loaded only if that item has an entry and the room
// number is 0.
test.each([
  [0, { 800: { dressPrefab: 'desk_a' } }, 'desk_a'],
  [7, { 800: { dressPrefab: 'desk_a' } }, null],
  [0, {}, null],
])(
  'loads the player’s desk model only outside friend rooms (room %i) and if a skin has one (%j)',
  async (bfID, dresses, model) => {
    setSession({ bfID });
    D.itemDress = dresses;
    await scenes.load_desk_model();
    const addresses = vi.mocked(hub.assetHelper.load_res).mock.calls.map(([address]) => address);
    expect(addresses).toEqual(model ? [`ab_effect://desk_model/${model}`] : []);
  },
);

test('signing out at a table opens the login screen over the hall, not over the lobby that the player came from', async () => {
  await app.showScene('gamemain_hzxl');
  // These parameters would make `enter_hall` open the lobby. `_enter_loginMain` has to clear them
  // before it goes there.
  setSession({ enterGoldMainParms: { rule_ids: [2] } });
  loaded.add('uiLoginMain');
  expect(scenes.isInLoginScene()).toBe(false);
  scenes._enter_loginMain(false, () => seen.push('shown'));
  await time.pass(10);
  expect(scenes.isInHall()).toBe(true);
  expect(seen[0]).toBe('signed out false');
  expect(seen).toContain('UiHallMain');
  // `UiHallMain` wasn't loaded before, so the login screen opens from the scheduled callback,
  // after the hall's music has started.
  expect(seen.slice(-3)).toEqual(['all hidden', 'uiLoginMain', 'shown']);
  visible.add('uiLoginMain');
  expect(scenes.isInLoginScene()).toBe(true);
});

test('a game with its own scene can be left for a table or for the hall', async () => {
  // Unlike `enter_game`, this path has no pause for this scene, so it can be awaited without
  // moving the clock.
  await scenes.enter_thirdGame('gamemain_c10ttl', () => seen.push('loaded'));
  expect(seen.slice(-2)).toEqual(['loaded', 'c10_bgm']);
  expect(globalData.isInThirdGame).toBe(true);
  void scenes.enter_game(4064);
  await time.pass(500);
  expect(globalData.isInThirdGame).toBe(false);
  await scenes.enter_thirdGame('gamemain_c10ttl');
  scenes.exit_thirdGGame();
  await time.pass(10);
  expect([scenes.isInHall(), globalData.isInThirdGame]).toEqual([true, false]);
  // This scene isn't registered. The player stays in the hall, and the flag that was set at the
  // start is taken back.
  await scenes.enter_thirdGame('gamemain_none');
  expect([scenes.isInHall(), globalData.isInThirdGame]).toEqual([true, false]);
});
