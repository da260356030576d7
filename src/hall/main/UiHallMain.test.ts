/*
 * Runs the hall's main screen against stubbed services and a virtual clock. Before each test, a
 * new hall is built from the layout, initialized and shown. The tests then change the player, the
 * feature switches or the configuration tables, send events or tap buttons, and check the
 * resulting nodes. Stubs write the calls they receive into one shared list, which shows what work
 * an event has caused. Some state, such as the session, outlives a test, so tests that change it
 * put it back themselves.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { resetScreen, tap } from '../../../testing/fakeFinger.ts';
import { FakeHall } from '../../../testing/fakeHall.ts';
import { D } from '../../core/config/D.ts';
import { onOffManager } from '../../core/config/OnOffManager.ts';
import type { OnOffKey } from '../../core/config/OnOffType.ts';
import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, EventUIBase } from '../../core/events/EventName.ts';
import type { EventKey } from '../../core/events/Events.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { setSession } from '../../demo/setSession.ts';
import { app } from '../../engine/app.ts';
import { flushPromises, setClock, VirtualClock } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import { Node } from '../../engine/Node.ts';
import { ScrollView } from '../../engine/widgets/ScrollView.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { COINS } from '../../services/player/items.ts';
import type { UserChange } from '../../services/player/UserData.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { closerOf } from '../../ui/kit/elements/closeOnTap.ts';
import { buildNode, fieldsOf } from '../../ui/kit/layout.ts';
import { downloadTable } from '../rooms/downloadTable.ts';
import { gameCard } from './cards.ts';
import { featureList } from './features.ts';
import { mainLayout } from './layout.ts';
import { UiHallMain } from './UiHallMain.ts';

// Vitest moves this call above the imports, so the hall gets the stub too and no table is really
// downloaded.
vi.mock('../rooms/downloadTable.ts', () => ({ downloadTable: vi.fn(async () => {}) }));

/**
 * The hall ignores changes of users other than its own, so `change` has to send the id of the
 * player who is logged in.
 */
const ME = 500001;
/**
 * Copied before a test changes the platform, so that the cleanup can put the original values back.
 */
const plainEnv = { ...env };
let time: VirtualClock;
let main: UiHallMain;
let player: Record<string, unknown>;
/** Names and arguments of all calls to stubbed helpers, in their order. */
let calls: string[];
/** Id of the room that the quick-start button leads to. */
let room: number;
/** Name of the window that is open in front of the hall. */
let openWindow: string;

/** Returns a stub that only records calls to its methods, except for what is in `known`. */
const recordCalls = (known: object = {}): any =>
  new Proxy(known, {
    // `checkStaticActive(5)` is recorded as 'checkStaticActive 5' and returns undefined. Any name
    // that isn't in `known` reads as a function, which is truthy, so plain values that the hall
    // reads, such as `last_roomid`, have to be listed there.
    get: (target, name: string) =>
      name in target ? Reflect.get(target, name) : (...args: unknown[]) => void calls.push([name, ...args].join(' ')),
    // Writes end up in `known`, where `get` finds them. This lets a test change a value later, for
    // example `canDuihuan`.
    set: (target, name, value) => Reflect.set(target, name, value),
  });
const send: typeof eventMananger.sendEvent = (name, ...args) => eventMananger.sendEvent(name, ...args);
const change = (prop: string) => send(EventName.on_user_change, { uid: ME, prop } as UserChange);

