/*
 * Tests the small shared windows: toasts, waiting overlay, loading mask, bubbles, picture sharing,
 * tap effect and small tips. Each test gets a new virtual clock, new services in `hub` and an
 * empty scene whose canvas holds the nodes it adds. Windows are opened through the same functions
 * that other code calls, then observed through their visibility, texts and positions while the
 * clock is moved. `time.pass` is awaited where loading or other promises have to proceed, and
 * `time.advance` moves the clock synchronously.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, EventUIBase } from '../../core/events/EventName.ts';
import { sleep } from '../../core/timers/sleep.ts';
import { BubbleSide, commonPropToast } from '../../core/tools/bubbles.ts';
import { withWaitingOverlay } from '../../core/tools/withWaitingOverlay.ts';
import { app } from '../../engine/app.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import { Node } from '../../engine/Node.ts';
import { touches } from '../../engine/touch/touches.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { Widget } from '../../engine/widgets/Widget.ts';
import { hub } from '../../hub.ts';
import { UIEventListener } from '../click/UIEventListener.ts';
import type { WindowName } from '../forms/Forms.ts';
import { buildNode } from '../kit/layout.ts';
import { createUiServices } from '../uiServices.ts';
import './forms.ts';
import type { uiSmallTip } from './uiSmallTip.ts';

let time: VirtualClock;

beforeEach(async () => {
  time = setClock(new VirtualClock());
  // This static field outlives a test, so it is reset together with the clock.
  UIEventListener.publicTime = 0;
  Object.assign(hub, createUiServices());
  // Keeps the output quiet, but still prints errors, which would otherwise go unnoticed.
  vi.spyOn(log, 'write').mockImplementation((level, parts) => void (level === 'error' && console.error(...parts)));
  app.registerScene('hall', { fill: () => {} });
  await app.showScene('hall');
  const stop = app.run();

  return () => {
    stop();
    // `env` is shared as well, and the sharing test changes it.
    env.miniGame = false;
    vi.restoreAllMocks();
  };
});

const visible = (name: WindowName) => hub.uiManager.getUIVisible(name);
/** Returns how many seconds from now a form closes. */
async function secondsUntilClosed(name: WindowName): Promise<number> {
  // Checks before it waits, so a form that is already closed gives 0. The result is the first
  // tenth of a second at which the form is found closed, which can be slightly later than the
  // actual closing.
  for (let passed = 0; passed < 100; passed++) {
    if (!visible(name)) return passed / 10;
    await time.pass(100);
  }
  // Still open after ten seconds, so a comparison with an expected time fails.
  return Number.POSITIVE_INFINITY;
}
const visibleTexts = (name: WindowName) =>
  hub.uiManager
    .get_loaded_ui(name)!
    .node.componentsBelow(Label)
    .filter((label) => label.node.activeInTree)
    .map((label) => label.text);

test('a newer toast replaces the older one, whose callback isn’t called', async () => {
  const [first, second] = [vi.fn(), vi.fn()];
  hub.UiToast.showToast('a', 1, first);
  await time.pass(500);
  hub.UiToast.showToast('b', 2, second);
  await time.pass(0);
  expect(visibleTexts('UiToast')).toEqual(['b']);
  // Fading in, staying and fading out take 0.2 + 2 + 0.4 = 2.6 seconds. The first toast would have
  // ended within this time, so its callback had the chance to run.
  expect(await secondsUntilClosed('UiToast')).toBeCloseTo(2.6, 1);
  expect([first.mock.calls.length, second.mock.calls.length]).toEqual([0, 1]);
});

test('a toast appears below a popup with rewards instead of covering them', async () => {
  // One waiting entry is enough for a toast to count as shown below a popup.
  const popups = { funcList: [() => null] };
  hub.userManager = popups as never;
  const heightOfToast = async () => {
    hub.UiToast.showToast('购买成功');
    await time.pass(100);
    return hub.uiManager.get_loaded_ui('UiToast')!.root.y;
  };

  const height = await heightOfToast();
  expect(height).toBeLessThan(-300);

  // While the toast fades out, it doesn't drift over the popup's buttons.
  await time.pass(1400);
  // 1.5 seconds have passed since the toast was shown. It fades out between 1.2 and 1.6 seconds,
  // so it is partly transparent now.
  expect(hub.uiManager.get_loaded_ui('UiToast')!.root).toMatchObject({
    y: height,
    opacity: expect.toSatisfy((opacity) => opacity < 255),
  });

  popups.funcList = [];
  expect(await heightOfToast()).toBe(0);
});

