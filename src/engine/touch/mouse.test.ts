import { beforeEach, expect, test } from 'vitest';
import { box, cleanScreen } from '../../../testing/fakeFinger.ts';
import { app } from '../app.ts';
import { useClock, VirtualClock } from '../clock.ts';
import { Node } from '../Node.ts';
import { BlockInput } from '../widgets/BlockInput.ts';
import { ScrollView } from '../widgets/ScrollView.ts';
import { sizeOf } from '../widgets/UITransform.ts';
import { listenTouch } from './listenTouch.ts';
import { mouse } from './mouse.ts';

let time: VirtualClock;
beforeEach(() => {
  cleanScreen();
  time = useClock(new VirtualClock());
  return app.run();
});

const MIDDLE = { x: 0, y: 0 };

/** A list of that height in a view of 200 × 100. */
function listOf(height: number, parent?: Node, fields: Partial<ScrollView> = {}): ScrollView {
  const view = box('list', parent);
  const content = view.add(new Node('content'));
  sizeOf(content).setSize(200, height);
  return view.addComponent(ScrollView, { content, ...fields });
}

function turn(y: number): void {
  mouse.turn(MIDDLE, { x: 0, y });
  time.advance(200);
}

test('the wheel scrolls the list under the pointer to its ends, then the one around it', () => {
  const outer = listOf(400);
  const inner = listOf(130, outer.content!);
  inner.node.setPosition(0, 150);
  turn(50);
  expect([inner.offset.y, outer.offset.y]).toEqual([30, 0]);
  turn(50);
  expect([inner.offset.y, outer.offset.y]).toEqual([30, 50]);
});

test('turns that come quickly add up', () => {
  const list = listOf(1000);
  for (let i = 0; i < 3; i++) mouse.turn(MIDDLE, { x: 0, y: 100 });
  time.advance(200);
  expect(list.offset.y).toBe(300);
});

test('a list that lies across takes the plain wheel; a window above keeps it from what is below', () => {
  const list = listOf(100, undefined, { horizontal: true, vertical: false });
  sizeOf(list.content!).width = 500;
  turn(40);
  expect(list.offset.x).toBe(40);
  box('window').addComponent(BlockInput);
  turn(40);
  expect(list.offset.x).toBe(40);
});

test.each<[string, () => unknown, boolean]>([
  ['what can be tapped', () => listenTouch(box('button'), { end: () => {} }), true],
  ['what only watches', () => listenTouch(box('list'), { end: () => {}, watch: true }), false],
  ['ground that listens', () => listenTouch(box('ground', undefined, [1280, 720]), { end: () => {} }), false],
  [
    'a button that a window covers',
    () => {
      listenTouch(box('button'), { end: () => {} });
      box('window').addComponent(BlockInput);
    },
    false,
  ],
])('the pointer over %s', (_, build, isHand) => {
  build();
  expect(mouse.isOverButton(MIDDLE)).toBe(isHand);
});
