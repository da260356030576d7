/*
 * Runs the activity services against a `FakeHall`, which plays the server and the windows, and
 * checks what the player would see. The setup builds a new hall, clock, storage and services for
 * each test and puts them into the shared `hub`. A test then calls a service through `hub` or
 * sends a system event, and compares the requests in `hall.sent`, the windows in `hall.open` or
 * the messages in `hall.toasts`. Replies in `hall.replies` can be replaced in the middle of a test
 * to let the server change its mind.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { FakeHall } from '../../../testing/fakeHall.ts';
import { D } from '../../core/config/D.ts';
import { onOffManager } from '../../core/config/OnOffManager.ts';
import { ActiveType } from '../../core/constants/ActiveType.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import type { RequestName } from '../../core/wire/hallMessages.ts';
import { setSession } from '../../demo/setSession.ts';
import { flushPromises, type Stop, setClock, VirtualClock } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import { Node } from '../../engine/Node.ts';
import { MemoryStore, setStorage } from '../../engine/storage.ts';
import { hub } from '../../hub.ts';
import { UserManager } from '../player/UserManager.ts';
import { createActivityServices } from './activities.ts';

/**
 * `env` is one object shared by all modules, so its values are copied here before a test changes
 * them.
 */
const originalEnv = { ...env };
const HOUR = 3_600_000;
let hall: FakeHall;
let time: VirtualClock;
/**
 * What `wake` returned for the services of the latest test. The next setup calls these functions,
 * so that old services don't answer the same events as the new ones.
 */
let stops: Stop[] = [];
/** How the mini-game was opened. */
let startOptions: { scene?: number; query: Record<string, string> };
/**
 * `status` has one number per grade. In `[2, 0]` the first grade has been claimed and the second
 * hasn't, which is why the claim below is expected with `grade: 1`. The copy with `[2]` has
 * nothing left to claim.
 */
const task = { task_id: 3, task_type: 88, status: [2, 0] };

beforeEach(() => {
  for (const stop of stops) stop();
  // Time stands still unless a test calls `passHours`, so the rules about days can be tested
  // without waiting.
  time = setClock(new VirtualClock());
  setStorage(new MemoryStore());
  startOptions = { query: {} };
  hall = new FakeHall({
    // Scene 5 is the one that has an activity. The popup tests ask for other scenes and get an
    // empty list, so no window follows their requests.
    getSceneActivities: ({ scene_id }) => ({ ret: 1, act_list: scene_id === 5 ? [{ act_id: 1, act_type: 8 }] : [] }),
    getActivityDetail: {
      ret: 1,
      act_id: 1,
      act_data: JSON.stringify({ task_list: [task, { ...task, task_type: 90, status: [2] }] }),
    },
    claimActivityReward: { ret: 1, reward: [] },
    reportInvitation: { ret: 1 },
    reportActivityAction: { ret: 1 },
    getSubscriptions: { ret: 1, value: 0 },
    getFirstDaysGift: () => ({ ret: 1, step: 2, package_status: 1 }),
    claimFirstDaysGift: { ret: 1 },
  });

  const services = createActivityServices();
  // The original values come first, so that the settings for the mini-game on Android override
  // them.
  Object.assign(env, originalEnv, { miniGame: true, os: 'android' });
  setSession({ netState: true, isFirstGuide: false, isFirstLogin_day: true, isFirstLogin: false });
  D.Client_Config = {};
  D.Tips = { 1: { id: 1, trigger_num: 2 } };
  onOffManager.getOnff = () => true;

  const clipData: any = { getClipData: async () => {} };
  Object.assign(hub, services, {
    clipData,
    userManager: new UserManager(),
    miniGame: { getStartQuery: () => startOptions },
    storyGuideHelper: { isGuideIng: false },
    redPointHelper: {},
  });

  Object.assign(hub.scenceManager, { isInHall: () => true });
  // The services are woken last, when `hub` already holds them and the helpers that stand beside
  // them.
  stops = [services.activityManager.wake(), services.strenghelper.wake()];

  // Vitest runs a function returned by `beforeEach` as cleanup after the test.
  return () => Object.assign(env, originalEnv);
});

const requestsOf = (name: RequestName) => hall.sent.filter(({ request }) => request === name);
async function passHours(hours: number): Promise<void> {
  await time.pass(hours * HOUR);
}

