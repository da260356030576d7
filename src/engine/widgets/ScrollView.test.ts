/*
 * Drives `ScrollView` with simulated fingers on a virtual clock and checks its offset, the
 * content's position and whether touches still press what lies under them. The default view is 300
 * long and its content 1000, so offsets normally run from 0 to 700. `drag` moves a finger one step
 * per frame but doesn't lift it; tests that need a release pass the position it returns to `up`.
 * Gliding and springing back only progress while frames run.
 */
import { beforeEach, expect, test } from 'vitest';
import { addBox, down, move, resetScreen, tap, up } from '../../../testing/fakeFinger.ts';
import { app } from '../app.ts';
import { setClock, VirtualClock } from '../clock.ts';
import { listenTouch } from '../touch/listenTouch.ts';
import { tween } from '../tween.ts';
import { Button } from './Button.ts';
import { ScrollView } from './ScrollView.ts';
import { Slider } from './Slider.ts';
import { transformOf } from './UITransform.ts';

let time: VirtualClock;
beforeEach(() => {
  resetScreen();
  time = setClock(new VirtualClock());
  return app.run();
});

/**
 * The extra 0.01 ms keeps a rounding error from leaving the last frame just out of reach.
 */
const runFrames = (count = 1) => time.advance((count * 1000) / 60 + 0.01);

/** Creates a view of 300 by 300 units. */
function view(fields: Partial<ScrollView> = {}, length = 1000, parent = app.scene.canvas): ScrollView {
  const node = addBox('view', parent, [300, 300]);
  const content = addBox('content', node, [fields.horizontal ? length : 300, fields.horizontal ? 300 : length]);
  // `fields` comes last, so a horizontal view doesn't scroll vertically unless `vertical` is
  // passed as well.
  return node.addComponent(ScrollView, { content, vertical: !fields.horizontal, ...fields });
}

/** Returns the position of the content's upper left corner, relative to that of the view. */
function contentPosition({ content }: ScrollView): [x: number, y: number] {
  const { x, y, height } = transformOf(content!).box;
  // The view reaches from -150 to 150 on both axes, so its upper left corner is at -150, 150.
  return [content!.x + x + 150, content!.y + y + height - 150];
}

/** Puts a finger down and moves it by each of these distances, one per frame. */
function drag(distances: readonly (readonly [x: number, y: number])[], id = 1): [x: number, y: number] {
  let [x, y] = [0, 0];
  down(x, y, id);

  for (const way of distances) {
    x += way[0];
    y += way[1];
    move(x, y, id);
    runFrames();
  }

  return [x, y];
}

// A pull of 100 beyond the beginning counts in full, because the content only follows more slowly
// if it was already out of range before that move.
test.each<[string, Partial<ScrollView>, [number, number], [number, number]]>([
  ['a column scrolls with a finger that moves up or down', {}, [-60, 100], [0, 100]],
  ['a column ignores a finger that moves sideways', {}, [-100, 60], [0, 0]],
  ['a row scrolls with a finger that moves sideways', { horizontal: true }, [-100, 60], [100, 0]],
  ['a row ignores a finger that moves up or down', { horizontal: true }, [-60, 100], [0, 0]],
  ['a map scrolls in every direction', { horizontal: true, vertical: true }, [-60, 100], [60, 100]],
  ['a trembling finger scrolls nothing', {}, [3, 7], [0, 0]],
  ['content can be pulled beyond its beginning', {}, [0, -100], [0, -100]],
  ['content can’t be pulled beyond its beginning without `bounce`', { bounce: false }, [0, -100], [0, 0]],
  ['a view that scrolls in no direction ignores the finger', { vertical: false }, [0, 100], [0, 0]],
])('%s', (_, fields, way, offset) => {
  const scroll = view(fields);
  // Leaves 700 units to scroll on both axes, so that an ignored direction is due to the settings
  // and not to a lack of room.
  transformOf(scroll.content!).setSize(1000, 1000);
  runFrames();
  drag([way]);
  expect(scroll.offset).toEqual({ x: offset[0], y: offset[1] });
  // `|| 0` turns -0 into 0, which `toEqual` tells apart.
  expect(contentPosition(scroll)).toEqual([-offset[0] || 0, offset[1]]);
});