beforeEach(() => {
  // The clock is replaced before the hall exists, so that the timers it starts run on virtual
  // time.
  time = setClock(new VirtualClock());
  resetScreen();
  new FakeHall();
  [calls, room, openWindow] = [[], 1, ''];
  player = { name: '小明', account_level: 1, account_exp: 0, vip_level: 0 };
  D.roomRule = {
    1: { gameid: 4064, rulename: '血战', roomname: '新手场' },
    2: { rulename: '血战', roomname: '高手场' },
  } as any;
  // Level 2 needs 200 points and unlocks 1 and 3. The only game below has the `systemid` 3, so
  // it's locked at level 1.
  D.accountLevel = { 1: { level: 1, exp: 0 }, 2: { level: 2, exp: 200, funcUnlock: [1, 3], unlockDes: '比赛场' } };
  // Has to be set before `init`, which reads this table once to decide which games exist. Only the
  // game with number 8 gets a row.
  D.btnEntry = { 8: { goto: 8, systemid: 3 } };
  D.godBeastRoom = { 1: { roomid: 1, keyItemId: 1 } };

  const stopListening = onOffManager.wake();
  Object.assign(env, { browser: true, native: false });

  // Records the given name instead of the method's own, and without arguments:
  // `getUserDetailedInfo` appears as 'record', and `getMyTownBaseInfo` as 'town'.
  const recordAndReturn = (name: string, result: unknown) => async () => {
    calls.push(name);
    return result;
  };

  Object.assign(hub, {
    assetHelper: { load_res: async () => null },
    AudioHelper: {},
    BattleUtils: { numToTxtForM: String },
    scenceManager: { isInHall: () => true, setHallbgVisible: () => {} },
    storyGuideHelper: { isGuideIng: false },
    redPointHelper: recordCalls(),
    GRedSystem: recordCalls(),
    userBagManager: { getValidItemCountById: () => 0, getMySongJingCount: () => 0 },
    userManager: {
      // The stubs read `player` and `room` when they're called, so a test only has to change these
      // variables. The hall sees the new values at its next refresh.
      getLocalUserData: () => player,
      getMyHallUserInfo: async () => player,
      getUserDetailedInfo: recordAndReturn('record', {}),
    },
    deskManager: recordCalls({ gethallFastGame: () => room, last_roomid: 0 }),
    activityManager: recordCalls({ getSecondCoinDetailInfo: async () => null }),
    accountManager: recordCalls({ canDuihuan: 0, canCharge: 1 }),
    assistantManager: { isOpen: false, canGetResult: false },
    danManager: { danOnOff: false },
    townBaseManager: recordCalls({ getMyTownBaseInfo: recordAndReturn('town', {}) }),
    guidehelper: recordCalls(),
    marqueeManager: recordCalls(),
    achieveMgr: recordCalls(),
    miniGame: recordCalls(),
    shenshouService: { getShenshouRoomList: async () => null },
  });
  hub.uiManager.get_loaded_ui = () => null;
  hub.uiManager.getUIVisible = (name) => name === openWindow;

  const node = buildNode(mainLayout, 'UiHallMain', app.scene.canvas);
  main = node.addComponent(UiHallMain);
  // `init` creates the parts that the refreshes work on, so it has to come before `show`.
  main.init(node);
  node.active = false;
  main.show();
  const stop = app.run();

  // Vitest runs the returned function after the test. It stops the app and the listeners, so that
  // this hall doesn't react to events of the next test.
  return () => {
    stop();
    stopListening();
    node.destroy();
    resetScreen();
    Object.assign(env, plainEnv);
  };
});

/**
 * Replaces the whole list, so switches that aren't named are off. The tests then show the hall,
 * call `showButtons` or send an event to make the change visible.
 */
const switchOn = (...keys: OnOffKey[]) => {
  onOffManager.onoffConfig = keys.map((key, id) => ({ id, key, ids: 0 }));
};
/**
 * Removes the prefix: 'btn_mail' becomes 'mail'.
 */
const visible = () => featureList.filter(([name]) => main[name].active).map(([name]) => name.slice(4));

test('the hall downloads the table that its quick-start button opens, unless the player saves data', async () => {
  // Lets the download that the setup has started finish first. It would otherwise be counted
  // below.
  await flushPromises();
  vi.mocked(downloadTable).mockClear();

  for (const saveData of [false, true]) {
    vi.stubGlobal('navigator', { connection: { saveData } });
    main.show();
    await flushPromises();
  }
  // Comes before the expectation, so that the fake navigator is gone even if the expectation
  // fails.
  vi.unstubAllGlobals();

  expect(downloadTable).toHaveBeenCalledExactlyOnceWith(4064);
});

test('a player without a portrait gets the default one, not that of the previous account', () => {
  // The player without a portrait comes second, so a picture left over from the first one would be
  // noticed.
  const shown = ['art://face-02', ''].map((head) => {
    player.head = head;
    main.refresh('player');
    return main.imghead.picture!.address;
  });
  expect(shown).toEqual(['art://face-02', 'art://face-01']);
});

