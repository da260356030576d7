/*
 * Drives a banner of 400 by 200 with a virtual clock and simulated touches, and compares its look
 * as short text. Each test fills the view with `setItem`, moves it by time or by finger, and reads
 * it with `visiblePages`. Clock, view and replaced services are set up anew before each test, and
 * the returned function undoes them afterwards.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { D } from '../../core/config/D.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { app } from '../../engine/app.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { touches } from '../../engine/touch/touches.ts';
import type { Sprite } from '../../engine/widgets/Sprite.ts';
import { Toggle } from '../../engine/widgets/Toggle.ts';
import { hub } from '../../hub.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { banner } from './banner.ts';
import { RollingPageView } from './RollingPageView.ts';

let time: VirtualClock;
let view: RollingPageView;

beforeEach(() => {
  time = setClock(new VirtualClock());

  const stop = app.run();
  // Names each page after its picture instead of loading it, so that `visiblePages` can tell the
  // pages apart.
  hub.util_ui = {
    setStatic: (sprite: Sprite, { url }: { url: string }) => {
      sprite.node.name = url;
    },
  } as never;

  hub.AudioHelper = { Self: null } as never;
  vi.spyOn(log, 'write').mockImplementation(() => {});
  view = buildNode(banner({ size: [400, 200] }), 'banner', app.scene.canvas).component(RollingPageView)!;

  return () => {
    stop();
    // Ends a touch that a failed test may have left open, so that the next test can start its own.
    touches.cancel(1);
    app.scene.canvas.removeChildren();
    vi.restoreAllMocks();
  };
});

/**
 * Makes one entry per letter, with activity IDs 0, 10, 20 and so on; "ab" gives a with 0 and b
 * with 10.
 */
const entries = (names: string) => [...names].map((icon, i) => ({ icon, goto: 7, act_id: i * 10 }));

/**
 * Describes the banner as text, such as "a-160 b240 100": the visible pages from left to right with their positions
 * (omitted if 0), then a digit for each page mark, which is 1 for the highlighted mark.
 */
function visiblePages(): string {
  // A page that is a full width of 400 away lies just outside the banner and doesn't count as
  // visible.
  const pages = view.root!.children.filter((page) => page.active && Math.abs(page.x) < 400);
  const names = pages.sort((a, b) => a.x - b.x).map((page) => `${page.name}${Math.round(page.x) || ''}`);
  const marks = view
    .toggleRoot!.children.filter((mark) => mark.active)
    .map((mark) => +mark.component(Toggle)!.isChecked);
  return `${names.join(' ')} ${marks.join('')}`;
}

/**
 * Moves the finger in four equal steps, with positions relative to the middle of the screen. It
 * doesn't lift the finger, so a test can look at the pages during the drag.
 */
function drag(from: number, to: number): void {
  touches.start(1, 640 + from, 360);
  for (const part of [0.25, 0.5, 0.75, 1]) touches.move(1, 640 + from + (to - from) * part, 360);
}
const lift = (x: number) => touches.end(1, 640 + x, 360);

test('the pages of a banner change every 3 seconds, in a loop', () => {
  view.setItem(entries('abc'));
  view.startMove(true);

  const turns = [visiblePages()];
  // Shifts the checks to 0.4 seconds after each change is due, when the slide of 0.3 seconds has
  // ended.
  time.advance(400);

  for (let i = 0; i < 3; i++) {
    time.advance(3000);
    turns.push(visiblePages());
  }

  expect(turns).toEqual(['a 100', 'b 010', 'c 001', 'a 100']);
  view.startMove(false);
  time.advance(4000);
  expect(visiblePages()).toBe('a 100');
});

