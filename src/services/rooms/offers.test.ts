/*
 * Tests what surrounds a hand in a coin room: entering the room, playing on or leaving, getting a
 * desk from the server, and using doubling and insurance cards. Real managers and helpers run
 * against a fake hall, a virtual clock and fake windows. Before each test, the setup rebuilds the
 * config tables, the session and the objects on `hub`. A test then changes the bag, the switches,
 * the session or the hall's replies, acts, and presses the buttons of the open window through
 * `shown`. Calls to the fake services and the chosen events go into `calls` in order, so the
 * assertions check sequence as well as content.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { FakeHall } from '../../../testing/fakeHall.ts';
import { D } from '../../core/config/D.ts';
import { onOffManager } from '../../core/config/OnOffManager.ts';
import type { OnOffKey } from '../../core/config/OnOffType.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, GmeventName } from '../../core/events/EventName.ts';
import type { EventKey } from '../../core/events/Events.ts';
import { userHelper } from '../../core/records/UserHelper.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { sleep } from '../../core/timers/sleep.ts';
import type { ActivityDetail } from '../../core/wire/hall/activities.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { setSession } from '../../demo/setSession.ts';
import { app } from '../../engine/app.ts';
import { flushPromises, setClock, VirtualClock } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { OpenOrders } from '../pay/OpenOrders.ts';
import { UserManager } from '../player/UserManager.ts';
import { userService } from '../player/UserService.ts';
import type { BuyOptions } from '../shop/Buying.ts';
import { BaoPeiCardHelper } from './BaoPeiCardHelper.ts';
import { DoubleCardHelper } from './DoubleCardHelper.ts';
import { deskManager } from './deskManager.ts';
import { deskService } from './deskService.ts';
import { cardsToCover, savedLoss } from './insurance.ts';
import { currentRoom } from './roomRows.ts';
import { shenshouService } from './shenshouService.ts';

/**
 * Both the doubling and the insurance tests use this item, so the insurance messages also contain
 * its name from `D.itemList`.
 */
const CARD = 901;
const TOP_UPS = { shop_id: 5, currency: 99999, goods_reward: 1 };

let hall: FakeHall;
let time: VirtualClock;
/** The window that is open: its name, its arguments, its message and its two buttons. */
let shown: { name: string; args: unknown[]; message: string; ok(): void; cancel(): void } | null;
/**
 * Item counts by key. The fake bag manager looks up both item ids and item types here, so one
 * number can answer either question.
 */
let bag: Record<number, number>;
let switches: OnOffKey[];
/**
 * Undoes the listeners of a test. The functions run at the start of the next test's setup, not at
 * the end of the test itself.
 */
let stops: (() => void)[] = [];
/**
 * Emptied through its `length` and not replaced, because it is a constant that all recorders push
 * to.
 */
const calls: unknown[][] = [];
const recorder =
  (name: string, result?: any) =>
  (...args: unknown[]) => {
    calls.push([name, ...args]);
    return result;
  };

function form(name: string): any {
  // Writes to the window that is open at that moment. Code must therefore call `show` before it
  // sets a message or a button: with `shown` still null, `Object.assign` throws.
  const set = (field: string) => (value: unknown) => Object.assign(shown!, { [field]: value });
  const own: Record<string, unknown> = {
    isValid: true,
    show: (...args: unknown[]) => {
      // Each opening starts with an empty message and buttons that do nothing, so a test can't
      // press a button left over from the window before.
      shown = { name, args, message: '', ok: () => {}, cancel: () => {} };
    },
    hide: () => {
      // Hiding a window that isn't the open one changes nothing. Without the check, closing an old
      // window would also make its successor disappear from `shown`.
      if (shown?.name === name) shown = null;
    },
    setMessage: set('message'),
    setOkClickListener: set('ok'),
    setCancelClickListener: set('cancel'),
  };

  // Members that aren't listed above become functions that do nothing. `then` must stay undefined:
  // `getUiFrmPromise` returns this object from an async function, and with a `then` function that
  // does nothing, the promise would wait for it forever.
  return new Proxy(own, { get: (_, field) => (field === 'then' ? undefined : (own[field as string] ?? (() => {}))) });
}

