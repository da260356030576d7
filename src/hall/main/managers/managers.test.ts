/*
 * Drives the hall's managers together through a fake server and the shared event manager, then
 * checks the state, events and requests that result. Each test gets new managers, while the
 * configuration tables, the session, the hub and the environment are shared objects that the tests
 * change in place. The setup therefore clears the player's test groups, and the teardown stops the
 * managers, so that those of one test don't react to the events of the next.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { FakeHall } from '../../../../testing/fakeHall.ts';
import { AppConfig } from '../../../core/config/AppConfig.ts';
import { D } from '../../../core/config/D.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName, GmeventName } from '../../../core/events/EventName.ts';
import { DeskState } from '../../../core/state/DeskState.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { Hall } from '../../../core/wire/hallMessages.ts';
import { setSession } from '../../../demo/setSession.ts';
import { flushPromises } from '../../../engine/clock.ts';
import { env } from '../../../engine/env.ts';
import { hub } from '../../../hub.ts';
import { adReports } from './AdDeveloperHelper.ts';
import { gpsManager } from './gpsManager.ts';
import { createHallManagers } from './managers.ts';
import { PushScence } from './pushPositions.ts';

let hall: FakeHall;
let managers: ReturnType<typeof createHallManagers>;
let isAtTable: boolean;
/** Names of the visible windows. */
let visibleWindows: string[];

beforeEach(() => {
  hall = new FakeHall({ reportLocation: { ret: 1 }, getLessonProgress: { ret: 1, err_id: 0, finishType: [2, 5, 3] } });
  [isAtTable, visibleWindows] = [false, []];
  // Both functions read the variables on each call, so a test can move the player by assigning to
  // them after the managers exist.
  hub.scenceManager.isInGamesceen = () => isAtTable;
  hub.uiManager.getUIVisible = (name: string) => visibleWindows.includes(name);
  managers = createHallManagers();

  // `gpsManager` has no `wake`, so it gets an empty function, and the teardown can call each entry
  // alike.
  const stops = Object.values(managers).map((manager) => ('wake' in manager ? manager.wake() : () => {}));
  setSession({ group_data: { char_id: 0, group_list: [] } });

  return () => {
    for (const stop of stops) stop();
    Object.assign(env, { miniGame: false });
  };
});

/**
 * In whole seconds, the unit in which `activeGroups` compares the start and end of a test.
 */
const now = () => Math.floor(globalData.getServerTime() / 1000);
/**
 * The test began two hours ago and ends in 60 seconds, less `age`. With an age of 3600 it ended
 * 3540 seconds ago, so the group counts as 0.
 */
const group = (char_group_id: number, age = 0) => ({
  char_group_id,
  start_time: now() - 7200,
  end_time: now() + 60 - age,
});

function setUpTables(): void {
  const level = (id: number, ABgroup: number, vipValue: number) => ({ id, ABgroup, vipValue }) as any;
  // Group 1 has the divisor 200, so the ids 201 and 202 leave 1 and 2 and become levels 0 and 1.
  // Group 0 has the divisor 100, which maps ids 1 and 2 to the same levels.
  D.vipGrow = { 1: level(1, 0, 10), 2: level(2, 0, 20), 201: level(201, 1, 5), 202: level(202, 1, 6) };
  // Rooms 1 and 2 belong to group 0, rooms 3 and 4 to group 1. With `ruletype` 0, the gold group
  // decides which of them the player sees.
  D.roomRule = Object.fromEntries(
    [0, 0, 1, 1].map((ab_group_id, i) => [i + 1, { ruletype: 0, roomlve: 1, mincoins: 0, ab_group_id }]),
  ) as any;
  // Rule set 8 has no rooms for group 1, which covers the case where `roomsFor` returns an empty
  // list. The rule set is then expected to keep rooms 1 and 2.
  D.gameRule = { 7: { ruleid: 7, roomid: [1, 2, 3, 4] }, 8: { ruleid: 8, roomid: [1, 2] } } as any;
}
const rooms = () => [7, 8].map((rule) => D.gameRule[rule]!.roomid);
const vipValues = () => Object.entries(D.vipGrow).map(([level, row]) => [level, row!.vipValue]);

