/*
 * Checks how deskManager picks and admits to coin rooms by running it against a small table of
 * rooms at a fixed local time. Before each test, a shared setup rebuilds the tables in D, the
 * hub's managers, the clock and the session. A test then sets the player's coins and, where it
 * matters, the current or last room, and compares the chosen room ids. The expected ids all follow
 * from the limits in that table, so changing one row can alter the results of several tests.
 */
import { beforeEach, expect, test } from 'vitest';
import { FakeHall } from '../../../testing/fakeHall.ts';
import { D } from '../../core/config/D.ts';
import { PlayType } from '../../core/constants/PlayType.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { setSession } from '../../demo/setSession.ts';
import { clock, setClock, VirtualClock } from '../../engine/clock.ts';
import { storage } from '../../engine/storage.ts';
import { hub } from '../../hub.ts';
import { UserManager } from '../player/UserManager.ts';
import { deskManager } from './deskManager.ts';

/** 5 p.m. local time. */
const NOW = new Date(2026, 0, 5, 17).getTime();

/**
 * The overrides are spread last, so a row can replace a default such as `roomlve` or `gameid` as
 * well as add fields. A `maxcoins` of -1 stands for no upper limit.
 */
const room = (roomid: number, mincoins: number, maxcoins: number, overrides: object = {}): any => ({
  roomid,
  gameid: 4041,
  playId: 1,
  roomlve: 1,
  roomname: `房间${roomid}`,
  mincoins,
  maxcoins,
  ...overrides,
});

beforeEach(() => {
  // Opening hours depend on this clock. At 17:00 a room with the hours [18, 9] is closed, while
  // [10, 10] counts as open all day.
  setClock(new VirtualClock(NOW));
  new FakeHall();

  const rows = [
    room(1001, 1000, 5000, { leavecoins: 500 }),
    room(1002, 4000, 20_000),
    room(1003, 10_000, -1, { Opentime: [10, 10] }),
    // A higher room that is never chosen automatically, because it has level 9.
    room(1004, 10_000, -1, { roomlve: 9 }),
    room(1005, 10_000, -1, { Showduration: [10, 22] }),
    room(1006, 10_000, -1, { Opentime: [18, 9] }),
    room(2001, 100, -1, { playId: 2, ruletype: 1 }),
    // The client has no table for this game.
    room(9, 0, -1, { gameid: 5, playId: 3 }),
  ];

  // The tables are built anew for each test, so a test may delete or replace entries without
  // affecting the next one.
  D.roomRule = Object.fromEntries(rows.map((row) => [row.roomid, row]));
  D.gameRule = {
    1: { ruleid: 1, gameid: 4041, rulename: '', roomid: [1001, 1002, 1003, 1004, 1005, 1006] },
    2: { ruleid: 2, gameid: 4041, rulename: '', roomid: [2001] },
    3: { ruleid: 3, gameid: 5, rulename: '', roomid: [9] },
  };

  D.Client_Config = {};
  // The 100 pieces of item 16 exactly meet the minimum of room 2001, which is why that room admits
  // a player with 0 coins.
  Object.assign(hub, {
    userManager: new UserManager(),
    userBagManager: { getValidItemCountById: (item: number) => (item === 16 ? 100 : 0) },
    httpHelper: { ipData: { city: '襄阳' } },
  });

  // deskManager is shared by all tests, and `onHandOver` changes this field, so a remembered room
  // would otherwise leak into the next test.
  deskManager.last_roomid = 0;
  setSession({ goldShowSiteID: 0 });
});

/**
 * `all_ju` is the number of hands played. The default of 10 is just enough to avoid the separate
 * choice for players with fewer than ten hands.
 */
const setPlayer = (gold_bean: number, all_ju = 10) =>
  Object.assign(hub.userManager.getLocalUserData(globalData.myUid), { gold_bean, all_ju });

test.each([
  ['a player with exactly the minimum number of coins may enter the room', 1001, 1000, true],
  ['a player with one coin too few may not enter the room', 1001, 999, false],
  ['a player with exactly the maximum number of coins may enter the room', 1001, 5000, true],
  ['a player with one coin too many may not enter the room', 1001, 5001, false],
  ['a rich player may enter a room without an upper limit that is open all day', 1003, 1e9, true],
  ['a player may not enter a room outside its opening hours', 1006, 10_000, false],
  ['a player with enough of the room’s second currency may enter without coins', 2001, 0, true],
  ['a player may not enter an unknown room', 7, 1e9, false],
])('%s', (_, id, coins, isAllowed) => {
  setPlayer(coins);
  expect(deskManager.isCanJoinByRoomId(id)).toBe(isAllowed);
});