beforeEach(() => {
  // Runs before the new helpers wake up. Otherwise the helpers of the previous test would react to
  // the same events and add their own calls.
  for (const stop of stops) stop();
  time = setClock(new VirtualClock());
  // By default, the request for the player's own data fails. Tests in which the number of diamonds
  // matters replace this reply.
  hall = new FakeHall({ getOwnUser: { ret: 0 } });
  shown = null;
  bag = { 16: 50 };
  switches = [];
  calls.length = 0;
  // Payments are always allowed in browsers.
  Object.assign(env, { browser: true, native: false });

  const room = { gameid: 4041, personnum: 4, roomrule: 'r', playId: 1, roomlve: 1, maxcoins: -1 };
  // With the 3000 coins from the end of this setup, the player can afford room 1001 but not 1002.
  // Room 1101 belongs to the other rule set and is played for the second currency. Rooms 1001 and
  // 1002 differ only in their minimum and in the third entry of `itemuse`, which 1002 lacks.
  D.roomRule = {
    1001: { ...room, roomid: 1001, mincoins: 1000, itemuse: [CARD, 2, 1] },
    1002: { ...room, roomid: 1002, mincoins: 5000, itemuse: [CARD, 2] },
    1101: { ...room, roomid: 1101, mincoins: 100, playId: 2, ruletype: 1 },
  } as any;

  D.gameRule = {
    1: { ruleid: 1, gameid: 4041, roomid: [1001, 1002], rulename: '血战' },
    2: { ruleid: 2, gameid: 4041, roomid: [1101], rulename: '穗贝', goto: 7 },
  };

  // Rule set 2 leads here through its `goto`. Accepting an offer for room 1101 therefore ends with
  // `rule_ids: [2]` as the parameters of the room list.
  D.systemUI = { 7: { uiName: 'UiGoldMain', args: [{ rule_ids: [2] }] } };
  D.itemList = {
    1: { itemId: 1, itemName: '钻石', itemType: 1 },
    [CARD]: { itemId: CARD, itemName: '加倍卡', itemType: 9, goodsId: 31 },
  };

  // Two cards of goods 31 cost 2 × 10 = 20 diamonds. The other three rows sell 60, 10 and 20
  // diamonds, out of order by size, so taking the first or the last match isn't enough to find the
  // smallest suitable one.
  D.shopGoods = {
    31: { goods_id: 31, goods_price: 10 },
    41: { goods_id: 41, goods_price: 600, goods_nums: 60, ...TOP_UPS },
    42: { goods_id: 42, goods_price: 100, goods_nums: 10, ...TOP_UPS },
    43: { goods_id: 43, goods_price: 200, goods_nums: 20, ...TOP_UPS },
  } as any;
  // Reads `switches` at the time of the call, so a test can still assign a new list after this
  // setup.
  onOffManager.getOnff = (key) => switches.includes(key);

  // Both helpers keep state between calls, such as a callback or a use without a response, so each
  // test gets new ones.
  const doubleCardHelper = new DoubleCardHelper();
  const baoPeiCardHelper = new BaoPeiCardHelper();

  Object.assign(hub.uiManager, {
    // Hands over the window at once, so a test can look at `shown` right after the call without
    // waiting.
    getUiFrm: (name: string, use: (form: any) => void) => use(form(name)),
    getUiFrmPromise: async (name: string) => form(name),
    get_loaded_ui: () => null,
    HideFrm: (name: string) => form(name).hide(),
  });

  Object.assign(hub.scenceManager, {
    getCurScence: () => 'hall',
    // The player counts as being at a table. Otherwise `onDeskFound` would sign in again instead
    // of seating the players.
    isInGamesceen: () => true,
    enter_game: recorder('table'),
    enter_hall: recorder('hall'),
  });

  Object.assign(hub, {
    userManager: new UserManager(),
    userService,
    userBagManager: {
      getUserBag: async () => null,
      getValidItemCountById: (item: number) => bag[item] ?? 0,
      getcountByItemtype_infinite: (kind: number) => !!bag[kind],
    },
    deskManager,
    doubleCardHelper,
    baoPeiCardHelper,
    storyGuideHelper: { isGuideIng: false },
    activityService: { reportActionDone: recorder('report') },
    activityManager: { checkActiveShow: async () => false, getActivityDetailInfo: async () => null },
    shopService: { useProp: recorder('use', Promise.resolve()) },
    shopManager: {
      // Keeps only the count from the options, so that the assertions can compare plain numbers.
      buy: (goods: number, { count }: BuyOptions) => recorder('buy', Promise.resolve({ is: 'bought' }))(goods, count),
    },
    shopPayHelper: { callPay: recorder('pay'), openOrders: new OpenOrders() },
  });

  // The list of table configs starts empty, and the next line adds the one for game 4041. Without
  // it, no table could be opened for any of the rooms above.
  setSession({ goldSiteID: 1001, goldShowSiteID: 0, deskID: 0, gameData: undefined, mjconfigall: [] });
  globalData.mjconfigall[4041] = {} as any;
  // An offer of another rule set is made only once a day, so the times of the last offers must be
  // cleared or a later test would get none.
  userHelper.lasttime_secondcoin_tips = userHelper.lasttime_secondcoin_tips_1 = 0;
  own().gold_bean = 3000;
  // Replaces the list that was worked off at the start of this setup. `recordEvents` adds to it
  // later, during the test.
  stops = [deskManager.wake(), doubleCardHelper.wake(), baoPeiCardHelper.wake()];
});

/**
 * Looks up the record anew on each call. Assigning to its fields changes the balance that the code
 * under test reads.
 */
const own = () => hub.userManager.getLocalUserData(globalData.myUid);
/** Adds these events to the recorded calls. */
function recordEvents(...events: EventKey[]): void {
  for (const event of events) {
    const listener = recorder(event);
    eventMananger.AddListener(event, listener);
    // The same listener reference is kept for the removal, which takes place in the setup of the
    // next test.
    stops.push(() => eventMananger.RemoveListener(event, listener));
  }
}