test('feature switches, the platform, and whether the player may pay or exchange prizes decide which buttons the hall shows', () => {
  const always = ['dressup', 'freecoin', 'goldrecord', 'userinfo', 'vip'];
  const beastRooms = D.godBeastRoom;
  D.godBeastRoom = {};
  // The cases build on each other: the platform stays iOS from the third case on, and `canDuihuan`
  // stays 1 once it's set. Only the switches are replaced by each `switchOn`. The last case also
  // puts back the rooms that were removed above.
  const cases: [state: () => void, more: string[]][] = [
    [() => switchOn(), ['shop']],
    [() => switchOn('hall_mail', 'hall_city', 'dress_call'), ['shop', 'mail', 'town']],
    [() => Object.assign(env, { native: true, os: 'ios' }), ['exchange', 'mail', 'town']],
    [() => switchOn('hall_market'), ['shop']],
    [() => Object.assign(hub.accountManager, { canDuihuan: 1 }), ['shop', 'exchange_new']],
    [() => Object.assign(D, { DressCall: { 1: { starttime: 0, endtime: 1e12 } } }), ['shop', 'exchange_new']],
    [() => switchOn('dress_call', 'hall_market'), ['shop', 'exchange_new', 'dress_call']],
    [() => Object.assign(D, { godBeastRoom: beastRooms }), ['shop', 'exchange_new', 'dress_call', 'shenshou']],
  ];

  for (const [state, extra] of cases) {
    state();
    send(EventName.on_get_can_charge_done);
    expect(visible().sort()).toEqual([...always, ...extra].sort());
  }

  // The setup doesn't reset this table, so later tests would still see the entry.
  D.DressCall = {};
});

test('menu entries that don’t fit move to the panel behind the last entry, and return in their original order', () => {
  const shown = (node: Node) => node.children.filter(({ active }) => active).map(({ name }) => name.slice(4, -1));
  // This makes 11 entries visible, but the bar has 7 places. One is needed for the last entry, so
  // 6 stay in the bar and 5 move to the panel.
  switchOn('hall_package', 'hall_actentrance', 'hall_city', 'hall_achieve', 'hall_rank', 'hall_school', 'hall_kefu');
  main.showButtons();
  expect(shown(main.btns_bl_1)).toEqual(['shop', 'dressup', 'bag', 'act', 'town', 'shenshou', 'more']);
  expect(shown(main.more_list)).toEqual(['achieve', 'dan', 'msxy', 'goldrecord', 'qa']);
  // Only the lines between two entries are shown.
  expect(main.btn_more.child('line_dt_jg')!.active).toBe(false);
  main.btn_more.component(UIEventListener)!.click();
  expect(main.more_panel.active).toBe(true);
  // Does what the Esc key does.
  closerOf(main)!.click();
  // Closing the panel must not close the hall behind it.
  expect([main.more_panel.active, main.node.active]).toEqual([false, true]);
  // Now exactly 7 entries are visible. They fill the 7 places, so the panel and the entry that
  // opens it aren't needed.
  switchOn('hall_city', 'hall_rank', 'hall_kefu');
  main.showButtons();
  expect(shown(main.btns_bl_1)).toEqual(['shop', 'dressup', 'town', 'shenshou', 'dan', 'goldrecord', 'qa']);
});

test('the player’s currencies leave room for their name if the platform’s own button is in the corner', () => {
  const coins = main.counters.counterOf(COINS)!;
  // Distance from the VIP label to the left edge of the coins, in world coordinates, so it
  // includes the scale of the currencies.
  const margin = () => transformOf(coins).worldBox.x - main.vipLB.node.worldPosition.x;
  const usualMargin = margin();

  // The corner button takes 130 of the 1280 units, which leaves 1150. The currencies shrink to
  // make up for it, and the margin may lose less than 10 units.
  app.resize(1280, 720, undefined, { width: 130, height: 46 });
  expect(margin()).toBeGreaterThan(usualMargin - 10);
  app.resize(1280, 720);
  // The scale is calculated from the width each time and doesn't build on the previous one, so the
  // margin is exactly the same again.
  expect(margin()).toBe(usualMargin);
});