test('scrolling cancels the press on the cell under the finger, and a tap on the cell doesn’t scroll', () => {
  const scroll = view();
  const cell = addBox('cell', scroll.content!, [300, 1000]).addComponent(Button);
  let clicks = 0;

  listenTouch(cell.node, { end: () => clicks++ });
  up(...drag([[0, 20]]));
  runFrames(60);
  expect([clicks, scroll.offset.y > 0, cell.node.scaleX]).toEqual([0, true, 1]);

  const before = scroll.offset;
  // The content is still gliding here. It was released at 20 units / 0.05 s = 400 units per second
  // and has a tenth of that left after one second. 40 is below `STOP_ONLY_SPEED`, so this touch
  // stops the content and still presses the cell.
  down(0, 0);
  up(2, 5);
  expect([clicks, scroll.offset]).toEqual([1, before]);
});

test('a tap that stops a gliding list presses nothing, but the next tap does', () => {
  const scroll = view({}, 5000);
  let clicks = 0;

  listenTouch(addBox('cell', scroll.content!, [300, 5000]), { end: () => clicks++ });
  // The last 50 ms contain 40 units of movement, which makes about 800 units per second. Ten
  // frames later, the speed is still far above `STOP_ONLY_SPEED`.
  up(...drag(Array(5).fill([0, 20])));
  runFrames(10);

  const { y } = scroll.offset;
  expect(y).toBeGreaterThan(100);
  tap(0, 0);
  runFrames(30);
  expect([scroll.offset.y, scroll.isScrolling, clicks]).toEqual([y, false, 0]);
  tap(0, 0);
  expect(clicks).toBe(1);
});

test('with two fingers, the first one scrolls and the second one neither scrolls nor presses anything', () => {
  const scroll = view();
  let clicks = 0;

  for (const x of [-100, 100])
    listenTouch(addBox('cell', scroll.content!, [90, 1000], [x, 0]), { end: () => clicks++ });
  down(-100, 0);
  move(-100, 50);
  down(100, 0, 2);
  move(100, 20, 2);
  move(-100, 80);
  up(100, 20, 2);
  move(-100, 90);
  expect([scroll.offset.y, clicks]).toEqual([90, 0]);
});

test('a finger scrolls and presses nothing while a thumb rests on the list', () => {
  const scroll = view();
  const cells = [75, -75].map((x) => addBox('cell', scroll.content!, [150, 1000], [x, 0]));
  let clicks = 0;
  listenTouch(cells[0]!, { end: () => clicks++ });

  down(-100, 0, 2);
  // The thumb came first, but a later finger replaces it in `startTouch` as long as nothing is
  // being dragged.
  up(...drag([[0, 20]]));
  expect([scroll.offset.y, clicks]).toEqual([20, 0]);
  up(-100, 0, 2);
});

test('a finger that slips by a few pixels on a phone still presses the button in a list', () => {
  app.resize(844, 390);
  const scroll = view();
  let clicks = 0;
  listenTouch(addBox('button', scroll.content!, [200, 1000]), { end: () => clicks++ });

  // Six screen pixels at any scale, which is less than `DRAG_DISTANCE`.
  const slip = 6 / app.scale;
  down(0, 0);
  move(0, slip);
  up(0, slip);
  expect([clicks, scroll.offset.y]).toEqual([1, 0]);
});

test.each<[string, [number, number], [number, number]]>([
  ['across', [-50, 4], [50, 0]],
  ['along', [4, 50], [0, 50]],
])(
  'a finger that moves %s a column scrolls either the column or the row inside it, whichever runs in that direction',
  (_, way, offsets) => {
    const column = view();
    const row = view({ horizontal: true }, 1000, column.content!);
    // At offset 0, the middle of the column's content is 350 units below the middle of the view.
    // This puts the row under the finger at 0, 0.
    row.node.y = 350;
    drag([way]);
    expect([row.offset.x, column.offset.y]).toEqual(offsets);
  },
);

