/*
 * Tests the reward popup and the VIP level-up window from the outside: rewards arrive through a
 * fake hall or a service call, and taps go through the touch system. Every test gets new services,
 * small item and level tables, and a virtual clock, which `pass` moves forward. The tests then
 * read labels, visibility and sent requests. Both windows are loaded beforehand, because the
 * helper `form` expects them to exist.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { FakeHall } from '../../../../testing/fakeHall.ts';
import { configHelper } from '../../../core/config/ConfigHelper.ts';
import { D } from '../../../core/config/D.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { Hall } from '../../../core/wire/hallMessages.ts';
import { app } from '../../../engine/app.ts';
import { flushPromises, type Stop, setClock, VirtualClock } from '../../../engine/clock.ts';
import { screenRectOf } from '../../../engine/dom/screenRectOf.ts';
import { env } from '../../../engine/env.ts';
import { keys } from '../../../engine/keys.ts';
import type { Node } from '../../../engine/Node.ts';
import { touches } from '../../../engine/touch/touches.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import { hub } from '../../../hub.ts';
import { createPlayerServices } from '../../../services/player/player.ts';
import type { WindowName } from '../../../ui/forms/Forms.ts';
import { windowKeys } from '../../../ui/forms/windowKeys.ts';
import { createUiServices } from '../../../ui/uiServices.ts';
import '../../../ui/common/forms.ts';
import './forms.ts';

let time: VirtualClock;
let hall: FakeHall;
let stops: Stop[];

beforeEach(async () => {
  // The clock is replaced before the services and windows are created, so that nothing they
  // schedule during setup ends up on the previous clock.
  time = setClock(new VirtualClock());
  hall = new FakeHall();

  const player = createPlayerServices();
  // `UiPropRewards` calls `hideBanner` whenever it has finished hiding, even if there was no
  // banner, so the stub is needed in all tests that close it.
  Object.assign(hub, createUiServices(), player, { miniGame: { hideBanner: () => {} } });
  D.itemList = {
    2: { itemId: 2, itemName: '金币', itemType: 1 },
    901: { itemId: 901, itemName: '加倍卡', itemUnit: '张', itemType: 9 },
  };
  // `levelReward: 5` below refers to this entry, so a VIP level brings 100 of item 2.
  D.rewardConfig = { 5: { reward_id: 5, prop_ids: [2], prop_nums: [100] } };

  const level = { vipValue: 0, levelReward: 5, vipPowerInfo: ['', '1万'] };
  D.vipGrow = { 1: { ...level, vipLevel: 1 }, 3: { ...level, vipLevel: 3 } };
  for (const name of ['UiPropRewards', 'UiVipLevelUpNew'] as const) await hub.uiManager.getUiFrmPromise(name);
  // Each of these calls returns a function that ends what it started; `afterEach` runs them all,
  // so no listener or loop reaches into the next test.
  stops = [player.userManager.wake(), player.vipManager.wake(), windowKeys.wake(), app.run()];
});
afterEach(() => {
  for (const stop of stops) stop();
  app.scene.canvas.removeChildren();
});

const form = <Name extends 'UiPropRewards' | 'UiVipLevelUpNew'>(name: Name) => hub.uiManager.get_loaded_ui(name)!;
const isVisible = (name: WindowName) => hub.uiManager.getUIVisible(name);

function tap(node: Node): void {
  // World positions start at the middle of the screen with y pointing up, touches at the top left
  // with y pointing down. On a screen of 1280 by 720, a node at (100, -250) is touched at (740,
  // 610).
  const { x, y } = node.worldPosition;
  touches.start(1, 640 + x, 360 - y);
  touches.end(1, 640 + x, 360 - y);
}

/** Lets pending loads finish before time passes. */
async function pass(seconds: number): Promise<void> {
  await flushPromises();
  await time.pass(seconds * 1000);
}

/** Returns the texts of each cell: quantity and name. */
const cells = () =>
  form('UiPropRewards').reward_content.children.map((cell) =>
    cell
      .componentsBelow(Label)
      .map((label) => label.text)
      .filter(Boolean),
  );

test('25 rewards are shown on three pages, each of which can be closed after one second', async () => {
  // These ids aren't in the item table, so a cell has no name and shows just its quantity. The
  // quantities count up from 1, which makes the first cell identify the page: 1, 11 or 21.
  const data = Array.from({ length: 25 }, (_, at) => ({ prop_id: 1000 + at, prop_num: at + 1 }));
  hall.push(Hall.rewardReceived, { window_type: 0, data });

  const pages = [];
  for (let page = 0; page < 3; page++) {
    await pass(0.9);
    const close = form('UiPropRewards').btnArr.child('cancelBtn')!;
    // This tap comes after 0.9 seconds and must be ignored. If it closed the page, the cells read
    // below would belong to the next one.
    tap(close);
    await pass(0.6);
    pages.push([cells().length, cells()[0]]);
    tap(close);
    await flushPromises();
  }

  expect(pages).toEqual([
    [10, ['1']],
    [10, ['11']],
    [5, ['21']],
  ]);
  expect(isVisible('UiPropRewards')).toBe(false);
});

