/*
 * Runs `UserManager` against a fake hall server and a virtual clock, and checks the records,
 * requests, popups and toasts that result. A test first puts replies into `hall.replies`, or sends
 * a message with `hall.push`, then triggers the manager by a call or an event, and finally
 * compares the player's record with what it expects. `hall.sent` shows which requests went out, so
 * the tests can tell a cached answer from a new request. The manager is new for each test, but the
 * session, `D`, `env` and `hub` are shared, so values set there outlast a test unless they are set
 * back.
 */
import { afterEach, beforeEach, describe, expect, test } from 'vitest';
import { FakeHall } from '../../../testing/fakeHall.ts';
import { D } from '../../core/config/D.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { HallMessage } from '../../core/wire/defineMessages.ts';
import { Hall, type RequestName } from '../../core/wire/hallMessages.ts';
import { setSession } from '../../demo/setSession.ts';
import { flushPromises, setClock, VirtualClock } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import { hub } from '../../hub.ts';
import { popup } from './PopupQueue.ts';
import { UserManager } from './UserManager.ts';

let time: VirtualClock;
let hall: FakeHall;
let users: UserManager;
let stop: () => void;
let changes: string[];
/**
 * Kept as one constant because `afterEach` has to remove the same function that `beforeEach`
 * added. It reads `changes` when it is called, so it writes to the current test's array.
 */
const recordChange = (change: { uid: number; prop: string }) => changes.push(`${change.uid} ${change.prop}`);

beforeEach(() => {
  time = setClock(new VirtualClock());
  hall = new FakeHall();
  users = new UserManager();
  hub.userManager = users;
  stop = users.wake();
  changes = [];
  eventMananger.AddListener(EventName.on_user_change, recordChange);
});
// `stop` is what `wake` returned for this test's manager. The desk is set back because the desk
// number decides which request fetches a player's record.
afterEach(() => {
  eventMananger.RemoveListener(EventName.on_user_change, recordChange);
  stop();
  setSession({ deskID: 0 });
});