test('dragging a slider doesn’t scroll the list around it', () => {
  const scroll = view();
  const slider = addBox('slider', scroll.content!, [200, 1000]).addComponent(Slider);
  drag([[50, 80]]);
  // The slider reaches from -100 to 100, so a finger at 50 is at 150 / 200 = 0.75.
  expect([scroll.offset.y, slider.progress]).toEqual([0, 0.75]);
});

// The fourth column is the offset before the finger is lifted. For the pull beyond the beginning,
// the first step counts in full and the other eight by 0.4: -20 - 8 × 8 = -84.
test.each<[string, Partial<ScrollView>, readonly (readonly [number, number])[], number, (y: number) => boolean]>([
  ['a list keeps gliding after a quick swipe', {}, Array(6).fill([0, 15]), 90, (y) => y > 150 && y < 700],
  ['a list doesn’t glide without `inertia`', { inertia: false }, Array(6).fill([0, 15]), 90, (y) => y === 90],
  [
    'a list doesn’t glide if the finger rests before it is lifted',
    {},
    [...Array(6).fill([0, 15]), ...Array(20).fill([0, 0])],
    90,
    (y) => y === 90,
  ],
  ['a list pulled beyond its beginning springs back', {}, Array(9).fill([0, -20]), -84, (y) => y === 0],
  ['a list stops at its end after a very quick swipe', {}, Array(9).fill([0, 70]), 630, (y) => y === 700],
])('%s', (_, fields, distances, dragged, ends) => {
  const scroll = view(fields);
  const at = drag(distances);
  expect(scroll.offset.y).toBe(dragged);
  up(...at);
  runFrames(240);
  // The offset is compared with itself only so that a failure shows its value.
  expect([scroll.isScrolling, ends(scroll.offset.y), scroll.offset.y]).toEqual([false, true, scroll.offset.y]);
});

test('on a slow device, a list glides no further beyond its end than on a fast one', () => {
  const farthest = [60, 2].map((rate) => {
    resetScreen();

    const scroll = view();
    let most = 0;

    scroll.scrolled.on(() => (most = Math.max(most, scroll.offset.y)));
    up(...drag(Array(9).fill([0, 70])));
    // Set after the swipe, so that both drags are the same and only the gliding differs. A frame
    // now takes up to half a second, which `glide` has to divide into 30 steps.
    time.frameRate = rate;
    time.advance(3000);

    return most;
  });
  expect(farthest[1]).toBeLessThanOrEqual(farthest[0]! + 1);
});

test('on a slow device, a list glides as far after a quick swipe as on a fast one', () => {
  const distances = [60, 20, 8].map((rate) => {
    resetScreen();
    time.frameRate = rate;
    time.advance(1000);

    const scroll = view({}, 9000);
    down(0, 0);
    for (let y = 12; y <= 120; y += 12) {
      // At 8 frames per second, a frame lasts 125 ms, longer than the whole swipe of 80 ms. The
      // speed therefore has to come from the times of the touches.
      time.advance(8);
      move(0, y);
    }
    up(0, 120);
    time.advance(3000);

    return scroll.offset.y;
  });
  expect(distances[0]).toBeGreaterThan(500);
  // A precision of -2 allows a difference of less than 50 units.
  for (const distance of distances) expect(distance).toBeCloseTo(distances[0]!, -2);
});

// The third column is the offset after half a second. `cubicOut` has covered 1 - 0.5³ = 0.875 of
// the way by then: 175 of 200, or 612.5 of 700.
test.each<[string, (scroll: ScrollView) => void, number, number]>([
  ['code can scroll a list immediately', (scroll) => scroll.scrollTo({ x: 0, y: 200 }), 200, 200],
  ['code can scroll a list over one second', (scroll) => scroll.scrollTo({ y: 200 }, 1), 175, 200],
  ['code can’t scroll a list beyond its end', (scroll) => scroll.scrollTo({ y: 9999 }, 1), 612.5, 700],
  ['code can’t scroll a list beyond its beginning', (scroll) => scroll.scrollTo({ y: -50 }), 0, 0],
  ['a list that scrolls to its end stops earlier if its content gets shorter on the way', toNearerEnd, 612.5, 200],
])('%s', (_, scrollTo, halfway, end) => {
  const scroll = view();
  scrollTo(scroll);
  runFrames(30);
  expect(scroll.offset.y).toBeCloseTo(halfway, 0);
  runFrames(40);
  expect([scroll.offset.y, scroll.isScrolling, contentPosition(scroll)]).toEqual([end, false, [0, end]]);
});