// A drag of -160 on a page 400 wide shifts the pages by -0.4, so a is at -160 and b at 240.
// Lifting the finger then changes the page even though the middle wasn't reached. At -240 the
// shift is -0.6, which rounds to a whole page, so the mark changes early.
test.each<[string, string, number, string, string]>([
  ['dragging a banner to the left shows the next page', 'abc', -160, 'a-160 b240 100', 'b 010'],
  ['dragging a banner to the right from the first page shows the last one', 'abc', 160, 'c-240 a160 100', 'c 001'],
  [
    'dragging a banner past the middle of the page marks the next page before the finger is lifted',
    'abc',
    -240,
    'a-240 b160 010',
    'b 010',
  ],
  ['dragging a banner with two pages to the right shows the other page', 'ab', 160, 'b-240 a160 10', 'b 01'],
  ['a banner with a single page can’t be dragged', 'a', -160, 'a 1', 'a 1'],
])('%s', (_, names, distance, during, after) => {
  view.setItem(entries(names));
  drag(0, distance);
  expect(visiblePages()).toBe(during);
  lift(distance);
  time.advance(200);
  expect(visiblePages()).toBe(after);
});

// The rounded shift decides here: -160 gives -0.4 and stays, -240 gives -0.6 and moves one page,
// and -700 gives -1.75 and moves two.
test.each<[string, number[], string]>([
  ['keeps its page after a drag that is taken back', [-160, -20], 'a 100'],
  ['keeps its page after a drag that ends before the middle', [-160], 'a 100'],
  ['shows the next page after a drag past the middle to the left', [-240], 'b 010'],
  ['shows the last page after a drag past the middle to the right', [240], 'c 001'],
  ['shows the next but one page after a drag across two pages', [-700], 'c 001'],
])('a banner that stays at the closest page %s', (_, stops, after) => {
  view.staysAtClosestPage = true;
  view.setItem(entries('abc'));
  touches.start(1, 640, 360);
  for (const x of stops) touches.move(1, 640 + x, 360);
  lift(stops.at(-1)!);
  time.advance(200);
  expect(visiblePages()).toBe(after);
});

test('a banner that was hidden during a drag shows a whole page again, and continues to change its pages', () => {
  view.setItem(entries('abc'));
  drag(0, -100);
  // While hidden, the view doesn't listen to touches, so it misses the lift that follows and
  // `isMove` stays true. Showing it again has to reset the drag and restart the timer.
  view.node.active = false;
  lift(-100);
  view.node.active = true;
  expect(visiblePages()).toBe('a 100');
  time.advance(3400);
  expect(visiblePages()).toBe('b 010');
});

test('a banner that gets a shorter list no longer shows the surplus pages', () => {
  view.setItem(entries('abcd'));
  drag(0, 160);
  lift(160);
  time.advance(200);
  expect(visiblePages()).toBe('d 0001');
  // The current index is 3, which the new list doesn't have, so the view returns to its first
  // page. The nodes of a and b are reused for x and y, and the other two are hidden.
  view.setItem(entries('xy'));
  expect(visiblePages()).toBe('x 10');
  drag(0, 160);
  lift(160);
  time.advance(200);
  expect(visiblePages()).toBe('y 01');
});

test('a tap on a banner opens the link of the page in front, and is reported for statistics', () => {
  const [shown, tapped, counted] = [vi.fn(async () => ({ preShow: () => {} })), vi.fn(), vi.fn()];
  D.systemUI = { 7: { uiName: 'UiActMain' } };
  hub.uiManager = { isWindowName: () => true, getUiFrmPromise: shown } as never;
  eventMananger.AddListener(EventName.on_custom_shushu, counted);

  // A banner without pages ignores taps.
  view.setItem([], tapped);
  drag(0, 0);
  lift(0);
  expect(tapped).not.toHaveBeenCalled();

  // After a drag, the second page is in front. A finger that taps it slips a little.
  view.setItem(entries('ab'), tapped);
  drag(0, -160);
  lift(-160);
  time.advance(200);
  // The slip has to stay below `DRAG_DISTANCE`, otherwise it would turn the page instead of
  // counting as a tap.
  drag(0, -6);
  lift(-6);

  // A page without a link.
  view.setItem([{ icon: 'c' }], tapped);
  drag(0, 0);
  lift(0);

  eventMananger.RemoveListener(EventName.on_custom_shushu, counted);
  expect([shown.mock.calls, tapped.mock.calls.length]).toEqual([[['UiActMain']], 2]);
  // The page without a link opens no window but still calls the callback and is reported, with 0
  // in place of its absent activity ID.
  expect(counted.mock.calls.map(([, { act_id }]) => act_id)).toEqual([10, 0]);
});