describe('records', () => {
  test('keeps one record per player and reports changes to it', () => {
    const record = users.getLocalUserData('500002');
    expect(record).toMatchObject({ uid: 500002, head: '', gold_bean: 0, account_level: 1, head_frame: 2000001 });

    // The ID was a string above and is a number here, yet both must lead to the same record. The
    // second assignment of 5 changes nothing and sends no event, while a new empty array counts as
    // a change although its content is equal.
    users.getLocalUserData(500002).gold_bean = 5;
    record.gold_bean = 5;
    record.haveTitles = [];
    expect(changes).toEqual(['500002 gold_bean', '500002 haveTitles']);
  });

  test('a reply updates the record; a failed request leaves it unchanged and is sent again next time', async () => {
    hall.replies.getUserDetails = { ret: 0, err_id: 1 };

    const load = () => users.getUserDetailedInfo({ target_user_id: 500002 });
    expect((await load()).head).toBe('');

    time.advance(1);
    // `uid` and `__dataChanged__` must not reach the record. A copied `uid` would turn player
    // 500002 into player 7, and a copied `__dataChanged__` would hide the method that reports
    // changes.
    hall.replies.getUserDetails = { ret: 1, err_id: 0, uid: 7, head: 'a', is_online: 1, __dataChanged__: 1 };

    const record = await load();
    expect(record).toMatchObject({ uid: 500002, head: 'a', is_online: 1 });
    expect(record).not.toHaveProperty('ret');

    // Shows that changes are still reported after the reply with `__dataChanged__`. The load that
    // follows is answered from the cache, so two requests remain: the failed one and the
    // successful one. `is_online` isn't declared in `UserData`, so it is stored without appearing
    // in `changes`.
    record.name = 'b';
    time.advance(1000);
    await load();
    expect(hall.sent).toHaveLength(2);
    expect(hall.sent[0]).toMatchObject({ request: 'getUserDetails', key: 500002 });
    expect(changes).toEqual(['500002 head', '500002 name']);
  });

  // Neither the ID nor the desk decides alone: 123456 is fetched with `getUser` at desk 0 but with
  // `getTableBot` at desk 5, where 500002 still needs `getUser`. The caller doesn't pass
  // `target_type`, so the 0 in the request is filled in on the way.
  test.each<[number, number, RequestName]>([
    [123456, 0, 'getUser'],
    [123456, 5, 'getTableBot'],
    [500002, 5, 'getUser'],
  ])('the record of player %d is fetched at desk %d with the request %s', async (target_user_id, desk, request) => {
    setSession({ deskID: desk });
    hall.replies[request] = { ret: 1 };
    await users.getUserBaseInfo({ target_user_id, index: 2 }, 0);
    expect(hall.sent).toMatchObject([{ request, key: target_user_id, target_user_id, target_type: 0, index: 2 }]);
  });

  test('fetches the player’s balances again after each login, as push messages sent in between are lost', async () => {
    // The first round stores a balance of 0. In the second, the clock has moved by just 1, so a
    // reply taken from the cache would leave the balance at 0 instead of 3280.
    for (const holy_bean of [0, 3280]) {
      hall.replies.getOwnUser = { ret: 1, holy_bean };
      eventMananger.sendEvent(EventName.on_net_disconnect, 1);
      eventMananger.sendEvent(EventName.on_sys_login);
      await flushPromises();
      time.advance(1);
      expect(users.getLocalUserData(globalData.myUid).holy_bean).toBe(holy_bean);
    }
  });

  test('repeats the request for the player’s own data after a login if the response is late', async () => {
    // The first answer stands for a request without a reply, the second for its repetition. A
    // single login event has to use up both.
    const responses = [{ __retErr: 1 }, { ret: 1, name: '小满' }];
    hall.replies.getOwnUser = () => responses.shift()!;
    eventMananger.sendEvent(EventName.on_sys_login);
    await flushPromises();
    expect(users.getLocalUserData(globalData.myUid).name).toBe('小满');
  });

  test('sets coins and expired skins to 0 if the server leaves them out of its response', async () => {
    const [own, other] = [globalData.myUid, 500002].map((uid) => users.getLocalUserData(uid));
    // A field missing from the reply means 0 for the coins, the winning effect and the title, but
    // `eff_hall` keeps 800001. Its default in `UserData` isn't 0 either.
    Object.assign(own!, { quenti_score: 5000, eff_hupai: 8, title: 9, eff_hall: 800001 });
    hall.replies.getOwnUser = hall.replies.getUser = hall.replies.getUserDetails = { ret: 1 };
    await users.getMyHallUserInfo(0);
    expect(own).toMatchObject({ quenti_score: 0, eff_hupai: 0, title: 0, eff_hall: 800001 });

    other!.gold_bean = 5000;
    await users.getUserBaseInfo({ target_user_id: 500002 }, 0);
    expect(other!.gold_bean).toBe(0);

    // Set again because the request before has just reduced it to 0; otherwise this check would
    // pass without testing `getUserDetailedInfo`.
    other!.gold_bean = 5000;
    await users.getUserDetailedInfo({ target_user_id: 500002 }, 0);
    expect(other!.gold_bean).toBe(0);
  });

  test('fetches a long player list in batches, and sends nothing if all names are known', async () => {
    const uids = Array.from({ length: 250 }, (_, at) => 500100 + at);
    // Just the first of the 250 names is unknown, but that is enough for the whole list to be
    // requested, in batches of 100, 100 and 50.
    for (const uid of uids.slice(1)) users.getLocalUserData(uid).name = 'known';
    // The batches after the first fail, yet the result must still have 250 entries. The returned
    // entry contains no ID, so its position in the list is what links it to `uids[0]`.
    hall.replies.getUsers = ({ user_id_list: [first] }) =>
      first === uids[0] ? { ret: 1, user_list: [{ name: 'new', head: '', head_frame: 1 }] } : { ret: 0 };

    expect(Object.keys(await users.getUserListInfo(uids))).toHaveLength(250);
    expect(hall.sent.map((request) => (request.user_id_list as number[]).length)).toEqual([100, 100, 50]);
    expect(users.getLocalUserData(uids[0]!)).toMatchObject({ name: 'new', head: '', head_frame: 1 });

    await users.getUserListInfo(uids);
    expect(hall.sent).toHaveLength(3);
  });
});