describe('entering a room', () => {
  test('the table opens with the settings from the room’s row in `roomRule`', async () => {
    await deskManager.checkAndEnterGameByRoomId(1001);
    expect(globalData.entergame).toEqual({ isNormal: true, room_id: 1001, user_num: 4, game_id: 4041, rule: 'r' });
    // The action is reported before the table opens.
    expect(calls).toEqual([
      ['report', 0, 14],
      ['table', 4041],
    ]);
    expect(globalData.deskPlayers).toMatchObject([{ uid: 500001, site: 0, score: 3000 }]);
  });

  test('a player who reconnects into another room sees that room, and plays for its currency', () => {
    const reconnect = (room_id: number) => {
      setSession({ entergame: { isNormal: false, room_id, user_num: 4, game_id: 4041 } });
      deskManager.enter_game_scene(4041);
      return globalData.isSuibeiRule();
    };

    // The player was looking at room 1002. Reconnecting into 1001, of the same rule set, leaves
    // 1002 as the current room, while 1101 from the other rule set replaces it. The array items
    // are evaluated from left to right, so `currentRoom` is read after the reconnection.
    setSession({ goldShowSiteID: 1002 });
    expect([reconnect(1001), currentRoom()]).toEqual([false, 1002]);
    expect([reconnect(1101), currentRoom()]).toEqual([true, 1101]);
  });

  test.each<[string, number, () => void, unknown[]]>([
    [
      'offers the shop to a player with too few coins for the room',
      1002,
      () => {},
      ['UiHallTip', '您的金币不足,请前往商城购买', 'uiShoppingMallEx', [2, 2]],
    ],
    [
      'offers the shop to a player with too little of the room’s second currency',
      1101,
      () => {},
      ['UiHallTip', '您的穗贝不足,请前往商城购买', 'uiShoppingMallEx', [7, 16]],
    ],
    [
      'offers to exchange coins if the player has too little of the second currency and the exchange is open',
      1101,
      () => {
        // The exchange is offered instead of the shop when its switch is on and `D.suibeishop` has
        // a row for the selected game.
        switches = ['exchange_suibei'];
        setSession({ selectedGameID: 4041 });
        D.suibeishop = { 4041: {} };
      },
      ['uiSecondary_new', '', 'uiSecondary_new', [0]],
    ],
    [
      'doesn’t offer the shop to a player with too few coins if an activity is already offering them coins',
      1002,
      () => {
        hub.activityManager.checkActiveShow = async () => true;
      },
      [],
    ],
  ])('%s', async (_, room, prepare, [name, message, next, args]) => {
    prepare();
    await deskManager.checkAndEnterGameByRoomId(room);
    expect([shown?.name, shown?.message]).toEqual([name, message]);
    // In the last case no window is open, so this does nothing and both comparisons see undefined
    // values. In the exchange case the window has no button handler of its own, so it simply stays
    // open.
    shown?.ok();
    expect([shown?.name, shown?.args]).toEqual([next, args]);
    // A player who can't afford the room gets no table, and the action isn't reported either.
    expect(calls).toEqual([]);
  });

  test('a player can enter a room after an item has topped up their balance, and sees the amount at the table', async () => {
    bag[41] = 1;
    hub.userManager.queuePopups = recorder('popup');
    hall.replies.refillBalance = () => {
      // The balance rises from 3000 to 5000, which is exactly the minimum of room 1002, so the
      // minimum itself is enough to enter.
      own().gold_bean = 5000;
      return { err_id: 0, reward: [{ prop_id: 2, prop_num: 2000 }] };
    };

    await deskManager.checkAndEnterGameByRoomId(1002);
    expect(calls.at(-1)).toEqual(['table', 4041]);
    // The received amount is only shown once the table's scene is there. Until then, opening the
    // table is the last recorded call.
    app.sceneChanged.emit('table');
    expect(calls.at(-1)![0]).toBe('popup');
  });

  test('shows a message if the room or its table doesn’t exist', async () => {
    await deskManager.checkAndEnterGameByRoomId(7);
    log.write = () => {};
    // Room 1001 still has its row, but the table of its game is gone, so this attempt fails at a
    // later step than the one with the unknown room 7.
    globalData.mjconfigall.length = 0;
    await deskManager.checkAndEnterGameByRoomId(1001);
    expect(hall.toasts).toEqual(['该场次暂未开放', '功能暂未开放,尽请期待!']);
    expect(calls).toEqual([['report', 0, 14]]);
  });
});