test('a toast shown at the end of another one stays for its own time', async () => {
  hub.UiToast.showToast('a', 1, () => hub.UiToast.showToast('b', 1));
  // The first toast ends after 0.2 + 1 + 0.4 = 1.6 seconds and shows the second one from its
  // callback. The second must not be hidden by the rest of the first one's closing.
  await time.pass(1700);
  expect(visibleTexts('UiToast')).toEqual(['b']);
  expect(await secondsUntilClosed('UiToast')).toBeCloseTo(1.6, 1);
});

test('the waiting overlay shows at most ten characters of a text without line breaks, and closes when the first of its time limits is over', async () => {
  // The text has eleven characters, so the last one is cut off.
  hub.UiWaiting.showWaiting('登录中，请稍后...啊', 5);
  await time.pass(3000);
  expect(visibleTexts('UiWaiting').join('')).toBe('登录中，请稍后...');
  hub.UiWaiting.showWaiting('10/12\n加载中...', 5);
  expect(visibleTexts('UiWaiting')).toEqual(['10/12\n加载中...']);
  hub.UiWaiting.showWaiting('y', 5);
  expect(visibleTexts('UiWaiting')).toEqual(['y']);
  // The first limit of 5 seconds has 2 seconds left, and the later calls don't extend it. Polling
  // finds the overlay closed one step later, at 2.1.
  expect(await secondsUntilClosed('UiWaiting')).toBeCloseTo(2.1, 1);
});

test.each([100, 1000])(
  'a login that starts %i ms after a request keeps its own overlay when the request ends',
  async (ms) => {
    const pending = withWaitingOverlay(sleep(2000));
    await time.pass(ms);
    hub.UiWaiting.hideWaiting();
    // With a limit of 300 seconds, the overlay can't close by itself during the test.
    hub.UiWaiting.showWaiting('登录中', 300);
    // Goes past the end of the request at 2000 ms in both cases, to 2100 and 3000 ms.
    await time.pass(2000);
    await pending;
    expect(visibleTexts('UiWaiting').join('')).toBe('登录中');
  },
);

test('the loading mask stays until it was hidden as many times as it was shown, but no longer than three seconds', async () => {
  const mask = (await hub.uiManager.getUiFrmPromise('UiMask'))!;
  mask.show();
  mask.show();
  await time.pass(200);
  // The spinner waits for 300 ms, and only 200 have passed.
  expect(mask.ico_wait.active).toBe(false);
  mask.hide();
  await time.pass(200);
  // One of two forms is still loading, so the mask stays. After 400 ms the spinner has appeared.
  expect([visible('UiMask'), mask.ico_wait.active]).toEqual([true, true]);
  mask.hide();
  expect(visible('UiMask')).toBe(false);
  mask.show();
  // Nobody hides the mask this time. It closes once the clock is past the limit of 3 seconds, not
  // exactly at it, so polling reports 3.1.
  expect(await secondsUntilClosed('UiMask')).toBeCloseTo(3.1, 1);
});

function cell(x: number, y: number): Node {
  // The cell extends 50 to each side of its position, which the expected places of the bubbles
  // build on.
  const node = app.scene.canvas.add(new Node('cell').setPosition(x, y));
  transformOf(node).setSize(100, 100);
  return node;
}
const PREFAB = 'ui_common://prefab/uiproptoast';
/**
 * A negative number of seconds keeps the bubble open without a time limit. Side 3 is below the
 * node, and side 2 to its right.
 */
const showBubble = (title: string, at: Node | null, seconds = 2, outside = false, side = 3) =>
  commonPropToast(PREFAB, 'UiPropToast', { title, desc: '说明' }, at, side, seconds, outside);
/**
 * Undefined when no bubble is shown, because closing removes the content.
 */
const bubble = () => hub.uiManager.get_loaded_ui('UiCommonToast')!.content.children[0];