describe('pushes', () => {
  // A function, because the manager is replaced before each test and the record has to be looked
  // up in the current one.
  const own = () => users.getLocalUserData(globalData.myUid);

  // Each row gives the title, the message, its content and the expected fields. Both balances of a
  // new record are 0, so a row that expects 9 and 0 also shows that the other balance was left
  // alone.
  test.each<[string, HallMessage, object, object]>([
    [
      'a push message updates the player’s coins',
      Hall.balanceChanged,
      { change_type: 2, cur_value: 9 },
      { gold_bean: 9, holy_bean: 0 },
    ],
    [
      'a push message updates the player’s diamonds',
      Hall.balanceChanged,
      { change_type: 1, cur_value: 9 },
      { gold_bean: 0, holy_bean: 9 },
    ],
    [
      'a push message without a balance sets the coins to 0',
      Hall.balanceChanged,
      { change_type: 2 },
      { gold_bean: 0, holy_bean: 0 },
    ],
    [
      'a push message with an unknown type of balance changes nothing',
      Hall.balanceChanged,
      { change_type: 3, cur_value: 9 },
      { gold_bean: 0, holy_bean: 0 },
    ],
    [
      'a push message updates the currency of the battle rooms',
      Hall.battleBalanceChanged,
      { ret: 1, score: 4 },
      { quenti_score: 4 },
    ],
    ['a push message updates a player’s charm', Hall.charmChanged, { target_user_id: 500001, charm: 3 }, { charm: 3 }],
    [
      'a push message updates the player’s titles',
      Hall.titlesChanged,
      { all_title_id: [1, 2], new_title_id: [2] },
      { haveTitles: [1, 2], newTitles: [2] },
    ],
    [
      'a push message about the balances at the table updates the player’s coins',
      Hall.deskBalancesChanged,
      { players: [{ user_id: 500001, gold: 7 }] },
      { gold_bean: 7 },
    ],
  ])('%s', (_, message, content, record) => {
    // Nothing is awaited between the push and the check, so the record has to be updated
    // synchronously.
    hall.push(message, content);
    expect(own()).toMatchObject(record);
  });

  test('a table that plays for the second currency doesn’t change the coins', () => {
    // Site 3 gets a rule with `ruletype` 1. The push is the same one that sets the coins to 7 in
    // the table above, so the rule alone makes the difference.
    D.roomRule = { 3: { ruletype: 1 } as any };
    setSession({ goldSiteID: 3 });
    hall.push(Hall.deskBalancesChanged, { players: [{ user_id: 500001, gold: 7 }] });
    setSession({ goldSiteID: 0 });
    expect(own().gold_bean).toBe(0);
  });

  test('announces only a higher VIP level, after updating the record', async () => {
    const levels: unknown[] = [];
    const listener = () => levels.push(own().vip_level);
    const vipManager = { getVipPri: () => {}, setLevelUp: (from: number, to: number) => levels.push([from, to]) };

    Object.assign(hub, { vipManager });
    hall.replies.getOwnUser = { ret: 1 };
    await users.getMyHallUserInfo();
    eventMananger.AddListener(EventName.on_vip_levelup, listener);
    // The level rises from 0 to 2. The listener reads 2 from the record, which proves that the
    // record was updated before the event, and `setLevelUp` then receives 0 and 2. The next push
    // repeats level 2, so it only raises the experience to 150.
    hall.push(Hall.vipLevelChanged, { vip_level: 2, vip_exp: 100 });
    hall.push(Hall.vipLevelChanged, { vip_level: 2, vip_exp: 150 });
    eventMananger.RemoveListener(EventName.on_vip_levelup, listener);
    expect(levels).toEqual([2, [0, 2]]);
    expect(own().vip_exp).toBe(150);
  });

  test('levels that the player has reached while the connection was down are announced after the next login, but only once', async () => {
    const levels: number[][] = [];
    const accountManager = { setLevelUp: (from: number) => levels.push([from]), getFreeCanGet: () => {} };
    const vipManager = { setLevelUp: (from: number, to: number) => levels.push([from, to]) };
    Object.assign(hub, { accountManager, vipManager });

    // The first load raises the levels from their defaults, 1 and 0, to 4 and 2 without an
    // announcement, as there is no earlier state of the player to compare them with.
    hall.replies.getOwnUser = { ret: 1, account_level: 4, vip_level: 2 };
    await users.getMyHallUserInfo(0);
    expect(levels).toEqual([]);

    hall.replies.getOwnUser = { ret: 1, account_level: 5, vip_level: 3 };
    time.advance(60_000);
    eventMananger.sendEvent(EventName.on_sys_login);
    await flushPromises();
    // The login has already stored level 5 and announced the step from 4, so this push with the
    // same level must add nothing to `levels`.
    hall.push(Hall.accountLevelChanged, { new_level: 5, account_exp: 100 });
    expect(levels).toEqual([[4], [2, 3]]);
  });

  test('reports the player’s balances to the page that embeds the game', () => {
    const reports: unknown[] = [];
    // Only the first three arguments of a report are compared. The third is JSON text, so the
    // order of its fields matters, too.
    Object.assign(hub, { Gh5Sdk: { reportUserInfo: (...report: unknown[]) => reports.push(report.slice(0, 3)) } });
    env.framed = true;
    hall.push(Hall.balanceChanged, { change_type: 2, cur_value: 9 });
    env.framed = false;
    expect(reports).toEqual([[500001, '', '{"gold_bean":9,"holy_bean":0}']]);
  });
});

