/*
 * Builds boxes and scroll views around the middle of the screen, turns the wheel or asks about the
 * pointer there, and checks the scroll offsets or the answer. Each test begins with a reset screen
 * and a fresh virtual clock. The local `turnWheel` advances that clock, so the offsets are read
 * after the list has had time to move.
 */
import { beforeEach, expect, test } from 'vitest';
import { addBox, resetScreen } from '../../../testing/fakeFinger.ts';
import { app } from '../app.ts';
import { setClock, VirtualClock } from '../clock.ts';
import { Node } from '../Node.ts';
import { BlockInput } from '../widgets/BlockInput.ts';
import { ScrollView } from '../widgets/ScrollView.ts';
import { transformOf } from '../widgets/UITransform.ts';
import { listenTouch } from './listenTouch.ts';
import { mouse } from './mouse.ts';

let time: VirtualClock;
beforeEach(() => {
  resetScreen();
  time = setClock(new VirtualClock());
  return app.run();
});

const MIDDLE = { x: 0, y: 0 };

/** Creates a list of the given height in a scroll view of 200 × 100 units. */
function listOf(height: number, parent?: Node, fields: Partial<ScrollView> = {}): ScrollView {
  const view = addBox('list', parent);
  const content = view.add(new Node('content'));
  transformOf(content).setSize(200, height);
  return view.addComponent(ScrollView, { content, ...fields });
}

function turnWheel(y: number): void {
  mouse.turnWheel(MIDDLE, { x: 0, y });
  time.advance(200);
}

test('the mouse wheel scrolls the list under the pointer to its end, then the list around it', () => {
  const outer = listOf(400);
  const inner = listOf(130, outer.content!);

  // With the tops lined up, the middle of the content is 150 below the middle of the view (200 -
  // 50), so this puts the inner list under the pointer.
  inner.node.setPosition(0, 150);
  turnWheel(50);
  // The inner list can move only 130 - 100 = 30. The other 20 are dropped, because
  // `mouse.turnWheel` returns at the first list that moves.
  expect([inner.offset.y, outer.offset.y]).toEqual([30, 0]);
  turnWheel(50);
  expect([inner.offset.y, outer.offset.y]).toEqual([30, 50]);
});

test('the list scrolls by the full distance if the mouse wheel is turned several times quickly', () => {
  const list = listOf(1000);
  for (let i = 0; i < 3; i++) mouse.turnWheel(MIDDLE, { x: 0, y: 100 });
  time.advance(200);
  expect(list.offset.y).toBe(300);
});

test('the mouse wheel scrolls a horizontal list, unless a window covers it', () => {
  const list = listOf(100, undefined, { horizontal: true, vertical: false });
  transformOf(list.content!).width = 500;
  turnWheel(40);
  expect(list.offset.x).toBe(40);
  // The window is added last, so it lies on top and ends the search before the list is reached.
  // Otherwise, the offset would grow to 80.
  addBox('window').addComponent(BlockInput);
  turnWheel(40);
  expect(list.offset.x).toBe(40);
});

test.each<[string, () => unknown, boolean]>([
  [
    'a node that can be tapped counts as a button under the pointer',
    () => listenTouch(addBox('button'), { end: () => {} }),
    true,
  ],
  [
    'a node that only watches touches doesn’t count as a button under the pointer',
    () => listenTouch(addBox('list'), { end: () => {}, watch: true }),
    false,
  ],
  [
    'a background that reacts to taps doesn’t count as a button under the pointer',
    () => listenTouch(addBox('ground', undefined, [1280, 720]), { end: () => {} }),
    false,
  ],
  [
    'a button covered by a window doesn’t count as a button under the pointer',
    () => {
      listenTouch(addBox('button'), { end: () => {} });
      addBox('window').addComponent(BlockInput);
    },
    false,
  ],
])('%s', (_, build, isHand) => {
  build();
  expect(mouse.isOverButton(MIDDLE)).toBe(isHand);
});