test('a second bubble replaces the first one and stays for its own time', async () => {
  showBubble('一', cell(0, 0));
  await time.pass(1500);
  showBubble('二\\n三', cell(0, 0));
  // 2.5 seconds after the first bubble appeared, its limit of 2 seconds is over. The second bubble
  // must not be closed by it.
  await time.pass(1000);
  expect(visibleTexts('UiCommonToast')).toEqual(['二\n三', '说明']);
  // Without a node, the bubble appears in the center of the screen, and without a title only the
  // description is visible.
  showBubble('', null);
  await time.pass(100);
  expect([visibleTexts('UiCommonToast'), bubble()!.position]).toEqual([['说明'], { x: 0, y: 0, z: 0 }]);
  expect(await secondsUntilClosed('UiCommonToast')).toBeCloseTo(1.9, 1);
  expect(bubble()).toBeUndefined();
});

// The bubble is 300 wide and the cell reaches 50 from its center, so to the right x is 50 + 150 =
// 200. At the screen's edges a margin of 10 remains: 640 - 150 - 10 = 480 on the right, and -360 +
// 10 = -350 at the bottom.
test.each<[string, number, [number, number], object]>([
  ['a bubble is placed below its node', 3, [0, 0], { x: 0, top: -50 }],
  ['a bubble is placed to the right of its node', 2, [0, 0], { x: 200, y: 0 }],
  ['a bubble stays inside the right edge of the screen', 2, [600, 0], { x: 480, y: 0 }],
  ['a bubble stays inside the lower left corner of the screen', 3, [-600, -340], { x: -480, bottom: -350 }],
])('%s', async (_, side, [x, y], place) => {
  showBubble('金币', cell(x, y), -1, false, side);
  await time.pass(100);

  const view = bubble()!;
  // The height depends on the texts, so the tests compare the upper or lower edge instead of a
  // fixed y.
  const half = transformOf(view).height / 2;
  const edges = { x: view.x, y: view.y, top: Math.round(view.y + half), bottom: Math.round(view.y - half) };

  expect(edges).toMatchObject(place);
  time.advance(60_000);
  expect(visible('UiCommonToast')).toBe(true);
});

test('a bubble stays next to its node when the size of the screen changes', async () => {
  const node = cell(0, 0);
  // Ties the cell to the left edge, so a wider screen moves it and the bubble has to follow.
  node.addComponent(Widget, { left: 0 });
  showBubble('金币', node, -1, false, BubbleSide.RIGHT);
  await time.pass(100);

  app.resize(1600, 720);
  await time.pass(100);
  const distance = bubble()!.x - node.x;
  // Restores the size before the check, so that a failure doesn't leave the wide screen to later
  // tests.
  app.resize(1280, 720);
  expect(distance).toBe(200);
});

test('a bubble closes together with the window that it belongs to', async () => {
  const dialog = (await hub.uiManager.getUiFrmPromise('uiGameShare'))!;
  dialog.show({ url: 'art://hall-day', st: 7 });
  // The bubble has no time limit, so only the closing of the dialog can be what closes it.
  showBubble('金币', dialog.shareBtn, -1);
  await time.pass(100);
  expect(visible('UiCommonToast')).toBe(true);

  dialog.hide();
  await time.pass(100);
  expect(visible('UiCommonToast')).toBe(false);
});

test('a touch outside a bubble closes the bubble only if the caller requested this, and always reaches the button below', async () => {
  const below = vi.fn();
  const button = cell(0, 0);
  UIEventListener.Get(button).Click(below);

  // Each row holds whether outside touches close the bubble, the x of the touch, and whether the
  // bubble stays. At x = 0 the touch hits the button in the center, and at x = 400 the bubble
  // itself.
  for (const [outside, x, stays] of [
    [true, 0, false],
    [false, 0, true],
    [true, 400, true],
  ] as const) {
    showBubble('金币', cell(400, 200), -1, outside);
    await time.pass(600);
    const { y } = x ? bubble()! : { y: 0 };
    touches.start(1, 640 + x, 360 - y);
    touches.end(1, 640 + x, 360 - y);
    expect([outside, x, visible('UiCommonToast')]).toEqual([outside, x, stays]);
  }

  // Two of the three touches were on the button. The one that closed the bubble must have reached
  // it too.
  expect(below).toHaveBeenCalledTimes(2);
});

