/*
 * Runs the VIP manager with a real user manager against a fake hall, covering level-up popups,
 * level forecasts and used privileges. Before each test, the managers are rebuilt and placed on
 * the shared hub, because they reach each other through it. Tests set the server's answers in
 * `hall.replies`, then read `hall.sent` for requests and `hall.open` for windows. Popups and
 * replies advance through promises, so `flushPromises` has to run between an action and the check
 * of its effect.
 */
import { afterEach, beforeEach, describe, expect, test } from 'vitest';
import { FakeHall } from '../../../testing/fakeHall.ts';
import { D } from '../../core/config/D.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { setSession } from '../../demo/setSession.ts';
import { flushPromises, setClock, VirtualClock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { AccountManager } from './AccountManager.ts';
import { popup } from './PopupQueue.ts';
import { UserManager } from './UserManager.ts';
import { VipManager } from './VipManager.ts';
import { levelUpView } from './vipLevelUp.ts';

const LEVEL_UP = 'UiVipLevelUpNew';
let hall: FakeHall;
let vip: VipManager;
let stops: (() => void)[];
const own = () => hub.userManager.getLocalUserData(500001);

beforeEach(() => {
  setClock(new VirtualClock());

  // `levelReward` equals the level, and only reward 2 is configured below, so level 1 brings no
  // items.
  const level = (vipLevel: number, vipValue: number, ...extraTexts: string[]) => ({
    vipLevel,
    vipValue,
    levelReward: vipLevel,
    vipPowerInfo: ['-', '1000', '50', `${vipLevel}%`, '1次', '5%', ...extraTexts],
    PowerMark: [2, 0, 1],
  });

  // Only level 2 has a seventh text, the 9% that the announcement test expects in its last line.
  D.vipGrow = { 0: level(0, 0), 1: level(1, 600), 2: level(2, 3000, '9%') };
  // Item 99 is missing from `itemList`, and the expected rewards leave it out.
  D.rewardConfig = { 2: { reward_id: 2, prop_ids: [2, 99], prop_nums: [5000, 1] } };
  D.itemList = { 2: { itemId: 2, itemName: '金币', itemType: 1 } };
  hall = new FakeHall();
  vip = new VipManager();
  Object.assign(hub, { userManager: new UserManager(), vipManager: vip });
  stops = [hub.userManager.wake(), vip.wake()];
});
afterEach(() => {
  // The event bus outlives a test, so managers that kept listening would react to the events of
  // later tests.
  for (const stop of stops) stop();
});

describe('level-up announcements', () => {
  const shownLevels = () => hall.form(LEVEL_UP).view && [hall.form(LEVEL_UP).view.from, hall.form(LEVEL_UP).view.to];

  test('level-up announcements open one after another, after the popup for received items has closed', async () => {
    hub.userManager.queuePopups(() => popup('UiPropRewards', (form) => form.show({} as any)));
    // Both levels go to the end of `taskList` and are taken from its front, so 0 to 1 is announced
    // before 1 to 2.
    vip.setLevelUp(0, 1);
    vip.setLevelUp(1, 2);
    await flushPromises();
    expect(hall.open).toEqual(['UiPropRewards']);

    hall.form('UiPropRewards').hide();
    await flushPromises();
    expect(shownLevels()).toEqual([0, 1]);

    hall.form(LEVEL_UP).hide();
    await flushPromises();
    expect(shownLevels()).toEqual([1, 2]);

    hall.form(LEVEL_UP).hide();
    await flushPromises();
    expect(hall.open).toEqual([]);
  });

  test.each([
    ['at a table', () => Object.assign(hub.scenceManager, { isInGamesceen: () => true })],
    ['while a table is loading', () => setSession({ isLoadGameScence: true })],
  ])('a new level reached %s is announced after the return to the hall', async (_, leaveHall) => {
    leaveHall();
    // `setLevelUp` stores the level before checking whether a popup may open, so the level is kept
    // while nothing is shown.
    vip.setLevelUp(0, 1);
    await flushPromises();
    expect(hall.open).toEqual([]);

    setSession({ isLoadGameScence: false });
    hub.scenceManager.isInGamesceen = () => false;
    eventMananger.sendEvent(EventName.on_reJoin_hall);
    // The level waits in `taskList`, not in this queue, so emptying the queue can't lose it.
    hub.userManager.funcList = [];
    await flushPromises();
    expect(shownLevels()).toEqual([0, 1]);
  });

  test.each([
    [
      'a new VIP level is announced only once, even if the announcement’s window can’t be loaded',
      () => vip.setLevelUp(0, 1),
    ],
    [
      'a new account level is announced only once, even if the announcement’s window can’t be loaded',
      () => new AccountManager().setLevelUp(1),
    ],
  ])('%s', async (_, levelUp) => {
    let loadCount = 0;
    // From the fifth call on, the promise never settles. This stops a manager that keeps retrying,
    // so the test fails on the count instead of looping forever.
    const getUiFrmPromise = () => (++loadCount < 5 ? Promise.resolve(null) : new Promise(() => {}));
    Object.assign(hub.uiManager, { getUiFrmPromise });
    levelUp();
    await flushPromises();
    expect(loadCount).toBe(1);
  });

  test('announcements list the benefits of the new VIP level, and claim the rewards of every level that the player has passed', async () => {
    const view = levelUpView({ from: 0, to: 2 });
    // The marks 2, 0 and 1 of `PowerMark` appear as `flag_up`, no mark and `flag_new`.
    expect(view.lines.map(({ caption, text, mark }) => [caption, text, mark])).toEqual([
      ['每日登录金币补足至', '1000', 'flag_up'],
      ['每日登录穗贝补足至', '50', undefined],
      ['购买指定金币礼包', '2%', 'flag_new'],
      ['商城购买金币', '5%', undefined],
      ['商城购买穗贝礼包', '9%', undefined],
    ]);

    expect(view.rewards).toMatchObject([{ name: '金币', count: '5000' }]);
    hall.replies.useVipPrivilege = { ret: 1, err_id: 0 };
    await view.claim();
    await levelUpView({ from: 0, to: 1 }).claim();
    // Going from 0 to 2 claims levels 1 and 2 in one request. `pushreward` 1 means that the
    // rewards come as a push message, not in the reply.
    expect(hall.sent).toMatchObject([{ request: 'useVipPrivilege', recv_lv_reward: [1, 2], pushreward: 1 }]);
  });

  test.each([
    ['were claimed', { ret: 1, err_id: 0 }],
    ['may have been claimed, because the response got lost,', { __retErr: 1 }],
  ])('levels whose rewards %s aren’t announced again, even if they were queued before', async (_, reply) => {
    hall.replies.useVipPrivilege = reply;
    vip.setLevelUp(0, 2);
    // The open window must take 0 to 2 off the list first, because the next call replaces the
    // whole list.
    await flushPromises();
    vip.setTaskList([
      { from: 0, to: 1 },
      { from: 1, to: 2 },
    ]);
    // Claiming levels 1 and 2 drops both queued entries by their `to`, whatever the reply was.
    await hall.form(LEVEL_UP).view.claim();
    hall.form(LEVEL_UP).hide();
    await flushPromises();
    expect(hall.open).toEqual([]);
  });

  test('announcements show the rewards of all VIP levels if the player passes several at once', () => {
    // Level 3 copies reward 2 and level 4 copies the unconfigured reward 1, so levels 2 and 3 give
    // 5000 each, 10000 in total.
    D.vipGrow[3] = { ...D.vipGrow[2]! };
    D.vipGrow[4] = { ...D.vipGrow[1]! };
    expect(levelUpView({ from: 0, to: 4 }).rewards).toMatchObject([{ name: '金币', count: '10000' }]);
  });
});

// The columns are level, points, payment, resulting level and text. With 100 points per yuan, the
// last two rows land exactly on the thresholds: 500 + 100 = 600 and 600 + 2400 = 3000.
test.each([
  [0, 0, 0, 0, ''],
  [0, 500, 0, 0, ''],
  [0, 500, 1, 1, '本次消费可升级至贵族2，购买礼包加送1%'],
  [1, 600, 24, 2, '本次消费可升级至贵族3，购买礼包加送2%'],
])(
  'a player with VIP level %d and %d points who pays %d yuan reaches level %d',
  async (vip_level, vip_exp, yuan, level, text) => {
    hall.replies.getOwnUser = { ret: 1, vip_level, vip_exp };
    // This call comes first because it fetches the player's record, while the next one calculates
    // synchronously and sends no request.
    expect(await vip.getUpgradeText(yuan)).toBe(text);
    expect(vip.getRechargeToVipLevel(yuan)).toBe(level);
  },
);

test('VIP privileges that the player has used or claimed disappear at once, unless the server refuses the request', async () => {
  hall.replies.getVipPrivileges = {
    ret: 1,
    err_id: 0,
    free_adv_left_times: 2,
    day_free_reward: 1,
    can_recv_vip_lv_reward: [1, 2, 3],
  };

  // The login loads the privileges. While they are null, using one would leave nothing to update.
  eventMananger.sendEvent(EventName.on_sys_login);
  await flushPromises();

  hall.replies.useVipPrivilege = { ret: 0, err_id: 5 };
  expect(await vip.usePri(1, 1, [2])).toBeNull();
  expect(vip.vipPriData).toMatchObject({ free_adv_left_times: 2, day_free_reward: 1 });

  hall.replies.useVipPrivilege = { ret: 1, err_id: 0 };
  await vip.usePri(1, 1, [2]);

  // One of two skips is used, the daily gift is gone, and level 2 is removed from [1, 2, 3].
  const remaining = { free_adv_left_times: 1, day_free_reward: 0, can_recv_vip_lv_reward: [1, 3] };
  expect(vip.vipPriData).toMatchObject(remaining);

  eventMananger.sendEvent(EventName.on_account_change, 1, 2);
  expect(vip.vipPriData).toBeNull();
  // The account change cleared the records, so `own` creates a new one with default values here.
  expect(own().vip_level).toBe(0);
});

test('the list of VIP rewards that can be claimed is empty if the server leaves it out', async () => {
  // `getVipPri` returns the response as it receives it, so the empty list is already filled in by
  // then. `markAsUsed` filters that list without checking that it exists.
  hall.replies.getVipPrivileges = { ret: 1, free_adv_left_times: 1, day_free_reward: 1 };
  expect(await vip.getVipPri()).toMatchObject({ can_recv_vip_lv_reward: [] });
});