// Each result pairs a code with a room: 0 to stay, 2 to move down, 3 to move up, -1 if the room is
// too expensive. The last two columns differ in two cases. With 600 coins, the player is above the
// `leavecoins` of 500 but below the minimum of 1000. With 12,000, rooms 1002 and 1003 both fit,
// and the first method takes the higher one, the second the lower.
test.each<[string, number, number, [number, number], [number, number]]>([
  ['a player whose balance has fallen below the minimum for entering may still stay', 1001, 600, [0, 1001], [-1, 1001]],
  ['a player who has won much moves to the highest room that fits', 1001, 12_000, [3, 1003], [3, 1002]],
  ['a player who has won moves up to the room that fits', 1001, 6000, [3, 1002], [3, 1002]],
  ['a player who has lost moves down to the room that fits', 1003, 6000, [2, 1002], [2, 1002]],
  ['a player who has lost nearly everything moves down to the lowest room', 1002, 1000, [2, 1001], [2, 1001]],
  ['a player who can’t afford any room gets the lowest one, marked as too expensive', 1003, 10, [-1, 1001], [-1, 1001]],
  ['a player whose balance still fits stays in the room', 1002, 6000, [0, 1002], [0, 1002]],
])('the room for the next hand depends on the balance: %s', (_, from, coins, next, onArrival) => {
  setPlayer(coins);
  setSession({ goldSiteID: from });
  expect(deskManager.againCheckNextSessions()).toEqual(next);
  expect(deskManager.againCheckNextSessions_noLeavecoins()).toEqual(onArrival);
});

/**
 * The two lists are matched by position: 襄阳, the city set up for the player, is second, so it
 * leads to room 2001.
 */
const CITIES = { globalString: '武汉,襄阳', globalArry: [1003, 2001] };

// The room played last comes first. With 5000 coins, 1003 is too expensive, and of 1001 and 1002,
// which both fit, the higher is opened. The city's room takes precedence over the operator's under
// key 1.
test.each<[string, number, number, object, number]>([
  ['the quick start opens the room that was played last', 1002, 5000, {}, 1002],
  ['the quick start opens a lower room if the one played last is too expensive now', 1003, 5000, {}, 1002],
  ['the quick start opens the lowest room if none fits', 1003, 5, {}, 1001],
  ['the quick start opens the room for the player’s city', 0, 5000, { 5: CITIES, 1: { globalInt32: 1002 } }, 2001],
  ['the quick start opens the room chosen by the operator', 7, 5000, { 1: { globalInt32: 1002 } }, 1002],
  ['the quick start opens the first room whose game this client can show', 0, 1000, {}, 1001],
])('%s', (_, last, coins, config, expected) => {
  setPlayer(coins);
  deskManager.last_roomid = last;
  D.Client_Config = config as any;
  expect(deskManager.gethallFastGame()).toBe(expected);
});

test.each([
  ['after a hand, the quick start remembers the higher room into which the player has to move', undefined, 1003],
  ['after a hand played by the player’s assistant, the quick start remembers no other room', PlayType.WATCHING, 0],
])('%s', (_, play_type, expected) => {
  setPlayer(12_000);
  setSession({ goldSiteID: 1001, entergame: { play_type } });
  deskManager.onHandOver();
  expect(deskManager.last_roomid).toBe(expected);
});

// Room 1003 was played last and is affordable, yet 1002 is expected: 12,000 coins exceed the 5000
// allowed in 1001, which makes 1002 the lowest that fits.
test('for a player with fewer than ten hands, the quick start opens the lowest room that fits the balance', () => {
  setPlayer(12_000, 9);
  deskManager.last_roomid = 1003;
  expect(deskManager.gethallFastGame()).toBe(1002);
});

test('the quick start also works for new players if no rule set contains the room chosen by the operator', () => {
  setPlayer(12_000, 0);
  D.Client_Config = { 1: { globalInt32: 2001 } } as any;
  delete D.gameRule[2];
  expect(deskManager.gethallFastGame()).toBe(2001);
});

test('finds both the lowest and the highest room of a rule set that fit the player’s balance', () => {
  setPlayer(12_000);

  const both = (rule: number) => [
    deskManager.getFastEnterRoomIdByRuleId(rule),
    deskManager.getFastEnterRoomByFlashback(rule),
  ];

  // Rule set 3 gives -1 although its room has no minimum, because the client can't show its game.
  // Rule set 4 doesn't exist.
  expect([1, 2, 3, 4].map(both)).toEqual([
    [1002, 1003],
    [2001, 2001],
    [-1, -1],
    [-1, -1],
  ]);
});

test('a player is offered a higher room at most once a day', () => {
  setPlayer(12_000);

  // With `show` false, the call only asks whether an offer is due and doesn't use up the day's
  // offer, so the third call still returns true. From room 1003 there is nothing higher to offer.
  const isOffered = (from = 1002, show = true) => deskManager.checkSession(1, from, 'Ingame', null, null, show);
  hub.uiManager.getUiFrm = () => {};
  expect([isOffered(1003), isOffered(1002, false), isOffered(), isOffered(), isOffered(1002, false)]).toEqual([
    false,
    true,
    true,
    false,
    false,
  ]);

  // The offer is due again a day later, and a stored value that can't be read as a time doesn't
  // block it.
  (clock as VirtualClock).advance(24 * 3600 * 1000);
  expect(isOffered()).toBe(true);
  storage.set('Session_0_Ingame1003', 'spoiled');
  expect(isOffered()).toBe(true);
});
