/*
 * Drives the hall's widgets with simulated touches, frames and events, and checks what they
 * forward, switch off, open or display. Each test builds its nodes first and then adds the
 * component under test. The tests of the currency bar also run a frame before they tap or read it.
 * `env`, `hub`, `D` and the scene are shared by all tests, so the hooks reset the screen and
 * `env`, and each currency test assigns the managers it relies on.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { addBox, down, move, resetScreen, tap, up } from '../../../testing/fakeFinger.ts';
import { FakeHall } from '../../../testing/fakeHall.ts';
import { D } from '../../core/config/D.ts';
import { onOffManager } from '../../core/config/OnOffManager.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { setSession } from '../../demo/setSession.ts';
import { app } from '../../engine/app.ts';
import { flushPromises, setClock, VirtualClock } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import { Node } from '../../engine/Node.ts';
import { Camera } from '../../engine/space/Camera.ts';
import { listenTouch } from '../../engine/touch/listenTouch.ts';
import { hub } from '../../hub.ts';
import { UI_CONFIG } from '../../ui/forms/UI_CONFIG.ts';
import { balancePill, numberOf } from '../../ui/kit/elements/rewards.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { ScreenSnapshotComp } from './ScreenSnapshotComp.ts';
import { TouchRelayComp } from './TouchRelayComp.ts';
import { UserBeanComp } from './UserBeanComp.ts';

/**
 * What differs between the cases of the plus button. `isOffered` is the answer of
 * `checkActiveShow`, `mayPay` becomes `env.browser`, and `hasExchange` adds a row to
 * `D.suibeishop`. A flag that is left out means no offer, payment allowed and no exchange.
 */
interface Situation {
  isOffered?: boolean;
  mayPay?: boolean;
  hasExchange?: boolean;
}

/**
 * This has to be a copy: tests change `env` in place, so a second reference to it would change too
 * and leave nothing to restore.
 */
const plainEnv = { ...env };
beforeEach(resetScreen);
afterEach(() => {
  resetScreen();
  // The snapshot test adds this node directly to the scene's root. The other tests here don't add
  // it, so it may be absent.
  app.scene.root.child('camera_root')?.destroy();
  Object.assign(env, plainEnv);
});

test('a touch relay receives each touch once, both its own touches and those that a child node handles', () => {
  const outer = addBox('around');
  // The child covers only the middle of the outer box. A touch at 0 lands on the child, and one at
  // 80 lands on the outer box alone.
  const child = addBox('child', outer, [40, 40]);
  const received: string[] = [];

  listenTouch(outer, {
    start: () => received.push('start'),
    move: () => received.push('move'),
    end: () => received.push('end'),
  });

  // Even an empty handler makes the child take the touch, so the outer box hears nothing until it
  // has the relay.
  listenTouch(child, { start: () => {} });
  tap(0, 0);
  expect(received).toEqual([]);
  outer.addComponent(TouchRelayComp);
  down(0, 0);
  move(5, 0);
  up(5, 0);
  // `splice(0)` also empties the list, so the last check sees only the second tap.
  expect(received.splice(0)).toEqual(['start', 'move', 'end']);
  tap(80, 0);
  // The outer box handles this touch itself. A relay that forwarded it as well would add a second
  // `start` and `end`.
  expect(received).toEqual(['start', 'end']);
});

test('the scene’s camera is off while windows show its snapshot, until the last one is closed', () => {
  const camera = app.scene.root.add(new Node('camera_root')).add(new Node('Main Camera')).addComponent(Camera);
  const windows = [0, 1].map((i) => addBox(`window${i}`));

  for (const window of windows) window.addComponent(ScreenSnapshotComp);
  // The camera must stay on for one more frame, because it still has to draw the scene into the
  // snapshot. Only after that frame is it switched off and its target released.
  expect([camera.enabled, camera.target?.width]).toEqual([true, 128]);
  app.frame(0.02);
  expect([camera.enabled, camera.target]).toEqual([false, null]);
  windows[0]!.active = false;
  expect(camera.enabled).toBe(false);
  // One window is deactivated and the other destroyed, so the test covers both ways in which a
  // window can stop needing the snapshot.
  windows[1]!.destroy();
  app.frame(0.02);
  expect([camera.enabled, camera.target]).toEqual([true, null]);
});