test('activity buttons that don’t fit into the hall’s left column are behind its arrow', () => {
  for (let i = 0; i < 4; i++) transformOf(main.activeBtnArr.add(new Node())).setSize(92, 84);
  send('Show_MoreAct', SCENE_TYPE.HALL, true);
  // The hall arranges the buttons in the frame after the event, so the test has to let that frame
  // pass.
  time.advance(20);
  // A button is 84 high and the gap is 6, which makes steps of 90. The last button has no gap
  // after it, so four need 354.
  expect([main.btn_moreact.active, transformOf(main.mask_activel).height]).toEqual([false, 4 * 90 - 6]);
  switchOn('hall_bounty');
  main.showButtons();
  // One more feature above the column takes the place of a button. Three remain in view, with a
  // height of 264, and the arrow appears.
  expect([main.btn_moreact.active, transformOf(main.mask_activel).height]).toEqual([true, 3 * 90 - 6]);
  // Even with very many buttons, the opened panel leaves room for the games. It then scrolls.
  for (let i = 0; i < 26; i++) transformOf(main.activeBtnArr.add(new Node())).setSize(92, 84);
  main.btn_moreact.component(UIEventListener)!.click();

  const { x, width } = transformOf(main.mask_activel).worldBox;
  expect(x + width).toBeLessThan(transformOf(main.btns_right.children[0]!).worldBox.x);
  // The content has to be more than 100 units longer than the view, which shows that the rest can
  // be reached by scrolling.
  expect(main.mask_activel.component(ScrollView)!.maxOffset.y).toBeGreaterThan(100);
  closerOf(main)!.click();
  expect([main.activityBack.active, main.node.active]).toEqual([false, true]);
});

test("tapping the assistant's button hides the hint about her", () => {
  Object.assign(hub.assistantManager, { isOpen: true });

  // The session outlives the test, so the old value is kept and put back at the end.
  const { isFirstLogin_day } = globalData;
  setSession({ isFirstLogin_day: true });
  switchOn('hall_assistant');
  main.hide();
  main.show();
  expect(main.assistanttips.active).toBe(true);
  main.btn_assistant.component(UIEventListener)!.click();
  expect(main.assistanttips.active).toBe(false);
  setSession({ isFirstLogin_day });
});

test('the hall still announces a returned assistant after the player has chosen another one', () => {
  // The hall was already shown by the setup, so the bubble stays hidden until the next refresh.
  Object.assign(hub.assistantManager, { isOpen: true, canGetResult: true });
  const bubble = main.assistantComp.node.find('spine/node_talk')!;
  expect(bubble.active).toBe(false);
  player.assistant_id = 2;
  main.show();
  expect(bubble.active).toBe(true);

  // On a slow connection, the new assistant's id arrives when the hall is already visible.
  player.assistant_id = 3;
  change('assistant_id');
  expect(bubble.active).toBe(true);
});

test('announcements that a table has interrupted continue when the hall is shown again', () => {
  // The setup has shown the hall once and recorded its calls. They're dropped, so that the
  // expectation only sees this `show`.
  calls = [];
  main.show();
  expect(calls).toContain('showNextMarquee');
});

test('the login background disappears whenever the hall is shown', async () => {
  const backdrop = app.scene.canvas.add(new Node('background'));
  main.hide();
  main.show();
  // The backdrop is hidden 5 seconds after the hall is shown, so 6 seconds are enough.
  await time.pass(6000);
  expect(backdrop.active).toBe(false);
  backdrop.destroy();
});

/**
 * All rows of the table below except the last one expect these two calls.
 */
const STRIPS = ['checkStaticActive 5', 'checkStaticActive 34'];
// The lists are compared in full, so an extra call, a missing one or a different order in the
// hall's reactions makes a row fail. The two shorter argument lists of `on_reJoin_hall` differ in
// one point: with `false`, the popups are skipped, and `checkLoginActShow` is missing.
test.each<[event: EventKey, args: unknown[], work: string[]]>([
  [
    EventName.on_sys_login,
    [],
    [...STRIPS, 'requestSupplies', 'record', 'getCanCharge', 'getFreeCanGet', 'checkSpecialRedPoint'],
  ],
  [
    EventName.on_reJoin_hall,
    [],
    [
      'checkLoginActShow',
      'getCanCharge',
      ...STRIPS,
      'requestSupplies',
      'hideBanner',
      'checkRedPoint',
      'checkSpecialRedPoint',
    ],
  ],
  [
    EventName.on_reJoin_hall,
    [false],
    ['getCanCharge', ...STRIPS, 'requestSupplies', 'hideBanner', 'checkRedPoint', 'checkSpecialRedPoint'],
  ],
  [
    EventName.on_gold_to_hall,
    [],
    ['getCanCharge', ...STRIPS, 'checkActiveShow 6', 'requestSupplies', 'checkSpecialRedPoint'],
  ],
  [EventName.on_match_to_hall, [], [...STRIPS, 'checkLoginActShow', 'requestSupplies', 'checkSpecialRedPoint']],
  [EventName.on_assistant_to_hall, [], [...STRIPS, 'requestSupplies', 'checkSpecialRedPoint']],
  [EventName.refresh_freeact_btnstate, [[7]], ['checkSpecialRedPoint']],
])(
  'the event %s with the arguments %j makes the hall refresh only what the event affects',
  async (event, args, work) => {
    calls = [];
    send(event, ...(args as []));
    // Some of the work follows an awaited promise, so its calls are recorded a little later than
    // the event.
    await flushPromises();
    expect(calls).toEqual(work);
  },
);

