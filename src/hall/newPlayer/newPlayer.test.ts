import { afterEach, beforeEach, expect, test } from 'vitest';
import { FakeHall } from '../../../testing/fakeHall.ts';
import { D } from '../../core/config/D.ts';
import { app } from '../../engine/app.ts';
import { flushPromises, type Stop, setClock, VirtualClock } from '../../engine/clock.ts';
import type { Node } from '../../engine/Node.ts';
import { touches } from '../../engine/touch/touches.ts';
import { hub } from '../../hub.ts';
import { newgiftMgr } from '../../services/activity/newgiftMgr.ts';
import { UserData } from '../../services/player/UserData.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import type { WindowName } from '../../ui/forms/Forms.ts';
import { fieldsOf } from '../../ui/kit/layout.ts';
import { createUiServices } from '../../ui/uiServices.ts';

import '../../ui/common/forms.ts';
import { multiplierOf } from './dayGifts.ts';
import { gameCard } from './UiHallGuideFour.ts';
import './forms.ts';

let time: VirtualClock;
let hall: FakeHall;
let stop: Stop;
/** IDs of the rooms that were entered. */
let entered: number[];
/**
 * Read by the fake `scenceManager` at the time of the call, so a test can still change it after
 * the setup.
 */
let isAtTable: boolean;

beforeEach(() => {
  time = setClock(new VirtualClock());
  // This static field outlives a test, so it is reset together with the clock.
  UIEventListener.publicTime = 0;
  time.frameRate = 20;
  // By default the server agrees to everything. Tests that need a refusal replace single entries
  // of `hall.replies`.
  hall = new FakeHall({
    claimNewPlayerGift: { ret: 1 },
    openFirstDaysBox: { ret: 1, err_id: 0 },
    claimFirstDaysGift: { ret: 1 },
  });

  [entered, isAtTable] = [[], false];
  // Builds new objects for each test, which also undoes what an earlier test changed in them, such
  // as `getMyHallUserInfo` or `isGuideIng`.
  Object.assign(hub, createUiServices(), {
    newgiftMgr,
    UiToast: { showToast: (text: string) => hall.toasts.push(text) },
    scenceManager: { isInGamesceen: () => isAtTable },
    storyGuideHelper: { isGuideIng: false },
    userManager: { getMyHallUserInfo: async () => ({ name: '小满' }) },
    wechatClickManager: { removeEvent: () => {} },
    deskManager: {
      gethallFastGame: () => 1001,
      // Only records the room, so that `entered` shows both which rooms were chosen and how often.
      checkAndEnterGameByRoomId: async (room: number) => void entered.push(room),
    },
  });

  D.itemList = { 2: { itemId: 2, itemName: '金币', itemType: 1 } };
  D.rewardConfig = { 5: { reward_id: 5, reward_name: '宝箱', prop_ids: [2], prop_nums: [100] } };
  // Rows 63 and 64 are the two values of `Stage`. `globalInt32` names the reward of the stage, and
  // `globalInt64` the box that the first stage announces for later.
  D.globalConfig = { 63: { globalInt32: 5, globalInt64: 5 }, 64: { globalInt32: 5 } };

  const day = { rewardid: [5], btn_text: ['领取'] };
  // There is deliberately no row for a fourth day, for which a test below expects the window to
  // close.
  D.guide = { 1: { ...day, id: 1 }, 2: { ...day, id: 2 }, 3: { ...day, id: 3 } };
  // Refusals in the tests carry `err_id: 9`, so this text is what the player should see.
  D.errorCode = { 9: { type: 1, errorInfo: '已领取' } };
  stop = app.run();
});
// Stops the app before removing its nodes, so that no window of one test is left over for the
// next.
afterEach(() => {
  stop();
  app.scene.canvas.removeChildren();
});

/**
 * Settles pending promises first, so that timers started by them exist before the clock moves.
 */
async function pass(seconds: number): Promise<void> {
  await flushPromises();
  await time.pass(seconds * 1000);
}

/**
 * Shows the form and settles promises without moving the clock, so a test starts at the very
 * beginning of any countdown.
 */
async function openForm<Name extends 'UiNewGift' | 'UiNewPlayerGift' | 'uiNewPlayerActivity' | 'UiHallGuideFour'>(
  name: Name,
  view?: object,
) {
  const form = (await hub.uiManager.getUiFrmPromise(name))!;
  (form as { show(view?: object): void }).show(view);
  await flushPromises();
  return form;
}
const isShown = (name: WindowName) => hub.uiManager.getUIVisible(name);
/**
 * Lists the numbers with which gifts were claimed, in order: 2 for the first gift, 3 for the
 * second.
 */