test('the player’s A/B test groups decide their VIP levels and rooms, which return to normal when the test ends', () => {
  setUpTables();
  // The position in the list decides the kind of group: the first entry is for gold and selects
  // the rooms, the fourth is for VIP and selects the levels.
  eventMananger.sendEvent(EventName.on_dealabtable, 9, [group(1), group(0), group(0), group(1)]);
  expect([rooms(), vipValues()]).toEqual([
    [
      [3, 4],
      [1, 2],
    ],
    [
      ['0', 5],
      ['1', 6],
    ],
  ]);

  // The test has ended. If the server reports this while the player is at a table, the rooms change only after they
  // have returned to the hall.
  isAtTable = true;
  hall.push(Hall.testGroupsChanged, { char_id: 9, group_list: [group(0), group(0), group(0), group(1, 3600)] });
  expect(rooms()[0]).toEqual([3, 4]);
  // `isAtTable` is still true here, so it is this event, sent without a list, that has to bring
  // the new rooms into effect.
  eventMananger.sendEvent(EventName.on_dealabtable);
  expect([globalData.group_id, rooms()[0], vipValues()]).toEqual([
    [0, 0, 0, 0],
    [1, 2],
    [
      ['0', 10],
      ['1', 20],
    ],
  ]);
});

test('a rule set without rooms in the configuration table doesn’t affect the others', () => {
  setUpTables();
  // Integer keys are enumerated in ascending order, so rule set 1 comes before 7 and 8. An error
  // on its missing room list would keep the later ones from being filtered.
  D.gameRule = { 1: { ruleid: 1 } as any, ...D.gameRule };
  eventMananger.sendEvent(EventName.on_dealabtable, 9, [group(1)]);
  expect([D.gameRule[1]!.roomid, rooms()[0]]).toEqual([[], [3, 4]]);
});

test('the A/B test groups of one account aren’t applied to the next one that logs in', () => {
  setUpTables();
  globalData.signIn(500_001);
  eventMananger.sendEvent(EventName.on_dealabtable, 9, [group(1)]);
  globalData.signIn(500_002);
  // Missing entries count as group 0, so an empty list must replace the first account's group 1
  // rather than leave it in place.
  eventMananger.sendEvent(EventName.on_dealabtable, 0, []);
  expect([globalData.char_id, managers.ABTestManager.getUserCurrGroup(0)]).toEqual([0, 0]);
});