test('the quick-start button isn’t updated while a win on the lottery wheel is animated, but is after the next change of coins', () => {
  expect(main.lb_fast.text).toContain('新手场');
  room = 2;
  // The lock covers one change of coins. The first change below is skipped and removes the lock,
  // and the second one updates the button to room 2.
  send(EventName.on_lock_coin_refresh, true);
  change('gold_bean');
  expect(main.lb_fast.text).toContain('新手场');
  change('gold_bean');
  expect(main.lb_fast.text).toContain('高手场');
});

test('a change of experience updates the player’s level and its bar; the VIP badge is updated even while the hall is hidden', async () => {
  // Level 2 needs 200 points, so 25 points are 0.125 of the bar.
  Object.assign(player, { account_exp: 25 });
  change('account_exp');
  expect([main.lvBar.progress, main.lvBarLabel.text]).toEqual([0.125, '12.5%']);
  calls = [];
  // Level 2 is the last row of the table, and the bar is full. The new VIP level isn't announced
  // yet, so its badge is only checked after the separate change below.
  Object.assign(player, { account_level: 2, account_exp: 900, vip_level: 3 });
  change('account_exp');
  await flushPromises();
  expect([main.lb_level.text, main.lvBarLabel.text, calls]).toEqual(['2级', '100%', ['town', 'checkGoldBox']]);
  main.hide();
  change('vip_level');
  // A `vip_level` of 3 is displayed as 4.
  expect(main.vipLB.text).toBe('VIP4');
});

test('the hall only shows the games that the server offers, without gaps between them', () => {
  const shownGames = main.btns_right.children.filter(({ active }) => active);
  expect(shownGames.map(({ name }) => name)).toEqual(['btn_game_8']);
  // The game with number 2 isn't offered and stays hidden, but its node still marks the first
  // place, which the visible game has to take.
  const firstPlace = main.btns_right.child('btn_game_2')!;
  expect([shownGames[0]!.x, shownGames[0]!.y]).toEqual([firstPlace.x, firstPlace.y]);
});

test('a mistake in a configuration table affects only one part of the hall, and is logged', () => {
  const logged = vi.spyOn(log, 'error').mockReturnValue();
  // This should be a list.
  D.accountLevel = { 1: { level: 1, funcUnlock: 3 as never } };
  switchOn('hall_mail');
  main.show();
  expect(main.btn_mail.active).toBe(true);
  // Exactly one entry proves that the other refreshes ran without an error, and it names the one
  // that failed.
  expect(logged.mock.calls).toEqual([['refreshing the hall', 'locks', expect.any(TypeError)]]);
  logged.mockRestore();
});

test('features are gray until the account’s level unlocks them, which is announced once', () => {
  const match = main.btns_right.child('btn_game_8')!;
  const { tips, tip } = fieldsOf(match, gameCard);
  // Checks a game and a feature together, because `showLocks` handles them in separate loops.
  const grey = () =>
    [match.child('bg')!, main.btn_town.child('icon')!].map((node) => node.ensureComponent(Sprite).grey);

  expect([grey(), tips.active]).toEqual([[true, true], false]);
  player.account_level = 2;
  change('account_exp');
  expect([grey(), tips.active, tip.text]).toEqual([[false, false], true, '比赛场']);

  time.advance(5100);
  expect(tips.active).toBe(false);
  // Once the unlocking of 3 is recorded, the same change of experience must not show the tip
  // again.
  onOffManager.setRecord(3);
  change('account_exp');
  expect(tips.active).toBe(false);
});