test('a tap on the button that has opened a lasting bubble closes the bubble instead of opening it again', async () => {
  const button = cell(0, 200);
  // The touch closes the bubble as an outside touch and also clicks this button, which would open
  // it again at once if the two weren't told apart.
  UIEventListener.Get(button).Click(() => showBubble('金币', button, -1, true));

  for (const isOpen of [true, false, true]) {
    touches.start(1, 640, 160);
    touches.end(1, 640, 160);
    await time.pass(600);
    expect(visible('UiCommonToast')).toBe(isOpen);
  }
});

test('the description of an item with a picture closes when the player taps a button elsewhere', async () => {
  const data = { title: '小铁锤', desc: '', url: 'art://item-hammer' };
  commonPropToast('ui_common://prefab/uiproptoast_new', 'UiPropToast_New', data, null, 2, -1);
  await time.pass(100);

  const view = bubble()!;
  expect(view.active).toBe(true);
  // Stands for a click on a button of another window. The bubble has no time limit, so the event
  // alone must hide it, before the call returns.
  eventMananger.sendEvent(EventName.on_uibase_event, EventUIBase.on_ui_click, 'uishop', 'buy', null);
  expect(view.active).toBe(false);
});

test.each([
  [false, ['back']],
  [true, ['share 7 {} 来看', 'back']],
])(
  'sharing a picture calls the platform’s sharing only on the mini-game platform (%s); the window closes before it reports the end of sharing',
  async (miniGame, expected) => {
    const events: string[] = [];
    env.miniGame = miniGame;
    hub.shareHelper = {
      // Reports the end of sharing immediately, inside the call.
      doShare: (point: number, query: object, done: () => void, title: string) => {
        events.push(`share ${point} ${JSON.stringify(query)} ${title}`);
        done();
      },
    } as never;

    const form = (await hub.uiManager.getUiFrmPromise('uiGameShare'))!;
    form.show({
      url: 'art://hall-day',
      st: 7,
      // Records a different word if the window is still open, so the order of closing and
      // reporting is checked as well.
      cb: () => events.push(visible('uiGameShare') ? 'too early' : 'back'),
      title: '来看',
    });
    await time.pass(400);
    touches.start(1, 640, 600);
    touches.end(1, 640, 600);
    expect([events, visible('uiGameShare')]).toEqual([expected, false]);
  },
);

test('a tap shows sparkles and still reaches the button', async () => {
  const clicked = vi.fn();
  UIEventListener.Get(cell(100, 0)).Click(clicked);

  const form = (await hub.uiManager.getUiFrmPromise('uiClickAnim'))!;
  form.show();
  await time.pass(100);
  touches.start(1, 740, 360);
  touches.end(1, 740, 360);
  // The touch at 740 is 100 to the right of the center at 640, where the effect must appear. The
  // click count shows that the effect doesn't swallow the touch.
  expect([clicked.mock.calls.length, form.particle.active, form.particle.x]).toEqual([1, true, 100]);
  time.advance(500);
  expect(form.particle.active).toBe(false);
});

// The first kind of tip grows in height with its text, the second in width. Each has a background
// of its own.
test.each([
  [1, 'bgtype1', 'height'],
  [2, 'bgtype2', 'width'],
] as const)(
  'the small tip with the id %d is as long as its text, and disappears when its display time is over',
  async (id, shown, side) => {
    const layout = await hub.assetHelper.load_res('ui_common://prefab/uismalltip', 'prefab');
    const node = buildNode(layout!, 'tip', app.scene.canvas);

    node.component<uiSmallTip>('uiSmallTip')!.init({ id, des: '五个字的话', stay_time: 2, trigger_num: 1 });
    await time.pass(200);
    expect(node.children.filter((child) => child.active).map((child) => child.name)).toEqual([shown]);
    expect(transformOf(node.child(shown)!)[side]).toBe(150);
    // Together with the 200 ms above, this exceeds the display time of 2 seconds. The tip is then
    // destroyed, not just hidden.
    time.advance(2000);
    expect(node.isValid).toBe(false);
  },
);