const { HALL, SHOP, GAME_OVER, GAME_PLAY, ALL } = PushScence;
// The columns are the recommended places in order, the visible windows, whether the player is at a
// table, and the place expected to be chosen. In the first case the shop isn't visible, and the
// hall wins over `ALL`, which always matches, because it is listed earlier. `POSITIONS` has no
// entry for 77.
test.each([
  [
    'an activity that the operator recommends for several places opens for the first of them where the player is now',
    [SHOP, HALL, ALL],
    ['UiHallMain'],
    false,
    HALL,
  ],
  [
    'an activity recommended for the end of a game opens while the result is shown',
    [GAME_PLAY, GAME_OVER],
    ['uiGamediss'],
    true,
    GAME_OVER,
  ],
  [
    'an activity recommended for the end of a game doesn’t open before the result is shown',
    [GAME_PLAY, GAME_OVER],
    [],
    true,
    undefined,
  ],
  ['an activity recommended only for unknown places never opens', [77], ['UiHallMain'], false, undefined],
])('%s', (_name, places, windows, atTable, expected) => {
  const [received, reported] = [vi.fn(), vi.fn()];
  eventMananger.AddListener(EventName.on_actpush_shushu, received);
  eventMananger.AddListener(EventName.on_custom_shushu, reported);
  [isAtTable, visibleWindows] = [atTable, windows];
  // With the desk in this state `GAME_PLAY` can't match, and `GAME_OVER` also needs a visible
  // result window.
  setSession({ deskStateType: DeskState.over });

  const pos_list = places.map((pos_id) => ({ pos_id }));
  const push = { params: { act_id: '12', temp_id: 3, pos_list }, '#ops_receipt_properties': { a: 1 } };

  // Before `init`, a recommendation is reported but not forwarded. The single call expected below
  // also shows that it isn't forwarded later in addition to the second one.
  hall.push(Hall.recommendationReceived, push);
  expect(received).not.toHaveBeenCalled();
  managers.shushuPushManager.init();
  hall.push(Hall.recommendationReceived, push);
  eventMananger.RemoveListener(EventName.on_actpush_shushu, received);
  eventMananger.RemoveListener(EventName.on_custom_shushu, reported);

  // The activity's id arrives as a string and is forwarded as a number, and `temp_id` becomes
  // `act_type`.
  const forwarded = { act_id: 12, act_type: 3, pos_list, ops_receipt_properties: { a: 1 }, curr_pos_id: expected };
  expect(received.mock.calls).toEqual(expected === undefined ? [] : [[forwarded]]);
  expect(reported.mock.calls).toEqual([
    ['c_receivepush_success', push],
    ['c_receivepush_success', push],
  ]);
});

test('uploads the player’s position unless they refuse to share it, and computes distances', async () => {
  const done = vi.fn();
  await managers.posManager.getPosAndUpload(done);
  expect(hall.sent).toMatchObject([{ request: 'reportLocation', location: 420111 }]);
  Object.assign(env, { miniGame: true });
  // A position of null stands for a player who refuses. Neither a second request nor a second call
  // of `done` may follow.
  Object.assign(hub, { miniGame: { getGps: async () => null } });
  await managers.posManager.getPosAndUpload(done);
  expect([hall.sent.length, done.mock.calls.length]).toEqual([1, 1]);

  const at = (latitude: number, longitude: number) => ({ latitude, longitude });
  // One thousandth of a degree is 6378137 m × π / 180 / 1000 = 111.319 m, which is rounded to
  // 111.3.
  expect(gpsManager.getDistance(at(0, 0), at(0.001, 0))).toBeCloseTo(111.3, 6);
  // These places are exactly opposite each other: the two terms are 0.25 and 0.75, and their sum
  // is the limit of 1, above which `Math.asin` would return NaN. The result is half the
  // circumference.
  expect(gpsManager.getDistance(at(30, 10), at(-30, -170))).toBeCloseTo(Math.PI * 6_378_137, 0);
});

test('the player’s finished lessons are sorted by number, highest first, and are kept if loading them again fails', async () => {
  expect((await managers.guidemanager.getGuideProgress())?.finishType).toEqual([5, 3, 2]);
  // `ret` is still 1, so the failure shows only in `err_id`.
  hall.replies.getLessonProgress = { ret: 1, err_id: 7 };
  expect(await managers.guidemanager.getGuideProgress()).toBeNull();
  expect(managers.guidemanager.finishGuideStep).toEqual([5, 3, 2]);
});

test('a report on player behavior contains its data as JSON within a JSON string', async () => {
  const request = vi.fn(async () => null);
  Object.assign(hub, { httpHelper: { getForm: (com: number, task: number) => ({ com, task }), request } });
  // The quotation mark has to be escaped at both levels of JSON, so a report that is encoded only
  // once fails the test.
  eventMananger.sendEvent(EventName.on_custom_report, 'Creat_Role', { a: '"' });
  await flushPromises();
  expect(request.mock.calls).toMatchObject([
    [AppConfig.HTTPOTHER, { com: 1011, task: 12, behavior_event: 'Creat_Role', user_id: '500001' }, 5000, undefined],
  ]);

  const [[, form]] = request.mock.calls as unknown as [[string, { data: string }]];
  // The first parse returns a string, the second one the data.
  expect(JSON.parse(JSON.parse(form.data))).toEqual({ a: '"' });
});