test.each([
  ['a title is equipped if the server accepts it', { ret: 1 }, 8, true],
  ['a title is equipped if the server accepts it with another result code', { ret: 2 }, 8, true],
  ['a title isn’t equipped if the server refuses it', { ret: 0, err_id: 1 }, undefined, false],
  ['a title isn’t equipped if the server doesn’t respond', undefined, undefined, false],
])('%s', async (_, reply, title, isEquipped) => {
  D.errorCode = { 1: { type: 1, errorInfo: '没有' } };
  hall.replies.changeTitle = reply;

  let calls = 0;
  // Not awaited here: without a response, the promise stays pending until the connection drops
  // below, and waiting for it now would block the test.
  const change = users.changeTitle(8, () => calls++);

  await time.pass(1);
  // If the server doesn't respond, the request ends when the connection drops.
  setSession({ loginState: false });
  eventMananger.sendEvent(EventName.on_net_disconnect, 1);
  // The callback is expected once after a success and not at all after a failure, hence
  // `Number(isEquipped)`. An `undefined` title is the default of a new record.
  expect([await change, users.getLocalUserData(500001).title, calls]).toEqual([isEquipped, title, Number(isEquipped)]);
});

test('copying the player’s platform account updates only the fields that the server accepts, and reports a refusal', async () => {
  // The request with `opt` 2 is refused, which leaves the name empty while the picture and the sex
  // are updated.
  hall.replies.changeProfile = ({ opt }) => ({ ret: opt === 2 ? 0 : 1 });
  const account = { userInfo: { avatarUrl: 'a', nickName: 'b', gender: 2 } };
  await users.updateWxInfo(account);
  expect(users.getLocalUserData(500001)).toMatchObject({ head: 'a', name: '', sex: 2 });

  // Now the missing name is accepted as well. The last call finds a record that already matches
  // the account, so its toast differs from that of a successful update.
  hall.replies.changeProfile = { ret: 1 };
  await users.updateWxInfo(account);
  await users.updateWxInfo(account);
  expect(hall.toasts).toEqual(['同步微信信息失败', '已同步', '已同步最新']);
});

test('switching accounts clears the previous account’s data and popups', async () => {
  hall.replies.getOwnUser = { ret: 1, telephone: '1' };
  await users.getMyHallUserInfo();
  users.setTitleInfo([1], [1]);
  users.queuePopups(() => popup('UiHallTip', (form) => form.show()));
  // Waits behind the popup that is open. It fails the test if it runs, because the switch has to
  // discard it rather than let it follow when the popup closes.
  users.showNextFun(() => expect.fail());
  await flushPromises();

  // The new ID is in place before the event is sent, so listeners that read `globalData.myUid`
  // already see the new player.
  setSession({ myUid: 500009 });
  eventMananger.sendEvent(EventName.on_account_change, 500001, 500009);
  await flushPromises();
  expect(users.getLocalUserData(500001).telephone).toBe('');
  expect([hall.open, users.funcList, hall.dots]).toEqual([[], [], { backpack_title_title: 0 }]);
});