test('the quick-start button ignores taps for one second each time the hall is shown, and ends the guide for new players', () => {
  calls = [];
  setSession({ isFirstGuide: true });
  // The setup's `show` already started one blocked second. After the second `show`, a tap at 900
  // ms is ignored, although 1800 ms have passed since the first. The tap at 1100 ms counts.
  time.advance(900);
  main.show();
  time.advance(900);
  main.fastStart.tap();
  expect(calls).not.toContain('checkAndEnterGameByRoomId 1');
  expect(globalData.isFirstGuide).toBe(true);
  time.advance(200);
  main.fastStart.tap();
  expect(calls).toContain('checkAndEnterGameByRoomId 1');
  expect(globalData.isFirstGuide).toBe(false);
});

test('the hand at the quick-start button is hidden while a window is open, and the hall’s edges slide in when a lobby closes', () => {
  time.advance(2500);
  expect(main.anim_node.active).toBe(true);
  send(EventName.on_uibase_event, EventUIBase.on_ui_open, 'UiGoldMain');
  time.advance(2500);
  expect(main.anim_node.active).toBe(false);

  // The resting place, remembered before the animation moves the group.
  const { x, y } = main.left;
  main.onUncovered();
  expect(main.left.x).toBe(x - 300);
  // Another window closes during the animation.
  time.advance(100);
  // The second animation starts while the group is still on its way. It has to end at the original
  // place, not at the one where it was interrupted.
  main.onUncovered();
  time.advance(300);
  expect([main.left.x, main.left.y]).toEqual([x, y]);
});

test('the hall stays dark while the story for new players is loading its pictures, but not if it doesn’t open', () => {
  main.setGuideBgMask(true);
  openWindow = 'uiHallStoryGuide';
  // The hall checks after 10 seconds whether the story is open. It is, so the darkness is extended
  // until second 20. By second 25, the next check has found it closed.
  time.advance(15_000);
  expect(main.guide_bg.active).toBe(true);
  openWindow = '';
  time.advance(10_000);
  expect(main.guide_bg.active).toBe(false);
});

test('a new player is asked to choose their first game as soon as the hall is shown, and the choice closes automatically', () => {
  const order = () => main.btns_right.children.map(({ name }) => name);
  const before = order();

  setSession({ isFirstGuide: true });
  // While the hall is hidden, the request for the choice is only remembered. `show` then opens it
  // one frame later.
  main.hide();
  main.showSelGameGuide();
  expect(main.newplayerGuideRoot.active).toBe(false);
  main.show();
  time.advance(100);
  expect([main.newplayerGuideRoot.active, main.guideLayer.children.length]).toEqual([true, 7]);
  // While the player opens a gift, the choice stays open behind it.
  openWindow = 'UiNewGift';
  time.advance(20_000);
  expect(main.newplayerGuideRoot.active).toBe(true);
  openWindow = '';
  time.advance(10_100);
  // The games have to be back in their row in the old order, and the player no longer counts as
  // new.
  expect([main.newplayerGuideRoot.active, globalData.isFirstGuide, order()]).toEqual([false, false, before]);
});

test('a tap next to the games closes the choice of the first game', () => {
  main.showSelGameGuide();
  time.advance(600);
  // This point is beside the games, so the tap reaches the background of the choice, which closes
  // it.
  tap(-500, -300);
  expect(main.newplayerGuideRoot.active).toBe(false);
});

test('the games are in their usual places after a new player has chosen one, even if the screen was resized meanwhile', () => {
  const places = () => main.btns_right.children.map((game) => [game.x, game.y]);
  const before = places();

  setSession({ isFirstGuide: true });
  main.showSelGameGuide();
  // The resize arranges the hall while the games are part of the choice. Closing it must still put
  // them back at their old coordinates.
  app.resize(1600, 720);
  main.hideSelGameGuide();
  expect(places()).toEqual(before);
});

test('the groups at the edges of the hall are in their places if the screen was resized while they slid in', () => {
  const places = () => [main.top, main.left, main.right, main.down].map(({ x, y }) => [x, y]);
  app.resize(1600, 960);
  // A resize without an animation gives the places to compare with.
  const expected = places();

  app.resize(1280, 720);
  main.onUncovered();
  time.advance(100);
  // The resize comes 100 ms into the animation, which started from the places for the smaller
  // screen. Its end must not bring those back.
  app.resize(1600, 960);
  time.advance(600);
  expect(places()).toEqual(expected);
});