describe('playing on or leaving after a hand', () => {
  // The order matters: `resetTable` sends these three events in this sequence.
  const RESET = [EventName.gold_re_start_match, GmeventName.refresh_gold_deskinfo, GmeventName.g_againInit];

  test('a player who can’t afford any room can return to the hall, where a message gives the reason', () => {
    recordEvents(EventName.on_gamebf__closeroom);
    setSession({ goldSiteID: 1101 });
    // Needs no `await`: if no room fits, `goldAgainPlayGame` opens the window before it reaches
    // its first asynchronous step.
    deskManager.goldAgainPlayGame();
    expect(shown?.message).toContain('穗贝');
    shown?.cancel();

    // The recorded event only asks to leave the table. The test then runs the event's callback
    // itself, as if the hall had just been shown.
    const [[, inHall]] = calls as [[string, () => void]];
    inHall();
    expect(hall.toasts).toEqual(['没有合适的场次可进入']);
  });

  test('a player who changes desks sees an empty table as soon as the server agrees', () => {
    recordEvents(...RESET);
    deskManager.goldchangedeskGame(1002);
    // The request names the current room 1001. The 1002 from the call is only remembered as the
    // room to show while the player waits.
    expect(hall.sent).toMatchObject([{ request: 'changeDesk', desk_id: 0, room_id: 1001 }]);

    // A refusal for lack of coins leaves the table as it is. It also leaves the remembered room in
    // place, so the successful response below still shows 1002.
    hall.push(Hall.changeDesk, { ret: 0, err_id: 1013000 });
    expect([calls, hall.toasts]).toEqual([[], ['金币不足请前往购买']]);

    hall.push(Hall.changeDesk, { ret: 1 });
    expect(calls).toEqual([[RESET[0]], [RESET[1], [1002]], [RESET[2], 0]]);
  });

  test('the desk closes if the server refuses another hand with the same players, but not if the connection drops', async () => {
    setSession({ gameClient: { desk_destroy: recorder('over') }, deskID: 5, netState: true });
    void deskManager.goldAgainPlayGame(0, true);
    // The state changes before the event is sent, so that code reacting to the event already finds
    // the player offline.
    setSession({ netState: false });
    eventMananger.sendEvent(EventName.on_net_disconnect, 1);
    await flushPromises();
    expect(calls).toEqual([]);

    setSession({ netState: true });
    hall.replies.playAgainAtDesk = { ret: 0, err_id: 1 };
    expect(await deskManager.goldAgainPlayGame(0, true)).toBe(false);
    // The desk gets the refused request itself, with type 2 for `SAME_PLAYERS`.
    expect(calls).toEqual([['over', { room_id: 1001, desk_id: 5, type: 2 }]]);
  });

  // The tests play in room 1001, although 1002 triggers the offer. Both belong to rule set 1, and
  // the recommended room 1101 belongs to rule set 2.
  const OFFER = { trigger_room_list: [{ room_id: 1002, recommend_room_id: 1101 }] };

  // The columns are the name, the mode (1 when leaving the table, 2 after a hand), the coins, the
  // server's data and whether an offer appears. Room 1001 needs 1000 coins, so 3000 is enough and
  // 500 is too few.
  test.each<[string, number, number, object | string, boolean]>([
    ['offers another rule set to a player with enough coins who leaves the table', 1, 3000, OFFER, true],
    [
      'offers nothing if the offer is meant for players with enough coins and the player has too few',
      1,
      500,
      OFFER,
      false,
    ],
    ['offers another rule set to a player with too few coins after a hand', 2, 500, OFFER, true],
    ['offers nothing if the server recommends no other rule set', 1, 3000, { trigger_room_list: [] }, false],
    [
      'offers nothing if the recommended room doesn’t exist',
      1,
      3000,
      { trigger_room_list: [{ room_id: 1001, recommend_room_id: 7 }] },
      false,
    ],
    ['offers nothing if the server’s recommendations are unreadable', 1, 3000, '{', false],
  ])('%s', async (_, mode, coins, data, isOffered) => {
    log.write = () => {};
    switches = ['secondcoin_tips'];
    own().gold_bean = coins;

    // Strings are passed on unchanged, so that the lone brace reaches the parser as broken JSON.
    const act_data = typeof data === 'string' ? data : JSON.stringify(data);
    hub.activityManager.getActivityDetailInfo = async () => ({ act_data }) as ActivityDetail;
    await deskManager.checkGoldLeave(recorder('left'), mode);
    // Without an offer, the callback for leaving runs at once and is the only call. With one, it
    // has to wait for the player's answer.
    expect([shown?.name, calls.length]).toEqual(isOffered ? ['uiSecondCoinTips', 0] : [undefined, 1]);
    if (!isOffered) return;

    recordEvents(EventName.on_gamebf__closeroom);
    shown?.ok();
    expect([globalData.enterGoldMainParms, calls.length, shown]).toEqual([{ rule_ids: [2] }, 1, null]);
    // This offer is made only once a day.
    await deskManager.checkGoldLeave(recorder('left'), mode);
    expect(calls.at(-1)).toEqual(['left']);
  });

  test('a player who leaves the table can’t tap anything else while the client looks for another rule set to offer', async () => {
    switches = ['secondcoin_tips'];
    hub.uiManager.getUIVisible = () => false;
    // `showWaiting` returns the function that removes the cover, so the recorder's result is
    // itself a recorder.
    hub.UiWaiting = { showWaiting: recorder('covered', recorder('free')) } as never;
    hub.activityManager.getActivityDetailInfo = async () => {
      await sleep(2000);
      return null;
    };

    void deskManager.checkGoldLeave(recorder('left'), 1);
    // The reply takes 2000 ms. After 1000 ms the screen is still covered. After 2500 ms the cover
    // has gone first, and only then does the player leave.
    await time.pass(1000);
    expect(calls.map(([name]) => name)).toEqual(['covered']);
    await time.pass(1500);
    expect(calls.map(([name]) => name)).toEqual(['covered', 'free', 'left']);
  });

  test('a player who has started the next hand is no longer offered another rule set', async () => {
    switches = ['secondcoin_tips'];
    own().gold_bean = 10;
    setSession({ deskStateType: DeskState.over });
    hub.activityManager.getActivityDetailInfo = async () => {
      await sleep(2000);
      return { act_data: JSON.stringify(OFFER) } as ActivityDetail;
    };

    void deskManager.checkGoldLeave(null, 2);
    // The state changes while the reply is still on its way, so the check has to be made after the
    // reply and not just before the request.
    setSession({ deskStateType: DeskState.searching });
    await time.pass(2500);
    expect(shown).toBeNull();

    setSession({ deskStateType: DeskState.over });
    void deskManager.checkGoldLeave(null, 2);
    // Leaving the state `over` doesn't cancel the offer by itself: with `gone`, it still appears.
    setSession({ deskStateType: DeskState.gone });
    await time.pass(2500);
    expect(shown?.name).toBe('uiSecondCoinTips');
  });

  test.each([
    ['the player leaves the table while the recommendations are loading', -1],
    ['the room belongs to no rule set', 1102],
  ])('offers nothing and logs no error if %s', async (_, room) => {
    // A logged error would show up in `calls`, so the final comparison also proves that nothing
    // was logged.
    log.write = recorder('logged');
    switches = ['secondcoin_tips'];
    D.roomRule[1102] = { ...D.roomRule[1001]!, playId: 0 };
    hub.activityManager.getActivityDetailInfo = async () => {
      // Changes the room while the request is pending, so the code finds another room after the
      // reply than before it.
      setSession({ goldSiteID: room });
      return { act_data: JSON.stringify(OFFER) } as ActivityDetail;
    };

    await deskManager.checkGoldLeave(recorder('left'), 2);
    expect([shown, calls]).toEqual([null, [['left']]]);
  });

  test('in rooms with several hands in a row, a player who switches to another rule set also gives up their seat', async () => {
    switches = ['secondcoin_tips'];
    Object.assign(D.roomRule[1001]!, { roomround: 103 });
    setSession({ deskID: 7 });
    hub.activityManager.getActivityDetailInfo = async () => ({ act_data: JSON.stringify(OFFER) }) as ActivityDetail;
    await deskManager.checkGoldLeave(null, 1);
    // Just seeing the offer must not cost the player their seat. The desk is given up only when
    // they accept.
    expect(hall.sent).toEqual([]);

    shown?.ok();
    expect(hall.sent).toMatchObject([{ request: 'leaveDesk', desk_id: 7, room_id: 1001 }]);
  });
});

