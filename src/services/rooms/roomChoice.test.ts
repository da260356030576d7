import { beforeEach, expect, test } from 'vitest';
import { FakeHall } from '../../../testing/fakeHall.ts';
import { D } from '../../core/config/D.ts';
import { PlayType } from '../../core/constants/PlayType.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { clock, useClock, VirtualClock } from '../../engine/clock.ts';
import { storage } from '../../engine/storage.ts';
import { hub } from '../../hub.ts';
import { UserManager } from '../player/UserManager.ts';
import { deskManager } from './deskManager.ts';

/** Five in the afternoon. */
const NOW = new Date(2026, 0, 5, 17).getTime();

const room = (roomid: number, mincoins: number, maxcoins: number, more: object = {}): any => ({
  roomid,
  gameid: 4041,
  playId: 1,
  roomlve: 1,
  roomname: `房间${roomid}`,
  mincoins,
  maxcoins,
  ...more,
});

beforeEach(() => {
  useClock(new VirtualClock(NOW));
  new FakeHall();
  const rows = [
    room(1001, 1000, 5000, { leavecoins: 500 }),
    room(1002, 4000, 20_000),
    room(1003, 10_000, -1, { Opentime: [10, 10] }),
    // Higher, but not for an automatic move.
    room(1004, 10_000, -1, { roomlve: 9 }),
    room(1005, 10_000, -1, { Showduration: [10, 22] }),
    room(1006, 10_000, -1, { Opentime: [18, 9] }),
    room(2001, 100, -1, { playId: 2, ruletype: 1 }),
    // There is no table for it.
    room(9, 0, -1, { gameid: 5, playId: 3 }),
  ];
  D.roomRule = Object.fromEntries(rows.map((row) => [row.roomid, row]));
  D.gameRule = {
    1: { ruleid: 1, gameid: 4041, roomid: [1001, 1002, 1003, 1004, 1005, 1006] },
    2: { ruleid: 2, gameid: 4041, roomid: [2001] },
    3: { ruleid: 3, gameid: 5, roomid: [9] },
  };
  D.Client_Config = {};
  Object.assign(hub, {
    userManager: new UserManager(),
    userBagManager: { getValidItemCountById: (item: number) => (item === 16 ? 100 : 0) },
    httpHelper: { ipData: { city: '襄阳' } },
  });
  deskManager.last_roomid = 0;
  globalData.goldShowSiteID = 0;
});

const have = (gold_bean: number, all_ju = 10) =>
  Object.assign(hub.userManager.getLocalUserData(globalData.myUid), { gold_bean, all_ju });

test.each([
  ['exactly enough', 1001, 1000, true],
  ['one too few', 1001, 999, false],
  ['exactly the limit', 1001, 5000, true],
  ['one too many', 1001, 5001, false],
  ['open all day, without a limit', 1003, 1e9, true],
  ['open from the evening to the morning', 1006, 10_000, false],
  ['by the second currency', 2001, 0, true],
  ['no such room', 7, 1e9, false],
])('a room may be entered: %s', (_, id, coins, may) => {
  have(coins);
  expect(deskManager.isCanJoinByRoomId(id)).toBe(may);
});

test.each<[string, number, number, [number, number], [number, number]]>([
  ['less is enough to stay', 1001, 600, [0, 1001], [-1, 1001]],
  ['the highest that fits', 1001, 12_000, [3, 1003], [3, 1002]],
  ['one that fits, from below', 1001, 6000, [3, 1002], [3, 1002]],
  ['one that fits, from above', 1003, 6000, [2, 1002], [2, 1002]],
  ['down to the lowest', 1002, 1000, [2, 1001], [2, 1001]],
  ['none', 1003, 10, [-1, 1001], [-1, 1001]],
  ['where he is, anew', 1002, 6000, [0, 1002], [0, 1002]],
])('after a hand: %s', (_, from, coins, next, anew) => {
  have(coins);
  globalData.goldSiteID = from;
  expect(deskManager.againCheckNextSessions()).toEqual(next);
  expect(deskManager.againCheckNextSessions_noLeavecoins()).toEqual(anew);
});

const CITIES = { globalString: '武汉,襄阳', globalArry: [1003, 2001] };

test.each<[string, number, number, object, number]>([
  ['the last room', 1002, 5000, {}, 1002],
  ['a lower one than the last', 1003, 5000, {}, 1002],
  ['the lowest, when none fits', 1003, 5, {}, 1001],
  ['what is played in the city', 0, 5000, { 5: CITIES, 1: { globalInt32: 1002 } }, 2001],
  ['what the operator wants', 7, 5000, { 1: { globalInt32: 1002 } }, 1002],
  ['the first with a table', 0, 1000, {}, 1001],
])('the fast start leads to %s', (_, last, coins, config, to) => {
  have(coins);
  deskManager.last_roomid = last;
  D.Client_Config = config as any;
  expect(deskManager.gethallFastGame()).toBe(to);
});

test.each([
  ['that he has played', undefined, 1003],
  ['of his assistant', PlayType.WATCHING, 0],
])('the fast start follows him after a hand %s', (_, play_type, to) => {
  have(12_000);
  Object.assign(globalData, { goldSiteID: 1001, entergame: { play_type } });
  deskManager.onHandOver();
  expect(deskManager.last_roomid).toBe(to);
});

test('the fast start leads a newcomer to the lowest room that fits', () => {
  have(12_000, 9);
  deskManager.last_roomid = 1003;
  expect(deskManager.gethallFastGame()).toBe(1002);
});

test('a rule is entered at its lowest or its highest room', () => {
  have(12_000);
  const both = (rule: number) => [
    deskManager.getFastEnterRoomIdByRuleId(rule),
    deskManager.getFastEnterRoomByFlashback(rule),
  ];
  expect([1, 2, 3, 4].map(both)).toEqual([
    [1002, 1003],
    [2001, 2001],
    [-1, -1],
    [-1, -1],
  ]);
});

test('a higher room is offered once a day', () => {
  have(12_000);
  const offered = (from = 1002, show = true) => deskManager.checkSession(1, from, 'Ingame', null, null, show);
  hub.uiManager.getUiFrm = () => {};
  expect([offered(1003), offered(1002, false), offered(), offered(), offered(1002, false)]).toEqual([
    false,
    true,
    true,
    false,
    false,
  ]);
  (clock as VirtualClock).advance(24 * 3600 * 1000);
  expect(offered()).toBe(true);
  storage.set('Session_0_Ingame1003', 'spoiled');
  expect(offered()).toBe(true);
});
