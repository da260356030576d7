/*
 * Tests how received items travel from a push message to a popup: paging and merging, choice of
 * window, offer buttons, cell texts, closing, and equipping new skins. Most tests either push a
 * message through `FakeHall` or call `UiPropRewards` directly, let pending promises settle, and
 * then read the view that the fake form received. Buttons are tapped on that view, and the results
 * are read from `hall.sent`, `hall.toasts` and `hall.open`. `beforeEach` rebuilds the tables, the
 * hall and the managers, but changes to `env`, the session or `UI_CONFIG` outlive a test, so the
 * tests that make them undo them.
 */
import { afterEach, beforeEach, describe, expect, test } from 'vitest';
import { FakeHall } from '../../../../testing/fakeHall.ts';
import { D } from '../../../core/config/D.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import type { RewardPush } from '../../../core/wire/hall/bag.ts';
import { Hall } from '../../../core/wire/hallMessages.ts';
import { setSession } from '../../../demo/setSession.ts';
import { flushPromises, setClock, VirtualClock } from '../../../engine/clock.ts';
import { env } from '../../../engine/env.ts';
import { hub } from '../../../hub.ts';
import { registerForms, UI_CONFIG } from '../../../ui/forms/UI_CONFIG.ts';
import { UserBagManager } from '../UserBagManager.ts';
import { UserManager } from '../UserManager.ts';
import { pagesOf, popupOf } from './rewardPush.ts';
import { reaward_convert } from './rewards.ts';
import { type PopupData, type RewardView, UiPropRewards } from './UiPropRewards.ts';
import { placeOf } from './uiPanicReward.ts';

/**
 * The `effectParameter` of both skins is a key of the `itemDress` table that `beforeEach` fills.
 * The entry found there decides whether a skin can be equipped.
 */
const FRAME = { itemId: 20002, itemName: '灯笼', itemType: 7, effectParameter: 2000002 };
const VOICE = { itemId: 20009, itemName: '方言', itemType: 7, effectParameter: 1400001 };

let time: VirtualClock;
let hall: FakeHall;
let stop: () => void;
let received: string[];
/**
 * Each call creates a new function, so a listener that must be removed later has to be kept. The
 * function reads `received` only when it runs, so it writes to the array of the current test even
 * if it was created earlier.
 */
const listenerFor = (name: string) => () => received.push(name);
/**
 * Amounts may be numbers or text, as in `Prop`. The objects are new on each call, so tests can't
 * affect each other through them.
 */
const props = (...list: [number, number | string][]) => list.map(([prop_id, prop_num]) => ({ prop_id, prop_num }));

beforeEach(() => {
  time = setClock(new VirtualClock());
  D.itemList = {
    2: { itemId: 2, itemName: '金币', itemType: 1 },
    901: { itemId: 901, itemName: '加倍卡', itemUnit: '张', itemType: 9, itemIcon: 'card' },
    20002: FRAME,
    20009: VOICE,
  };

  D.itemDress = { 2000002: { dressType: 2, dressAlias: '灯笼框' }, 1400001: { dressType: 14 } };
  D.card = { 70001: { star: 3 }, 70002: { star: 3 }, 70003: { star: 1 } } as never;
  hall = new FakeHall({ equipSkin: { ret: 1 } });

  const userManager = new UserManager();
  Object.assign(hub, { userManager, userBagManager: new UserBagManager(), UiPropRewards });
  stop = userManager.wake();
  received = [];
});
afterEach(() => stop());

/** Opens the general popup with this data and returns its content. */
async function showPopup(data: PopupData, ...args: any[]): Promise<RewardView> {
  UiPropRewards.showProp(data, ...args);
  // The popup doesn't open within the call above, so its content can be read only after pending
  // promises have settled.
  await flushPromises();
  return hall.form('UiPropRewards').view;
}

/**
 * A missing button makes this throw, so a tap also checks that the button exists.
 */
const tap = (view: { buttons: RewardView['buttons'] }, node: string) =>
  view.buttons.find((button) => button.node === node)!.tap();