describe('when the server has found a desk', () => {
  // The player's own id 500001 is second, which gives them seat 1. `shadow_players` matches
  // `players` by position, so 7 stands for 100001 and 8 for 500001. The 0 in `show_room_id` means
  // that the desk's own room is shown.
  const found = {
    desk_id: 9,
    room_id: 1101,
    show_room_id: 0,
    players: [100001, 500001],
    is_mix: 1,
    shadow_players: [7, 8],
  };

  test('the players of a desk are announced when all requests for their data have ended, even if some failed', async () => {
    recordEvents(EventName.GOLD_MATE_SUSS);
    Object.assign(hub, { deskService });
    // Without an open table, `seatPlayersAndStart` would stop before it announces the players.
    setSession({ gameClient: { gameDesk: {} } });
    hall.replies.getUser = { ret: 1, name: '我', gold_bean: 3000 };
    hall.replies.getTableBot = { ret: 0 };
    // Room 1101 isn't played for coins, so the score at the seat comes from this separate request:
    // 70, and not the 3000 coins. For the other player it fails, which must not hold up the start.
    hall.replies.getDeskBalance = ({ user_id }) => (user_id === 500001 ? { ret: 1, number: 70 } : { ret: 0 });

    hall.push(Hall.deskFound, found);
    // Already holds right after the push, because the desk is stored and the seats are assigned
    // before the first request for player data is awaited.
    expect(globalData).toMatchObject({
      deskID: 9,
      goldSiteID: 1101,
      mySite: 1,
      mixDeskPlayers: { 7: 100001, 8: 500001 },
    });

    expect(deskManager.last_roomid).toBe(1101);
    // The found players are shown for 1500 ms. Nothing may be sent after 1400 ms, and the next 100
    // ms complete the delay.
    await time.pass(1400);
    expect(calls).toEqual([]);

    await time.pass(100);
    expect(calls).toEqual([[EventName.GOLD_MATE_SUSS, [found]]]);
    expect(globalData.deskPlayers).toMatchObject([{ uid: 100001 }, { uid: 500001, nick: '我', score: 70 }]);
  });

  test('the table shows the room of the desk, or the one that the server names to be shown', () => {
    recordEvents(GmeventName.refresh_gold_deskinfo);
    // With no players in the message, `onDeskFound` stops after it has refreshed the table, so no
    // seats are loaded.
    const room = { ...found, players: [] };
    hall.push(Hall.deskFound, room);
    hall.push(Hall.deskFound, { ...room, show_room_id: 1001 });
    expect(calls.map(([, rooms]) => rooms)).toEqual([[1101], [1001]]);
  });

  test('a hand in a divine beast room starts as soon as the server accepts the request', async () => {
    recordEvents(EventName.GOLD_MATE_SUSS);
    D.godBeastRoom = { 2001: { gameid: 4115 } } as any;
    hall.replies.playInBeastRoom = { ret: 0 };
    await shenshouService.shensCreate(2001);
    // A refused request must leave the session alone: 1001 is still the room from the setup.
    expect([calls, globalData.goldSiteID]).toEqual([[], 1001]);

    const reply = { ret: 1, room_id: 2001, players: [500001, 100001] };
    hall.replies.playInBeastRoom = reply;
    await shenshouService.shensCreate(2001);
    expect(calls).toEqual([[EventName.GOLD_MATE_SUSS, [reply]]]);
    expect(globalData).toMatchObject({ gameID: 4115, goldSiteID: 2001, pNumMax: 2, mySite: 0 });
  });
});