// Each case names the currency, the situation, and the first form that opens with its view, or
// `undefined` if the tap opens no form.
test.each<[name: string, Situation, opened: [string, number] | undefined]>([
  ['gold', {}, ['uiShoppingMallEx', 2]],
  ['gold', { isOffered: true }, undefined],
  ['diamond', {}, ['uiShoppingMallEx', 3]],
  ['diamond', { mayPay: false }, undefined],
  ['suibei', {}, ['uiShoppingMallEx', 7]],
  ['suibei', { hasExchange: true }, ['uiSecondary_new', 1]],
])(
  'tapping the plus button of the currency “%s” in the situation %o opens %j',
  async (name, { isOffered = false, mayPay = true, hasExchange = false }, opened) => {
    const hall = new FakeHall();
    // With `native` and `miniGame` off, `browser` alone decides whether payment is allowed.
    Object.assign(env, { browser: mayPay, native: false, miniGame: false });
    onOffManager.onoffConfig = [
      { id: 1, key: 'shop_suibei', ids: 0 },
      { id: 2, key: 'exchange_suibei', ids: 0 },
    ];
    // The key 7 is the same number as `selectedGameID` in the session below.
    D.suibeishop = hasExchange ? { 7: {} } : {};
    setSession({ loginState: false, selectedGameID: 7, selectedLevel: 1 });

    const row = { bundle: '', layer: 0 };
    Object.assign(UI_CONFIG, { uiShoppingMallEx: row, uiSecondary_new: row });
    Object.assign(hub, {
      activityManager: { checkActiveShow: async () => isOffered },
      userManager: { getLocalUserData: () => ({ gold_bean: 1, holy_bean: 1 }) },
      userBagManager: { getValidItemCountById: () => 0, getMySongJingCount: () => 0 },
      BattleUtils: { numToTxtForM: String },
      AudioHelper: {},
    });

    const bar = addBox('bar', app.scene.canvas, [600, 100]);
    // The node's name is all that tells the bar which currency this pill shows, since the pill
    // itself is built without an icon.
    const plus = buildNode(balancePill(null), name, bar).child('plus')!;
    bar.addComponent(UserBeanComp);
    app.frame(0.02);
    tap(0, 0);
    // `checkActiveShow` answers through a promise, so a form can't be expected before the promises
    // are flushed.
    await flushPromises();

    const shown = hall.open.map((form) => [form, hall.form(form).view]);
    // Only the diamond button depends on payment: it is hidden if `mayPay` is false, while the
    // buttons of the other currencies stay visible.
    expect([shown[0], plus.active]).toEqual([opened, mayPay || name !== 'diamond']);
    // Payment may become allowed while the bar is shown.
    env.browser = true;
    // The bar has to react to the event itself, as no frame runs before the check.
    eventMananger.sendEvent(EventName.on_get_can_charge_done);
    expect(plus.active).toBe(true);
  },
);

test('the screen is covered while an offer of more coins is loading, so that it doesn’t open over a game', async () => {
  // With a virtual clock the second of waiting below passes at once.
  const time = setClock(new VirtualClock());
  new FakeHall();
  setSession({ loginState: false });

  const showWaiting = vi.fn(() => () => {});
  Object.assign(hub.uiManager, { getUIVisible: () => false });
  Object.assign(hub, {
    activityManager: { checkActiveShow: () => new Promise(() => {}) },
    userManager: { getLocalUserData: () => ({ gold_bean: 1, holy_bean: 1 }) },
    userBagManager: { getValidItemCountById: () => 0, getMySongJingCount: () => 0 },
    BattleUtils: { numToTxtForM: String },
    AudioHelper: {},
    UiWaiting: { showWaiting },
  });

  const bar = addBox('bar', app.scene.canvas, [600, 100]);
  buildNode(balancePill(null), 'gold', bar);
  bar.addComponent(UserBeanComp);
  app.frame(0.02);
  tap(0, 0);
  // The promise of `checkActiveShow` never settles, so the offer is still loading when this second
  // is over.
  await time.pass(1000);
  expect(showWaiting).toHaveBeenCalled();
});

test('the second currency is converted to the unit that players see, and not shown as 0 before it has loaded', () => {
  new FakeHall();
  setSession({ loginState: false });
  D.Client_Config = { 11: { globalInt32: 10 }, 12: { globalInt32: 16 } };
  const userBagManager = { isBagLoaded: false, getValidItemCountById: () => 0, getMySongJingCount: () => 0 };
  Object.assign(hub, {
    userManager: { getLocalUserData: () => ({ gold_bean: 1, holy_bean: 1 }) },
    userBagManager,
    BattleUtils: { numToTxtForM: String },
  });

  const bar = addBox('bar', app.scene.canvas, [600, 100]);
  const number = numberOf(buildNode(balancePill(null), 'suibei', bar));

  bar.addComponent(UserBeanComp);
  app.frame(0.02);
  // The bag reports a count of 0 here, but it isn't loaded yet. A 0 would look like a real
  // balance, so the text stays empty.
  expect(number.text).toBe('');

  const countItems = (item = 0) => (item === 16 ? 5 : 0);
  // This changes the same object that `hub` holds, so the bar sees the loaded bag without a new
  // assignment.
  Object.assign(userBagManager, { isBagLoaded: true, getValidItemCountById: countItems });
  eventMananger.sendEvent(EventName.on_bag_itemChange, [16]);
  // The bag holds 5 of item 16, and the configured factor is 10, so players see 5 × 10 = 50.
  expect(number.text).toBe('50');
  D.Client_Config = {};
});