describe('pushed rewards', () => {
  // The ids run downwards from 40 to 16, the reverse of the expected order. Sorted, they fill
  // pages 16 to 25 and 26 to 35, and the last five make a short page.
  const many = Array.from({ length: 25 }, (_, at): [number, number] => [40 - at, 1]);
  test.each<[string, Partial<RewardPush>, unknown]>([
    ['shows no popup if nothing was received', {}, []],
    [
      'shows received items in pages of ten, sorted by item id',
      { data: props(...many) },
      [
        [16, 25],
        [26, 35],
        [36, 40],
      ],
    ],
    [
      'sorts received items by item id, even if an item appears twice',
      { data: props([9, 2], [5, 1], [9, '3']) },
      [[5, 9]],
    ],
    [
      'keeps the order of drawn items and doesn’t add them up',
      { window_type: 80, data: props([9, 2], [5, 1], [9, 3]) },
      [[9, 9]],
    ],
  ])('%s', (_, push, ends) => {
    // Type 1 has no popup of its own and isn't a prize draw. The case comes last in the spread, so
    // that it can replace the type.
    const pages = pagesOf({ window_type: 1, ...push });
    // Only the first and last ids of each page are compared. For the ids 9, 5, 9 this is enough to
    // tell the two paths apart: merged and sorted they give 5 and 9, untouched they give 9 and 9.
    expect(pages.map((page) => [page[0]!.prop_id, page.at(-1)!.prop_id])).toEqual(ends);
  });

  test('if the server sends two replacements for an item that the player already owns, the first one is shown', () => {
    const extra_compensate = [
      { origin_prop_id: 5, prop_id: 2, prop_num: 100 },
      { origin_prop_id: 5, prop_id: 2, prop_num: 200 },
    ];

    // The search by `origin_prop_id` stops at the first match, hence 100 and not 200. Item 6 has
    // no match and gets no `replacement`.
    expect(pagesOf({ window_type: 1, data: props([5, 1], [6, 1]), extra_compensate })).toEqual([
      [
        { prop_id: 5, prop_num: 1, replacement: { prop_id: 2, prop_num: 100 } },
        { prop_id: 6, prop_num: 1 },
      ],
    ]);
  });

  test('received items appear in the general popup if the window of the season pass isn’t registered', () => {
    expect(popupOf(props([2, 1]), { window_type: 81 }).form).toBe('UiPropRewards');
    // The window is looked up each time a popup is created, so registering it now changes the
    // result of the next call.
    registerForms('test', { UiQslPropReward: {} });
    expect(popupOf(props([2, 1]), { window_type: 81 }).form).toBe('UiQslPropReward');
    // `UI_CONFIG` is shared by all tests here, so the entry must go again.
    delete UI_CONFIG.UiQslPropReward;
  });

  // An empty `reward_type` counts as no offers, so type 78 keeps its own window. A list with the
  // unknown offer 0 isn't empty and leads to the general popup, although no button comes from it.
  // Type 250 falls back to the general popup because its window isn't registered.
  test.each<[string, Partial<RewardPush>]>([
    ['UiPropRewards', { window_type: 1 }],
    ['UiPropRewards_Vip', { window_type: 78 }],
    ['UiPropRewards_Vip', { window_type: 78, reward_type: [] }],
    ['uiPanicReward', { window_type: 80 }],
    ['UiPropRewards', { window_type: 250 }],
    ['UiPropRewards', { window_type: 81, reward_type: [0] }],
  ])(
    'the window %s shows the items of the push message %o, unless the window of the prize draw is open',
    (form, push) => {
      expect(popupOf(props([2, 1]), { window_type: 0, ...push }).form).toBe(form);
      // This state is checked before offers and `window_type`, so it overrides every case of the
      // table.
      setSession({ isSummonOpened: true });
      expect(popupOf(props([2, 1]), { window_type: 0, ...push }).form).toBe('uiPanicReward');
      setSession({ isSummonOpened: false });
    },
  );

  test('watching an advertisement to the end multiplies the reward', async () => {
    let end: (result: number) => void = () => {};
    // Keeps the callback instead of calling it, so that the test decides when and with which
    // result the advertisement ends.
    const playAd = (_: number, done: typeof end) => {
      end = done;
    };
    Object.assign(hub, { adHelper: { playAd }, UiWaiting: { showWaiting: () => () => {} } });

    // The two lists belong together by index: offer 2 has the factor 3. Offer 1 has no button, so
    // the only label besides that of the close button is the one with the factor 3.
    const offer = { reward_type: [1, 2], reward_multiple: [0, 3], act_id: 7, act_type: 8, reward_time: 9 };
    hall.push(Hall.rewardReceived, { window_type: 1, data: props([2, 1]), ...offer });
    await flushPromises();

    const { view } = hall.form('UiPropRewards');
    expect(view.buttons.map((button: any) => button.label)).toEqual([undefined, '3倍领取']);
    tap(view, 'adConfirmBtn');
    // Result 1 counts as skipped and only shows a message. Result 2 below is the one that
    // multiplies the items.
    end(1);
    expect(hall.toasts).toEqual(['您已跳过广告，无法获得奖励']);
    end(2);

    const expectedRequest = {
      request: 'multiplyReward',
      act_id: 7,
      act_type: 8,
      reward_time: 9,
      reward_type: 2,
      reward_multiple: 3,
    };
    // The list must have exactly one entry, which also proves that the skipped advertisement sent
    // nothing. Further fields of the request, such as `push_client`, are ignored.
    expect(hall.sent).toMatchObject([expectedRequest]);
  });

  test('sharing multiplies the reward where it is possible, even if the connection drops meanwhile', async () => {
    const doShare = (_point: number, _query: object, onShared: () => void) => {
      onShared();
      return true;
    };
    Object.assign(hub, { shareHelper: { doShare }, storyGuideHelper: { canGuide: true } });
    const offer = { reward_type: [1, 3], reward_multiple: [0, 3], act_id: 7, act_type: 8, reward_time: 9 };
    const labels = [];
    // The first round expects no share button outside a mini game, and closes the popup so that
    // the next one can open. The second round shares.
    for (const isMiniGame of [false, true]) {
      env.miniGame = isMiniGame;
      hall.push(Hall.rewardReceived, { window_type: 1, data: props([2, 1]), ...offer });
      await flushPromises();
      const { view } = hall.form('UiPropRewards');
      labels.push(view.buttons.map((button: any) => button.label));
      // Goes offline before the tap, so that the request for the multiplied items has to wait.
      setSession({ loginState: false });
      tap(view, isMiniGame ? 'shareConfirmBtn' : 'cancelBtn');
    }
    env.miniGame = false;

    expect(labels).toEqual([[undefined], [undefined, '3倍领取']]);
    expect(hall.sent).toEqual([]);
    setSession({ loginState: true });
    // The waiting request is sent on this event, not when the session state changes back by
    // itself.
    eventMananger.sendEvent(EventName.on_sys_login);
    expect(hall.sent.at(-1)).toMatchObject({ request: 'multiplyReward', reward_type: 3, reward_multiple: 3 });
  });
});