describe('doubling', () => {
  // `mark` ties a payment to its order. Without the mark of the waiting order, the helper must not
  // treat the payment as its own.
  const reportPayment = (mark?: string) =>
    eventMananger.sendEvent(EventName.on_bought, { goods: [], act_id: 0, reward: [], mark });

  // The callback gets whether doubling is possible and the number of hands played. The first case
  // adds up 2 + 3 = 5. An empty list gives 0, while -1 stands for a failed request or an unknown
  // room.
  test.each<[string, number, object, [boolean, number]]>([
    [
      'the score can be doubled in a room that accepts doubling cards',
      1001,
      { ret: 1, data: [{ total_count: 2 }, { total_count: 3 }] },
      [true, 5],
    ],
    ['the score can’t be doubled in a room without doubling cards', 1002, { ret: 1, data: [] }, [false, 0]],
    ['the score can’t be doubled if the number of hands played can’t be fetched', 1001, { ret: 0 }, [false, -1]],
    ['the score can’t be doubled in a room that doesn’t exist', 7, { ret: 1, data: [] }, [false, -1]],
  ])('%s', async (_, room, reply, result) => {
    setSession({ goldSiteID: room });
    hall.replies.getGameStatistics = reply;
    await hub.doubleCardHelper.canshowDoubleCard(recorder('told'));
    expect(calls).toEqual([['told', ...result]]);
  });

  test('doubles the score with cards from the bag, and offers to buy missing cards', async () => {
    recordEvents(EventName.on_start_game);
    bag[CARD] = 2;
    hub.doubleCardHelper.setCallback(recorder('done'));
    await hub.doubleCardHelper.toDoubleByProp(2, CARD);
    // The callback runs after the cards have been used and before the event that starts the game.
    // It is then dropped, so the second use below doesn't run it again.
    expect(calls).toEqual([['use', 9], ['done'], [EventName.on_start_game]]);

    calls.length = 0;
    bag[CARD] = 0;
    // Exactly the price of two cards, 2 × 10, so the player can buy them without a top-up.
    hall.replies.getOwnUser = { ret: 1, holy_bean: 20 };
    await hub.doubleCardHelper.toDoubleByProp(2, CARD);
    expect(shown?.message).toBe('你的加倍卡不够了,本局是否消耗20钻石，获得2张加倍卡并立即使用。');
    shown?.ok();
    await flushPromises();
    expect(calls).toEqual([['buy', 31, 2], ['use', 9], [EventName.on_start_game]]);
  });

  test.each<[string, () => void, number]>([
    ['buys the missing doubling cards only once, even if the payment is reported twice', () => {}, 1],
    [
      'buys the missing doubling cards only once, even if another payment is reported first',
      () => reportPayment('another'),
      1,
    ],
    [
      'buys no doubling cards if the search for the next desk has begun before the payment arrives',
      () => eventMananger.sendEvent(EventName.gold_match_game),
      0,
    ],
    [
      'buys no doubling cards if the player got ready for the next hand before the payment arrives',
      () => hub.deskManager.goldAgainPlayGame(0, true),
      0,
    ],
    [
      'buys no doubling cards if another account signs in before the payment arrives',
      () => eventMananger.sendEvent(EventName.on_account_change, 1, 2),
      0,
    ],
  ])('%s', async (_, interrupt, times) => {
    // One diamond short of 20, so a top-up is needed. The 3000 coins let `goldAgainPlayGame` find
    // a room that fits and get as far as forgetting the hand.
    hall.replies.getOwnUser = { ret: 1, holy_bean: 19, gold_bean: 3000 };
    await hub.doubleCardHelper.toDoubleByProp(2, CARD);
    expect(shown?.message).toContain('是否花费2元充值20钻石？');
    shown?.ok();
    expect(shown?.name).toBe('UiHallTip');
    shown?.ok();
    await flushPromises();

    const [[, order]] = calls as [[string, any]];
    // Only one diamond is missing, but the order is for 20 and not 10: the top-up covers the full
    // price of the cards, not just the gap.
    expect(order).toMatchObject({ goods_id: 43, other_data: { real_price: 200 } });
    calls.length = 0;
    interrupt();
    // The same payment is reported twice. The first report must use up the waiting order, so that
    // the second buys nothing.
    reportPayment(order.param.mark);
    reportPayment(order.param.mark);
    await flushPromises();
    expect(calls.filter(([name]) => name === 'buy')).toHaveLength(times);
  });

  test.each<[string, () => Promise<void>]>([
    ['doubling', () => hub.doubleCardHelper.toDoubleByProp(2, CARD)],
    ['insurance', () => hub.baoPeiCardHelper.useBaoPeiCard(2, CARD)],
  ])('offers no %s cards for money while payments are switched off in the phone app', async (_, useMissingCards) => {
    Object.assign(env, { browser: false, native: true, os: 'android' });
    hall.replies.getOwnUser = { ret: 1, holy_bean: 19 };
    await useMissingCards();
    expect([shown, hall.toasts]).toEqual([null, ['所需道具不足']]);
  });

  test('closes the question whether to pay for doubling cards again when the player looks for a desk', async () => {
    hall.replies.getOwnUser = { ret: 1, holy_bean: 19 };

    // The first round starts a payment and lets 4 seconds pass. The second finds that order still
    // open and asks whether to pay again instead of starting another payment, so `pay` is recorded
    // once.
    for (const seconds of [4, 0]) {
      await hub.doubleCardHelper.toDoubleByProp(2, CARD);
      shown?.ok();
      shown?.ok();
      await time.pass(1000 * seconds);
    }

    // Kept because the event below sets `shown` to null, while the test still has to press this
    // window's cancel button.
    const question = shown;
    expect(question?.message).toContain('是否重新支付');
    eventMananger.sendEvent(EventName.gold_match_game);
    expect([shown, calls.filter(([name]) => name === 'pay').length]).toEqual([null, 1]);
    question?.cancel();
    await flushPromises();
  });

  test('if doubling cards can’t be used, the callback is kept and runs after the next successful use', async () => {
    // A rejection with a code means that the server refused the use, so the player sees an error.
    // The callback must survive it.
    hub.shopService.useProp = () => Promise.reject(1);
    hub.doubleCardHelper.setCallback(recorder('done'));
    await hub.doubleCardHelper.useProp(9);
    expect([shown?.message, calls]).toEqual(['使用道具失败', []]);

    shown = null;
    // Without a response, the cards may have been used, so no error is shown.
    hub.shopService.useProp = () => Promise.reject();
    await hub.doubleCardHelper.useProp(9);
    expect([shown, calls]).toEqual([null, []]);

    hub.shopService.useProp = async () => {};
    await hub.doubleCardHelper.useProp(9);
    // The replaced `useProp` records nothing, so the callback is the only call. It runs once,
    // although it was set before two failed attempts.
    expect(calls).toEqual([['done']]);
  });
});