// The expected scene depends on the session: 9 while `isFirstLogin_day` is set, 8 once it is
// cleared. The check one hour after the first adds no request, because it falls on the same day.
test('activity popups are requested once a day, and never during the tutorial', async () => {
  const scenes = () => requestsOf('getSceneActivities').map(({ scene_id }) => scene_id);
  const check = async () => {
    hub.activityManager.checkLoginActShow();
    await flushPromises();
  };

  await check();
  await passHours(1);
  await check();
  expect(scenes()).toEqual([9]);

  await passHours(24);
  setSession({ isFirstGuide: true });
  await check();
  setSession({ isFirstGuide: false, isFirstLogin_day: false });
  await check();
  expect(scenes()).toEqual([9, 8]);
});

test('the lists of the activity center are fetched again every day', async () => {
  hall.replies.getActivityCenterList = { ret: 1, err_id: 0, lists: [] };

  // `times` is also the total number of requests so far: the second call in each round must be
  // answered without a request, and the next day adds exactly one.
  for (const times of [1, 2]) {
    hub.activityManager.checkLoginActShow();
    await hub.activityManager.getActivityCenterList();
    await hub.activityManager.getActivityCenterList();
    expect(requestsOf('getActivityCenterList')).toHaveLength(times);
    await passHours(24);
  }
});

test('a player who starts with the tutorial sees no activity popups on that day', async () => {
  setSession({ isFirstGuide: true });
  hub.activityManager.checkLoginActShow();
  // `isFirstLogin_day` is still set, so the popups would be due now if the first check hadn't
  // taken place during the tutorial.
  setSession({ isFirstGuide: false });
  hub.activityManager.checkLoginActShow();
  await flushPromises();
  expect(requestsOf('getSceneActivities')).toEqual([]);
});

test.each<[number, object[]]>([
  [1089, [{ act_id: 1, action_type: 1 }]],
  [1001, [{ act_id: 1, action_type: 1 }]],
  // Nothing is reported for scene 1023, because its task has been claimed completely, or for scene 1073, which has no
  // task.
  [1023, []],
  [1073, []],
])(
  'opening the game through scene %i of the mini-game platform reports these completed tasks to the server: %j',
  async (scene, reports) => {
    // Loads activity 1 with its tasks first, so that the event below finds tasks to compare with
    // the platform scene.
    await hub.activityManager.checkStaticActive(5);
    startOptions = { scene, query: {} };
    eventMananger.sendEvent(EventName.on_sys_show);
    await flushPromises();
    expect(requestsOf('reportActivityAction')).toMatchObject(reports);
    // Expects one claim for each report. `toMatchObject` also compares the length of arrays, so a
    // row without reports demands that nothing is claimed.
    expect(requestsOf('claimActivityReward')).toMatchObject(reports.map(() => ({ act_id: 1, task_id: 3, grade: 1 })));
  },
);

test.each<[number, object, string[], string[]]>([
  [1044, {}, ['UiActFreeHongbao'], []],
  [1044, { act_type: '65' }, ['UiActFreeHongbao'], []],
  [1007, {}, [], ['通过群链接进游戏才能领红包哦~', 'done']],
  [1001, {}, [], ['done']],
  // The `act_type` of these links belongs to invitations, not to red envelopes.
  [1007, { act_type: '25' }, [], ['done']],
  [1044, { act_type: '25', time: '' }, [], ['done']],
])(
  'a shared red envelope only opens through a link in a group: platform scene %i, query %j',
  async (scene, extraQuery, windows, messages) => {
    startOptions = { scene, query: { uid: '7', time: '1700000000000', ...extraQuery } };
    // The close callback is dropped, so an opened window never counts as closed and 'done' must
    // not appear in its rows.
    Object.assign(hall.form('UiActFreeHongbao'), { setCloseCallBack: () => {} });
    const list = [{ act_id: 2, act_type: ActiveType.ActTypeFreeHongbao }];
    // The callback writes to the same list as the messages, which also checks that the hint comes
    // before it.
    hub.activityManager.checkFreeHongbao(list, () => hall.toasts.push('done'));
    await flushPromises();
    expect([hall.open, hall.toasts]).toEqual([windows, messages]);
  },
);

test('an invitation is only reported on the first login of a new account', () => {
  startOptions = { query: { act_type: '25', act_id: '4', uid: '7' } };
  eventMananger.sendEvent(EventName.on_sys_login);
  expect(requestsOf('reportInvitation')).toEqual([]);

  setSession({ isFirstLogin: true });
  eventMananger.sendEvent(EventName.on_sys_login);
  // The link carries the ids as strings, but the request must contain numbers. It has to be sent
  // during the event itself, as nothing is awaited here.
  expect(requestsOf('reportInvitation')).toMatchObject([{ act_id: 4, invite_uid: 7 }]);
});