test('cards that players collect in their town are shown by their number of stars, and cards with the same number are added up', () => {
  const rewards = [...props([70001, 1], [2, 5], [70003, 1], [70002, 2], [70009, 1])];
  // Cards 70001 and 70002 both have three stars: 11993 + 3 gives item 11996, with the amount 1 + 2
  // = 3, at the place of the first card. 70009 lies in the range of card ids but has no row in the
  // table, so it stays as it is.
  expect(reaward_convert(rewards)).toEqual(props([11996, 3], [2, 5], [11994, 1], [70009, 1]));
  // The sum is kept in a copy, so the caller's reward must still have its old amount.
  expect(rewards[0]!.prop_num).toBe(1);
});

test('cells show the name and the amount of each reward', async () => {
  const extra = { Offset: { x: 0, y: 9, z: 0 } };
  const replacement = { prop_id: 2, prop_num: 1000 };
  D.itemList[901]!.itemDes = '加倍';

  const rewards = [
    ...props([2, 100000], [901, 3], [2, '很多'], [5, 1]),
    { ...props([20002, 1])[0]!, replacement, extra },
  ];
  // A tip needs both a description and an offset. The card appears once without an offset and once
  // with one, while the frame has an offset but no description, so only the last cell gets a tip.
  const view = await showPopup({ props: [...rewards, { ...rewards[1]!, extra }] });

  expect(view.isReplaced).toBe(true);
  // A unit goes between amount and name, and without one the name comes first. Text amounts stay
  // unchanged, and the unknown item 5 has just its number. The owned frame shows the same notice
  // as name and count.
  expect(view.cells.map(({ name, count }) => [name, count])).toEqual([
    ['金币', '金币*10万'],
    ['加倍卡', '3张加倍卡'],
    ['金币', '金币*很多'],
    ['', '1'],
    ['已拥有,替换为', '已拥有,替换为'],
    ['加倍卡', '3张加倍卡'],
  ]);

  expect(view.cells[4]!.replacement).toMatchObject({ name: '金币', count: '金币*1000' });
  expect(view.cells.map((cell) => cell.tip?.desc)).toEqual([...Array(5), '加倍']);
});