test.each([
  [
    'if the server’s response is lost, doubling cards that are gone from the bag count as used and aren’t paid for again',
    0,
    [[EventName.on_start_game]],
  ],
  [
    'if the server’s response is lost, doubling cards that are still in the bag are used again',
    2,
    [['use', 9], [EventName.on_start_game]],
  ],
])('%s', async (_, left, expected) => {
  recordEvents(EventName.on_start_game);
  bag[CARD] = 2;

  const { useProp } = hub.shopService;
  // A rejection without a value stands for a lost response: the client can't tell whether the
  // cards were used.
  hub.shopService.useProp = () => Promise.reject();
  await hub.doubleCardHelper.toDoubleByProp(2, CARD);
  hub.shopService.useProp = useProp;
  // The bag decides what happened. With 0 cards left, the lost use counts as done and the game
  // just starts. With 2 left, it can't have happened, so the cards are used now.
  bag[CARD] = left;
  await hub.doubleCardHelper.toDoubleByProp(2, CARD);
  expect([shown, calls]).toEqual([null, expected]);
  // The next time, the cards are needed for another hand, so the player is asked to buy new ones.
  bag[CARD] = calls.length = 0;
  hall.replies.getOwnUser = { ret: 1, holy_bean: 20 };
  await hub.doubleCardHelper.toDoubleByProp(2, CARD);
  // The uncertain use was settled by the call before. If it were still remembered, the empty bag
  // would again pass for used cards and the player would double for free.
  expect([shown?.name, calls]).toEqual(['uigameDoubleStartBuyTip', []]);
});

test('a weekly card is used again if the server’s response was lost, even though the player has no doubling cards left', async () => {
  bag[CARD] = 2;
  await hub.doubleCardHelper.toDoubleByProp(2, CARD);
  // The first two cards were used normally, so the empty bag says nothing about the weekly card.
  bag[CARD] = calls.length = 0;

  const { useProp } = hub.shopService;
  hub.shopService.useProp = () => Promise.reject();
  await hub.doubleCardHelper.useProp(9);
  hub.shopService.useProp = useProp;
  await hub.doubleCardHelper.useProp(9);
  // The lost attempt went through the replaced function and left no record, so this one entry is
  // the repeated use.
  expect(calls).toEqual([['use', 9]]);
});