test('each cell of the reward popup shows the quantity and the name of a reward', async () => {
  const props = [
    { prop_id: 2, prop_num: 150_000 },
    { prop_id: 901, prop_num: 3 },
  ];

  hub.UiPropRewards.showProp({ props });
  await pass(2);
  expect(cells()).toEqual([
    ['15万', '金币'],
    ['3张', '加倍卡'],
  ]);
});

test('on a phone, the advertising banner of the mini-game platform doesn’t cover the button of the reward popup', async () => {
  let bannerTop = 0;
  const addBanner = ({ height }: { height: number }) => {
    bannerTop = app.screen.height - height;
  };
  // Replaces the stub from `beforeEach` with one that also records where the upper edge of the
  // banner would be.
  Object.assign(hub, { miniGame: { hideBanner: () => {}, addBanner }, storyGuideHelper: { canGuide: false } });
  vi.spyOn(configHelper, 'getAdConfig').mockReturnValue({ ad_id: 'adunit-1' } as any);
  env.miniGame = true;
  app.resize(844, 390);
  hub.UiPropRewards.showProp({ props: [{ prop_id: 2, prop_num: 1 }] });
  await pass(2);

  const { top, height } = screenRectOf(form('UiPropRewards').btnArr.child('cancelBtn')!);
  // The screen size and the mocks are restored before the checks, so that a failing check can't
  // leave the phone layout behind for later tests.
  app.resize(1280, 720);
  env.miniGame = false;
  vi.restoreAllMocks();
  // The screen is 390 pixels high and the banner 110, so the banner starts at 280.
  expect(bannerTop).toBe(280);
  expect(top + height).toBeLessThan(bannerTop);
});

test('at a table the reward popup closes automatically, then runs the callback that was set last', async () => {
  const calls: string[] = [];
  hub.scenceManager.isInGamesceen = () => true;
  hub.UiPropRewards.showProp({ props: [{ prop_id: 2, prop_num: 1 }], okCallback: () => calls.push('first') });
  await pass(1);
  // The popup is already open here, so the callback has to be looked up when it closes, not when
  // it is shown.
  form('UiPropRewards').setOkCallback(() => calls.push('second'));
  expect(isVisible('UiPropRewards')).toBe(true);
  await pass(1.1);
  expect([isVisible('UiPropRewards'), calls]).toEqual([false, ['second']]);
});

test('the reward popup offers to equip a new skin until that succeeds', async () => {
  D.itemList[20002] = { itemId: 20002, itemName: '灯笼框', itemType: 7, effectParameter: 5 };
  D.itemDress = { 5: { dressType: 1 } };
  hub.UiPropRewards.showProp({ props: [{ prop_id: 20002, prop_num: 1 }] });
  await pass(2);

  const wear = form('UiPropRewards').btnArr.child('wearBtn')!;
  const offered = [wear.active];
  // With `ret` 0 equipping fails and `runAction` shows the button again; with 1 it succeeds and
  // the button stays hidden.
  for (const ret of [0, 1]) {
    hall.replies.equipSkin = { ret };
    tap(wear);
    await pass(1);
    offered.push(wear.active);
  }

  expect(offered).toEqual([true, true, false]);
});

test('every new VIP level of a session shows its rewards', async () => {
  for (const level of [1, 2]) {
    hub.vipManager.setLevelUp(level - 1, level);
    await pass(4);
    const { btn_get } = form('UiVipLevelUpNew');
    expect(btn_get.activeInTree).toBe(true);
    tap(btn_get);
    // Hides the window directly, so the next round doesn't depend on the claim having been
    // answered.
    hub.uiManager.HideFrm('UiVipLevelUpNew');
    await pass(1);
  }
});

test('the back key claims the rewards of a new VIP level once, and the popup closes even if the connection drops before the response', async () => {
  hub.vipManager.setLevelUp(1, 3);
  await pass(1);

  const { btn_get } = form('UiVipLevelUpNew');
  // The badges take 0.7 + 0.8 = 1.5 seconds, and the button's side of the window stays inactive
  // until then.
  expect(btn_get.activeInTree).toBe(false);
  await pass(2.5);
  keys.back.emit({ taken: false });
  // The waiting message has disappeared, but the response may still arrive.
  await pass(6);
  // The first claim has already cleared `currparam`, so this tap must not send a second request.
  tap(btn_get);
  await pass(1);
  // Arrays must match in length here, so this also proves that just one request was sent. Going
  // from level 1 to 3 claims levels 2 and 3.
  expect(hall.sent).toMatchObject([{ request: 'useVipPrivilege', recv_lv_reward: [2, 3] }]);
  expect(isVisible('UiVipLevelUpNew')).toBe(true);
  // The window hides only after `claim` has settled. Losing the connection has to end that wait,
  // or the popup would stay open.
  eventMananger.sendEvent(EventName.on_net_disconnect, 1);
  await pass(1);
  expect(isVisible('UiVipLevelUpNew')).toBe(false);
});