test.each([
  ['diamond', [[1, 5]]],
  ['gold', [[2, 5]]],
  ['suibei', [[16, 5]]],
  ['libao', [[901, 5]]],
  [
    'libao',
    [
      [2, 5],
      [901, 5],
    ],
  ],
] as [string, [number, number][]][])(
  'the visual effect %s plays in the popup for the received items %o',
  async (effect, list) => {
    // Only a single reward can select the effect of its currency. Several rewards, or an item that
    // isn't a currency, give `libao`, which is why coins alone and coins with a card differ.
    expect((await showPopup({ props: props(...list) })).effect).toBe(`ab_effect://effect_${effect}`);
  },
);

describe('closing the popup', () => {
  let ok: number;
  const okCallback = () => ok++;

  beforeEach(() => {
    ok = 0;
  });

  test.each<[string, (view: RewardView) => void, number]>([
    ['closing the popup with the close button runs the callback', (view) => tap(view, 'cancelBtn'), 1],
    [
      'tapping the button for an additional offer closes the popup without running the callback',
      (view) => tap(view, 'adConfirmBtn'),
      0,
    ],
    ['hiding the popup’s window doesn’t run the callback', () => hall.form('UiPropRewards').hide(), 0],
  ])('%s', async (_, close, calls) => {
    // The second case relies on these arguments to get its `adConfirmBtn`. The popup must be gone
    // in all three cases; only the number of callback runs differs.
    close(await showPopup({ props: props([2, 1]), okCallback }, 'ad', false, 2));
    expect([ok, hall.open]).toEqual([calls, []]);
  });

  test('the popup closes automatically at a table, where it has no buttons', async () => {
    hub.scenceManager.isInGamesceen = () => true;
    const view = await showPopup({ props: props([2, 1]), okCallback });
    expect([view.buttons, view.lifetime]).toEqual([[], 2]);
    // Unlike hiding the window, closing through the view runs the callback.
    view.close();
    expect([ok, hall.open]).toEqual([1, []]);
  });

  test('without received items no popup opens, and the callback runs at once', () => {
    // There is no wait before the check, because the callback has to run within this call.
    UiPropRewards.showProp({ props: [], okCallback });
    expect([ok, hall.open]).toEqual([1, []]);
  });
});