describe('insurance', () => {
  // The numbers are the loss, the loss that one card covers, the refund in percent and the cards
  // owned. A loss of 2500 at 1000 per card needs 3 cards and refunds 60 %, which is 1500. With a
  // single card, only 1000 is covered, which gives 600. A coverage of 0 must give no cards instead
  // of a division by zero.
  test.each<[string, number, number, number, number, [cards: number, saved: number]]>([
    ['a lost hand takes enough insurance cards to cover the whole loss', -2500, 1000, 60, 9, [3, 1500]],
    ['rounding doesn’t add a coin to the refund for a lost hand', -70, 100, 10, 9, [1, 7]],
    ['a player with too few insurance cards for the whole loss gets a smaller refund', -2500, 1000, 60, 1, [3, 600]],
    [
      'a player gets no refund for a lost hand if the insurance cards of the room cover nothing',
      -2500,
      0,
      60,
      9,
      [0, 0],
    ],
  ])('%s', (_, loss, covered, percent, owned, expected) => {
    const insurance = [CARD, 0, covered, percent] as const;
    const cards = cardsToCover(loss, insurance);
    // `cardsToCover` ignores how many cards the player has, so the caller limits the number before
    // it asks for the refund.
    expect([cards, savedLoss(Math.min(cards, owned), loss, insurance)]).toEqual(expected);
  });

  test('insures a lost hand with cards from the bag, ignores a second tap meanwhile, and offers to buy missing cards', async () => {
    bag[CARD] = 3;
    void hub.baoPeiCardHelper.useBaoPeiCard(2, CARD);
    await hub.baoPeiCardHelper.useBaoPeiCard(2, CARD);
    // The second call returns early because the first is still running, so waiting for the second
    // alone wouldn't be enough.
    await flushPromises();
    expect(calls).toEqual([['use', 13]]);

    calls.length = 0;
    bag[CARD] = 0;
    hall.replies.getOwnUser = { ret: 1, holy_bean: 20 };
    await hub.baoPeiCardHelper.useBaoPeiCard(2, CARD);
    expect(shown?.message).toBe('你的加倍卡不够了,本局是否消耗20钻石，获得2张加倍卡并立即使用？');
    shown?.ok();
    await flushPromises();
    expect(calls).toEqual([
      ['buy', 31, 2],
      ['use', 13],
    ]);
  });

  test('if the response to the use of insurance cards is lost, the next lost hand of a series still takes new cards', async () => {
    const { useProp } = hub.shopService;
    bag[CARD] = 4;
    hub.shopService.useProp = () => Promise.reject();
    await hub.baoPeiCardHelper.useBaoPeiCard(2, CARD);
    hub.shopService.useProp = useProp;
    // Two of the four cards are gone: the server did use them, although its response was lost.
    bag[CARD] = 2;

    // A new hand begins, so the uncertain use must be forgotten. Otherwise the cards missing from
    // the bag would count as insurance for this hand, and no new ones would be taken.
    eventMananger.sendEvent(EventName.on_game_desk_init);
    await hub.baoPeiCardHelper.useBaoPeiCard(2, CARD);
    expect(calls).toEqual([['use', 13]]);
  });

  test('if the use of insurance cards only times out during the next hand of a series, that hand still takes new cards', async () => {
    const { useProp } = hub.shopService;
    let timeOut = () => {};
    hub.shopService.useProp = () =>
      new Promise((_resolve, reject) => {
        // Lets the test decide when the use fails. It stays pending until then.
        timeOut = reject;
      });
    bag[CARD] = 4;
    const firstUse = hub.baoPeiCardHelper.useBaoPeiCard(2, CARD);
    // Restoring the function here works because `useBaoPeiCard` has already called the pending
    // version before it first waits.
    hub.shopService.useProp = useProp;
    bag[CARD] = 2;

    eventMananger.sendEvent(EventName.on_game_desk_init);
    // The failure arrives after the new hand has begun. It belongs to the old hand, so it must not
    // be remembered as an uncertain use for the new one.
    timeOut();
    await firstUse;
    await hub.baoPeiCardHelper.useBaoPeiCard(2, CARD);
    expect(calls).toEqual([['use', 13]]);
  });

  test('orders the smallest number of diamonds that pays for the missing insurance cards, and buys the cards once the order is paid', async () => {
    // With 5 diamonds and a price of 20, goods 42 with 10 diamonds would be too little and goods
    // 41 with 60 more than necessary, so goods 43 is ordered.
    hall.replies.getOwnUser = { ret: 1, holy_bean: 5 };
    await hub.baoPeiCardHelper.useBaoPeiCard(2, CARD);
    expect(shown?.message).toContain('是否花费2元充值20钻石？');
    shown?.ok();
    await flushPromises();

    const [[name, order]] = calls as [[string, any]];
    expect([name, order.goods_id, shown]).toEqual(['pay', 43, null]);
    calls.length = 0;
    // The cards are bought only when a payment with the order's own mark is reported. Placing the
    // order alone buys nothing.
    eventMananger.sendEvent(EventName.on_bought, { goods: [43], act_id: 0, reward: [], mark: order.param.mark });
    await flushPromises();
    expect(calls).toEqual([
      ['buy', 31, 2],
      ['use', 13],
    ]);
  });
});