test('a new player is reported to the operator and the advertising platform once, when they see the result of their first game, even after a reconnect', () => {
  Object.assign(hub, { httpHelper: { getForm: () => ({}), request: async () => null } });

  const received: unknown[] = [];
  const { on_message_for_ad_developer, on_custom_report } = EventName;
  const stops = [on_message_for_ad_developer, on_custom_report].map((name) => {
    // Keeps only the first argument, which is the message for one event and the name of the
    // behavior for the other.
    const onEvent = (...[message]: unknown[]) => received.push(message);
    eventMananger.AddListener(name, onEvent);
    return () => eventMananger.RemoveListener(name, onEvent);
  });

  const logIn = (isFirstLogin: boolean) => {
    setSession({ isFirstLogin });
    eventMananger.sendEvent(EventName.on_tcp_login_success);
  };
  const showResult = () => eventMananger.sendEvent(GmeventName.g_result_ui_show, true);

  logIn(false);
  showResult();
  expect(received).toEqual([]);

  logIn(true);
  // The reconnect no longer counts as a first login, yet the report that is still due must not be
  // lost.
  logIn(false);
  showResult();
  showResult();
  expect(received).toEqual([{ stype: 'create' }, 'Creat_Role']);

  // The player comes back after an old account was used on the same device.
  const newPlayer = globalData.myUid;
  for (const uid of [newPlayer + 1, newPlayer]) {
    globalData.signIn(uid);
    logIn(false);
  }
  showResult();
  expect(received).toHaveLength(2);

  // Another new player signs in on the same device.
  globalData.signIn(globalData.myUid + 1);
  // This player has the same number as the old account above, so the first login is what makes the
  // report due.
  logIn(true);
  showResult();
  expect(received).toHaveLength(4);
  for (const stop of stops) stop();
  setSession({ isFirstLogin: false });
});

test('payments are reported to the advertising platform only in production and on the mini-game platform', () => {
  const sent: { url: string; data: string }[] = [];
  Object.assign(globalThis, { wx: { request: (options: (typeof sent)[0]) => sent.push(options) } });
  hub.loginService.getOpenId = () => 'open';
  Object.assign(adReports, { url: 'https://hall.cn/ads', accountId: '12' });

  const sendConversion = (stype: string, money?: number) =>
    eventMananger.sendEvent(EventName.on_message_for_ad_developer, { stype: stype as 'pay', money });
  const { ENV } = AppConfig;
  // Each pair is an environment and whether the mini-game platform is used. Of the six events
  // sent, only the payment in the last pair may lead to a request.
  for (const [environment, miniGame] of [
    [1, true],
    [2, false],
    [2, true],
  ] as const) {
    AppConfig.ENV = environment;
    Object.assign(env, { miniGame });
    // An amount of 0 must arrive as the value 0 and not be dropped as missing.
    sendConversion('pay', 0);
    sendConversion('other');
  }

  // Restored before the expectations, so that a failing one doesn't leave the changed environment
  // to other tests.
  AppConfig.ENV = ENV;
  expect(sent).toHaveLength(1);
  // The timestamp has ten digits, as in seconds, and the nonce ends with the player's id.
  expect(sent[0]!.url).toMatch(/^https:\/\/hall\.cn\/ads\/user_actions\/add\?timestamp=\d{10}&nonce=\d{13}500001$/);
  expect(JSON.parse(sent[0]!.data)).toMatchObject({
    account_id: '12',
    actions: [{ action_type: 'PURCHASE', action_param: { value: 0 }, user_id: { wechat_openid: 'open' } }],
  });
});