const claims = () => hall.sent.filter(({ request }) => request === 'claimNewPlayerGift').map(({ action }) => action);

/**
 * World positions have their origin in the middle of the screen with y pointing up, touches at the
 * upper left with y pointing down. A node at (0, -172) is therefore touched at (640, 532).
 */
function tap(node: Node): void {
  const { x, y } = node.worldPosition;
  touches.start(1, 640 + x, 360 - y);
  touches.end(1, 640 + x, 360 - y);
}

test('the welcome window waits until the gift is closed, and takes the player to a table six seconds later', async () => {
  const gift = await openForm('UiNewGift', { count: 1, state: 1 });
  const welcome = await openForm('UiNewPlayerGift');

  // Far longer than the countdown, which must still show its full five seconds because the gift is
  // open.
  await pass(9.5);
  expect([welcome.startGame.text, entered]).toEqual(['游戏开始 5s', []]);
  gift.hide();
  await pass(5);
  // The window shows zero for a while: the table is entered only after one more second.
  expect([welcome.startGame.text, entered]).toEqual(['游戏开始 0s', []]);
  await pass(1);
  expect([entered, isShown('UiNewPlayerGift')]).toEqual([[1001], false]);
});

test('the welcome window closes if the player’s record can’t be loaded', async () => {
  hub.userManager.getMyHallUserInfo = async () => new UserData(1);
  await openForm('UiNewPlayerGift');
  await pass(15);
  expect([isShown('UiNewPlayerGift'), entered]).toEqual([false, []]);
});

test('a new player is offered only rooms that have a description; after the introductory story, a countdown starts and leads to the first room', async () => {
  // Three rooms but only two descriptions, separated by “|”, so the third card has to stay hidden.
  D.Client_Config = { 20: { globalArry: [1001, 1002, 1003], globalString: '简单|热闹', globalInt32: 5 } };
  D.roomRule = { 1002: { rulename: '血战到底' } } as never;
  hub.storyGuideHelper.isGuideIng = true;

  const choice = await openForm('UiHallGuideFour');
  expect([choice.one, choice.two, choice.three].map(({ active }) => active)).toEqual([true, true, false]);
  expect(fieldsOf(choice.two, gameCard).game_name.text).toBe('血战到底');
  await pass(9.5);

  // The countdown only begins after the story.
  hub.storyGuideHelper.isGuideIng = false;
  // Four of the five seconds are over. Had the 9.5 seconds during the story counted, a room would
  // have been entered long ago.
  await pass(4);
  expect([choice.auto_game.text, entered]).toEqual(['游戏将在1S后自动开始...', []]);
  await pass(1);
  expect([entered, isShown('UiHallGuideFour')]).toEqual([[1001], false]);

  // A player who chooses a room enters only that one.
  await openForm('UiHallGuideFour');
  await pass(1);
  tap(choice.two);
  // Longer than the whole countdown. If it kept running after the choice, room 1001 would appear a
  // second time.
  await pass(9);
  expect(entered).toEqual([1001, 1002]);
});

const FIRST = { is_reward_0: 0, is_reward_1: 0 };
const SECOND = { is_reward_0: 1, is_reward_1: 0 };
// Each case lists the claimed gifts, whether the player is at a table, the server's reply, and
// then the expected claims, rooms, visibility and messages.
test.each([
  [
    'the first gift is claimed automatically, and then the player enters a table',
    FIRST,
    false,
    { ret: 1 },
    [[2], [1001], false, []],
  ],
  [
    'the first gift also counts as claimed if the server reports success with another result code',
    FIRST,
    false,
    { ret: 2 },
    [[2], [1001], false, []],
  ],
  [
    'if the server refuses the first gift, the player sees the reason, and no table is entered',
    FIRST,
    false,
    { ret: 0, err_id: 9 },
    [[2], [], false, ['已领取']],
  ],
  [
    'if there is no response to the claim of the first gift, the player can try again',
    FIRST,
    false,
    null,
    [[2], [], true, ['您的数据迷路了，赶快重新试试吧~']],
  ],
  ['the second gift is claimed only when the player taps the button', SECOND, false, { ret: 1 }, [[], [], true, []]],
  [
    'the window for a new player’s gifts closes if all of them have been claimed',
    { is_reward_0: 1, is_reward_1: 1 },
    false,
    { ret: 1 },
    [[], [], false, []],
  ],
] as const)('%s', async (_name, gifts, atTable, reply, [claimed, rooms, isOpen, toasts]) => {
  isAtTable = atTable;
  // `null` stands for a request without a response.
  hall.replies.claimNewPlayerGift = reply ?? { __retErr: 1 };
  await openForm('uiNewPlayerActivity', gifts);
  // Enough for the countdown of 5 seconds and the line for the single reward, which takes about
  // 0.6 seconds.
  await pass(7);
  expect([claims(), entered, isShown('uiNewPlayerActivity'), hall.toasts]).toEqual([claimed, rooms, isOpen, toasts]);
});