test("the gift for a new player's first days opens when it is due, and closes when it has been claimed", async () => {
  await hub.newgiftMgr.startGuideAward(2);
  expect([hall.open, hall.form('UiNewGift').view]).toEqual([['UiNewGift'], { count: 2, state: 1 }]);

  // Lets a closed window disappear from `hall.open`, so that the list shows whether the claim has
  // closed it.
  hub.uiManager.closeFrm = (name) => hall.form(name).hide();
  await hub.newgiftMgr.getAwardPack(2, 1, 1);
  expect(hall.open).toEqual([]);

  // The server is now at step 4, so the gift of day 2 is no longer due and nothing may open.
  hall.replies.getFirstDaysGift = { ret: 1, step: 4 };
  await hub.newgiftMgr.startGuideAward(2);
  expect(hall.open).toEqual([]);
});

test.each([
  ['the window with a new player’s gift closes after a refused claim if the player already has the gift', 3, []],
  [
    'the window with a new player’s gift stays open after a refused claim if the gift can still be claimed',
    2,
    ['UiNewGift'],
  ],
])('%s', async (_, step, open) => {
  hub.uiManager.closeFrm = (name) => hall.form(name).hide();
  await hub.newgiftMgr.startGuideAward(2);
  // These replies are set after the window has opened, since opening it needs the default step 2.
  // The refusal is the same in both rows; the step that the server reports afterwards decides: 3
  // is past gift 2, while 2 means it is still open.
  hall.replies.claimFirstDaysGift = { ret: 0, err_id: 1 };
  hall.replies.getFirstDaysGift = { ret: 1, step };
  await hub.newgiftMgr.getAwardPack(2, 1, 1);
  expect(hall.open).toEqual(open);
});

test('a tip is shown a limited number of times a day, even after a reconnect', async () => {
  const parent = new Node();
  let loadCount = 0;
  // Each tip that is shown loads its resource once, so the number of loads stands for the number
  // of tips.
  Object.assign(hub, { assetHelper: { load_res: async () => void loadCount++ } });

  const tip = () => hub.strenghelper.wxGuideExShow(1, parent);
  eventMananger.sendEvent(EventName.on_sys_login);
  // `trigger_num` is 2, so two of these three calls load a tip. The login event that follows must
  // not reset the count, but the next day does.
  for (let i = 0; i < 3; i++) await tip();
  eventMananger.sendEvent(EventName.on_sys_login);
  await tip();
  expect(loadCount).toBe(2);

  await passHours(24);
  eventMananger.sendEvent(EventName.on_sys_login);
  await tip();
  expect(loadCount).toBe(3);
});

test.each<[string, number, number]>([
  ['玩家500001', 3, 1],
  ['guest500001', 3, 1],
  ['玩家500001', 2, 0],
  ['小满', 3, 0],
])(
  'player %s, who has played %i hands today, is shown the tip to choose another name this many times: %i',
  async (name, game_num, tips) => {
    // `parameterB` is the number of hands from which the tip appears: 3 hands are enough, 2 are
    // not. The name must also look generated, as '小满' gets no tip even after 3 hands.
    D.Tips = { 2: { id: 2, trigger_num: 1, parameterB: 3 } };
    hall.replies.getHandsPlayedToday = { ret: 1, game_num };
    hub.userManager.getLocalUserData = () => ({ name }) as any;

    const load_res = vi.fn(async () => null);
    Object.assign(hub, { assetHelper: { load_res } });
    await hub.strenghelper.syncTip(new Node());
    expect(load_res).toHaveBeenCalledTimes(tips);
  },
);

test('after a win, offers to share a picture only if the win is large enough', () => {
  const row = { gameid: 4041, ImgDress: 'a', ShareNum: 6 };
  // A win of 20 reaches both limits, 8 and 16, and the picture expected below is 'a', from the
  // first row. `ShareNum` 6 leads to the row in `SharePoint`, whose title 3 gets the 20 filled in.
  D.ShareCoins = { 1: { ...row, multiple: 8 }, 2: { ...row, multiple: 16, ImgDress: 'b' } };
  D.SharePoint = { 6: { image_id: [], title_id: [3] } };
  // biome-ignore lint/suspicious/noTemplateCurlyInString: filled in by the code under test
  D.title = { 3: { title: '赢了${ bei }倍' } };
  setSession({ gameID: 4041 });
  hub.strenghelper.showGameShareDlg_ByMultiple(20, () => {});
  expect(hall.form('uiGameShare').view).toMatchObject({ url: 'a', st: 6, title: '赢了20倍' });

  let isOver = false;
  // 4 is below both limits, so nothing is offered and the callback has to run at once for the game
  // to go on.
  hub.strenghelper.showGameShareDlg_ByMultiple(4, () => {
    isOver = true;
  });
  expect(isOver).toBe(true);
});