describe('new skins', () => {
  const events = [EventName.on_bag_prop_refresh, EventName.on_bag_dress_refresh, EventName.on_user_dress_changed];
  // Kept in a list parallel to `events`, because a listener can be removed only with the same
  // function that was added.
  const listeners = events.map(listenerFor);

  beforeEach(() => events.forEach((name, at) => void eventMananger.AddListener(name, listeners[at]!)));
  afterEach(() => events.forEach((name, at) => void eventMananger.RemoveListener(name, listeners[at]!)));

  test.each([
    [
      'a received item that isn’t a skin makes the bag reload its list of items, and the popup doesn’t offer to equip it',
      [901],
      ['on_bag_prop_refresh'],
      false,
    ],
    [
      'a received voice counts as a skin: the bag reloads its list of skins, but the popup doesn’t offer to equip the voice',
      [20009],
      ['on_bag_dress_refresh'],
      false,
    ],
    [
      'receiving a portrait frame and coins makes the bag reload its lists of skins and items, and the popup offers to equip the frame',
      [20002, 2],
      ['on_bag_prop_refresh', 'on_bag_dress_refresh'],
      true,
    ],
  ])('%s', async (_, ids, expected, wearable) => {
    const view = await showPopup({ props: ids.map((prop_id) => ({ prop_id, prop_num: 1 })) });
    // The order matters too: the event for items comes before the one for skins, even though the
    // last case lists the skin first.
    expect(received).toEqual(expected);
    expect(view.buttons.some((button) => button.node === 'wearBtn')).toBe(wearable);
  });

  test.each([
    [
      'the popup confirms that a skin is equipped only after the server has responded',
      { ret: 1 },
      '装扮成功，快去游戏里试试看吧~',
    ],
    [
      'the popup shows an error about equipping a skin only after the server has responded',
      { ret: 0, err_id: 3 },
      '灯笼框装扮失败',
    ],
  ])('%s', async (_, reply, text) => {
    D.errorCode = { 3: { type: 1, errorInfo: '没有' } };
    hall.replies.equipSkin = reply;
    tap(await showPopup({ props: props([20002, 1]) }), 'wearBtn');
    // The tap alone must not show a message, since the result isn't known until the reply has
    // arrived.
    expect(hall.toasts).toEqual([]);
    await flushPromises();
    expect(hall.toasts.at(-1)).toBe(text);
    // The event is sent after a failure as well, and the popup stays open in both cases.
    expect(received.at(-1)).toBe('on_user_dress_changed');
    expect(hall.open).toEqual(['UiPropRewards']);
  });
});

test('the button that opens another window runs `gotoCallback` instead if that callback is given', async () => {
  const data = { props: props([2, 1]), gotoCallback: listenerFor('gone') };
  // Offer 9 is unknown and skipped, but the values are still taken by the original index: 4 gets
  // 30 and 2 gets 5.
  UiPropRewards.showProp_v2(data, { reward_type: [9, 4, 2], reward_multiple: [1, 30, 5] });
  await flushPromises();

  const { view } = hall.form('UiPropRewards');
  expect(view.buttons).toMatchObject([{ node: 'cancelBtn' }, { node: 'gotoBtn' }, { label: '5倍领取' }]);
  tap(view, 'gotoBtn');
  expect([received, hall.open]).toEqual([['gone'], []]);
});

test('the popup for drawn prizes shows what the player gets instead of a skin that they already own', async () => {
  const extra_compensate = [{ origin_prop_id: 20002, prop_id: 2, prop_num: 1000 }];
  hall.push(Hall.rewardReceived, { window_type: 80, data: props([20002, 1]), extra_compensate });
  await flushPromises();

  const [cell] = hall.form('uiPanicReward').view.cells;
  // The amount has the short form `x1000` of this popup, not the `金币*1000` of the general one. The
  // notice also takes precedence over the alias of the skin.
  expect(cell).toMatchObject({ name: '已拥有,替换为', replacement: { name: '金币', count: 'x1000' } });
});

test('the popup for the daily top-up shows the player’s current balance', async () => {
  // The balance differs from the pushed amount of 500, so the text can't have been made from the
  // message.
  hub.userManager.getLocalUserData(500001).gold_bean = 30000;
  hall.push(Hall.rewardReceived, { window_type: 78, data: props([2, 500], [5, 1]) });
  await time.pass(200);
  const { view } = hall.form('UiPropRewards_Vip');
  expect(view.desc).toBe('<color=#ae5334>贵族1每日登录补足金币至</c> <color=#ef4528>30000</c>');
});

test.each([
  [
    3,
    [
      [-150, 0],
      [0, 0],
      [150, 0],
    ],
  ],
  [
    7,
    [
      [-300, 80],
      [-150, 80],
      [0, 80],
      [150, 80],
      [300, 80],
      [-300, -80],
      [-150, -80],
    ],
  ],
])('%d drawn rewards are placed in rows of at most five', (count, places) => {
  // With seven cells there are two rows. Index 5 is in column 0 of row 1, so x is (0 - 2) * 150 =
  // -300 and y is (0.5 - 1) * 160 = -80. With three cells, the single row is centered around 0.
  expect(places.map((_, at) => placeOf(at, count)).map(({ x, y }) => [x, y])).toEqual(places);
});