function halve(scroll: ScrollView): void {
  transformOf(scroll.content!).height /= 2;
}

function toNearerEnd(scroll: ScrollView): void {
  // The goal of 700 is set before the content is halved. The animation keeps it, and the first
  // frame in which the view is still again limits the offset to the new end at 200.
  scroll.scrollToBottom(1);
  halve(scroll);
}

test.each<[string, number, (scroll: ScrollView) => void, number]>([
  ['content that gets shorter moves back into view', 700, halve, 200],
  [
    'content that gets short enough to fit is shown from its beginning',
    700,
    (scroll) => (transformOf(scroll.content!).height = 100),
    0,
  ],
  ['content that gets longer keeps its position', 300, (scroll) => (transformOf(scroll.content!).height = 3000), 300],
  ['content keeps its position if the view gets taller', 300, (scroll) => (transformOf(scroll.node).height = 400), 300],
  [
    'the scroll offset follows when other code moves the content directly',
    300,
    (scroll) => (scroll.content!.y += 50),
    350,
  ],
  ['content that other code moves beyond its end returns to its end', 300, (scroll) => (scroll.content!.y += 999), 700],
])('%s', (_, before, change, after) => {
  const scroll = view();
  scroll.scrollTo({ y: before });
  change(scroll);
  // `lateUpdate` first takes over a position set by other code and then limits the offset to the
  // end: 300 + 999 becomes 1299, then 700.
  runFrames();
  expect(scroll.offset.y).toBe(after);
});

test('a tap on a cell can scroll the list', () => {
  const scroll = view();
  listenTouch(addBox('cell', scroll.content!, [300, 1000]), { end: () => scroll.scrollTo({ y: 400 }, 0.2) });
  tap(0, 0);
  // The cell's action has started the animation during the same tap, and `release` must not stop
  // it.
  expect(scroll.isScrolling).toBe(true);
  runFrames(20);
  expect(scroll.offset.y).toBe(400);
});

test('the scroll view doesn’t interfere while a tween slides its content in, and the content can be scrolled afterwards', () => {
  const scroll = view({ horizontal: true });
  const { content } = scroll;
  const { x } = content!;

  // This makes the offset -300. A view that is still only limits offsets above the end, so it
  // leaves the content to the tween.
  content!.x = x + 300;
  tween(content!).to(0.5, { x }).start();
  runFrames(15);
  expect(content!.x).toBeCloseTo(x + 150, 0);
  runFrames(30);
  drag([[-40, 0]]);
  expect([content!.x, scroll.offset.x]).toEqual([x - 40, 40]);
});

test('short content that was placed in the middle springs back to the middle', () => {
  const scroll = view({ horizontal: true }, 200);
  // Moves the content from -50, its place at offset 0, to the middle. The next frame adopts the
  // offset of -50 as the one to spring back to.
  scroll.content!.x = 0;
  runFrames();

  const at = drag([[-60, 0]]);
  expect(scroll.content!.x).toBe(-60);
  up(...at);
  runFrames(240);
  expect(scroll.content!.x).toBe(0);
});

test('a list that is hidden while it is being pulled works normally when it is shown again', () => {
  const scroll = view();
  drag([[0, -80]]);
  scroll.node.active = false;
  scroll.node.active = true;
  runFrames();
  expect([scroll.offset.y, scroll.isScrolling]).toEqual([0, false]);
  // Hiding the view made it forget this finger, so lifting it changes nothing and a new finger can
  // scroll.
  up(0, -80);
  drag([[0, 30]], 2);
  expect(scroll.offset.y).toBe(30);
});