test.each([
  [false, [1001]],
  [true, []],
])(
  'after the second gift the player goes to a table, unless already at one (at a table: %s)',
  async (atTable, rooms) => {
    isAtTable = atTable;

    const form = await openForm('uiNewPlayerActivity', SECOND);
    await pass(0.5);
    tap(form.btn_ToGame);
    await pass(0.3);
    // The line that announces the reward is still rising: the dialog is already hidden, but the
    // player hasn't been taken to a table yet.
    expect([entered, form.root.active]).toEqual([[], false]);
    await pass(1);
    expect([claims(), entered, isShown('uiNewPlayerActivity')]).toEqual([[3], rooms, false]);
  },
);

test('the countdown to a new player’s gift stops when the window closes', async () => {
  const form = await openForm('uiNewPlayerActivity', FIRST);
  await pass(3);
  form.hide();
  // Together with the 3 seconds before, this passes the moment at which the gift would have been
  // claimed.
  await pass(5);
  expect(claims()).toEqual([]);
});

test('on the first day, the gift box opens once the server agrees, and claiming the gift closes the window', async () => {
  const form = await openForm('UiNewGift', { count: 1, state: 1 });
  expect(form.openBtn.active).toBe(false);
  await pass(2);

  // The server refuses to open the box.
  hall.replies.openFirstDaysBox = { ret: 0, err_id: 9 };
  tap(form.openBtn);
  await pass(2);
  // After a refusal the page with the closed box stays, so the same button can be tapped again.
  expect([form.openBtn.active, form.getGiftBg.active, hall.toasts]).toEqual([true, false, ['已领取']]);

  // The server agrees.
  hall.replies.openFirstDaysBox = { ret: 1, err_id: 0 };
  tap(form.openBtn);
  await pass(2);
  expect([form.giftAniBg.active, form.day1.active, form.day2.active]).toEqual([false, true, false]);

  tap(form.plain1);
  await pass(0.1);
  expect(hall.sent.at(-1)).toMatchObject({ request: 'claimFirstDaysGift', step: 1, multiple: 1, noob_reward_type: 1 });
  expect(isShown('UiNewGift')).toBe(false);
});

test('the gift for a new player’s first day isn’t shown if its window was closed right after the player tapped the gift box', async () => {
  const form = await openForm('UiNewGift', { count: 1, state: 1 });
  await pass(2);
  tap(form.openBtn);
  // There is no `await` after the tap, so the window closes before the reply can be handled.
  form.hide();
  await pass(2);
  expect([hall.sent.at(-1)!.request, form.getGiftBg.active]).toEqual(['openFirstDaysBox', false]);
});

// The second case has no tap: on day 2 a closed box opens by itself within three seconds, whereas
// the first day's box above is opened by tapping.
test.each([
  [1, 2, 0, 'day1'],
  [2, 1, 3, 'day2'],
  [4, 1, 0, null],
])(
  'a new player’s gift for day %i, with its box in state %i (1: closed, 2: opened), shows after %i seconds the page “%s” (null: the window closes)',
  async (count, state, seconds, page) => {
    const form = await openForm('UiNewGift', { count, state });
    await pass(seconds);
    // Checks the ancestors too, because a day's group can be active while the page around it is
    // hidden.
    const pages = (['day1', 'day2', 'day3'] as const).filter((name) => form[name].activeInTree);
    expect([pages, isShown('UiNewGift')]).toEqual([page ? [page] : [], !!page]);
  },
);

test('a gift’s multiplier comes from the last entry in `btn_state` that matches the way of claiming it, as number or text; without such an entry it is 1', () => {
  // Way 2 is listed twice and its last entry gives 3. Way 5 is listed as text and gives 4. Way 4
  // is missing, so the index is -1, no multiplier is found, and the result is 1.
  const day = { id: 1, rewardid: [], btn_text: [], btn_state: [2, '5', 2], btn_Magnification: [2, 4, 3] };
  expect([2, 5, 4].map((way) => multiplierOf(day, way))).toEqual([3, 4, 1]);
});
