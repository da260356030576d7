import { afterEach, beforeEach, expect, test } from 'vitest';
import { app } from '../app.ts';
import { Node } from '../Node.ts';
import { scheduler } from '../scheduler.ts';
import { BlockInput } from '../widgets/BlockInput.ts';
import { Button } from '../widgets/Button.ts';
import { Mask } from '../widgets/Mask.ts';
import { ScrollView } from '../widgets/ScrollView.ts';
import { sizeOf } from '../widgets/UITransform.ts';
import { listenTouch, type TouchListener } from './listenTouch.ts';
import { touches } from './touches.ts';

let seen: string[] = [];
beforeEach(() => {
  seen = [];
  app.resize(1280, 720);
});
afterEach(() => {
  for (const id of [1, 2]) touches.cancel(id);
  app.scene.canvas.removeChildren();
});

function box(
  name: string,
  parent = app.scene.canvas,
  size: [number, number] = [200, 100],
  at: [number, number] = [0, 0],
): Node {
  const node = parent.add(new Node(name).setPosition(...at));
  sizeOf(node).setSize(...size);
  return node;
}

function watch(node: Node, listener: TouchListener = {}): Node {
  const note = (event: string) => () => void seen.push(`${node.name} ${event}`);
  listenTouch(node, {
    start: note('start'),
    move: note('move'),
    end: note('end'),
    cancel: note('cancel'),
    ...listener,
  });
  return node;
}

/** Points are in design units about the middle. */
const down = (x: number, y: number, id = 1) => touches.start(id, 640 + x, 360 - y);
const move = (x: number, y: number, id = 1) => touches.move(id, 640 + x, 360 - y);
const up = (x: number, y: number, id = 1) => touches.end(id, 640 + x, 360 - y);

test('the topmost listener has a touch to its end, wherever it goes meanwhile', () => {
  watch(box('below'));
  const top = watch(box('top'));
  box('deaf');
  top.opacity = 0;
  down(10, 10);
  top.setParent(box('elsewhere'), true);
  up(20, 10);
  expect(seen).toEqual(['top start', 'top move', 'top end']);
});

test.each([
  ['lifted over the node', [20, 20], ['a start', 'a move', 'a end']],
  ['lifted elsewhere', [400, 20], ['a start', 'a move', 'a cancel']],
])('%s', (_name, [x, y], events) => {
  watch(box('a'));
  down(0, 0);
  up(x!, y!);
  expect(seen).toEqual(events);
});

test('a node that passes a touch on shares it', () => {
  watch(box('below'));
  watch(box('layer'), { start: (touch) => touch.passOn() });
  down(0, 0);
  up(0, 0);
  expect(seen).toEqual(['below start', 'layer move', 'below move', 'layer end', 'below end']);
});

test('a blocker keeps touches from all below, except through its hole', () => {
  watch(box('below', undefined, [600, 600]));
  const hole = box('hole', undefined, [50, 50], [100, 0]);
  box('blind', undefined, [600, 600]).addComponent(BlockInput, { hole });
  const free: string[] = [];
  const stop = touches.free.on((event) => free.push(event));
  down(0, 0);
  up(0, 0);
  down(100, 0);
  up(100, 0);
  stop();
  expect(seen).toEqual(['below start', 'below move', 'below end']);
  expect(free).toEqual([]);
});

test('what a mask hides is not hit; what no node takes is free', () => {
  const window = box('window', undefined, [100, 100]);
  window.addComponent(Mask);
  watch(box('wide', window, [400, 100]));
  const free: string[] = [];
  const stop = touches.free.on((event, touch) => free.push(`${event} ${touch.point.x} ${touch.onScreen.x}`));
  down(100, 0);
  up(100, 0);
  stop();
  expect(seen).toEqual([]);
  expect(free).toEqual(['start 100 740', 'move 100 740', 'end 100 740']);
});

test('a tap clicks a button once, a second finger on it does nothing', () => {
  const button = box('button').addComponent(Button);
  let clicks = 0;
  button.clicked.on(() => clicks++);
  down(0, 0);
  down(10, 0, 2);
  up(10, 0, 2);
  up(0, 0);
  expect(clicks).toBe(1);
  button.interactable = false;
  down(0, 0);
  up(0, 0);
  expect(clicks).toBe(1);
});

function list(parent = app.scene.canvas, horizontal = false): ScrollView {
  const view = box(horizontal ? 'row' : 'list', parent, [300, 300]);
  const content = box('content', view, horizontal ? [1000, 300] : [300, 1000]);
  return view.addComponent(ScrollView, { content, horizontal, vertical: !horizontal });
}

test('scrolling takes the press from the cell under the finger', () => {
  const scroll = list();
  watch(box('cell', scroll.content!, [300, 1000]));
  down(0, 0);
  move(0, 5);
  expect(scroll.offset.y).toBe(0);
  move(0, 60);
  up(0, 60);
  expect(seen).toEqual(['cell start', 'cell move', 'cell move', 'cell cancel']);
  expect(scroll.offset.y).toBe(55);
  expect(scroll.content!.worldPosition.y).toBe(150 - 500 + 55);
});

test('of two nested views the one whose way it is scrolls', () => {
  const outer = list();
  const inner = list(outer.content!, true);
  inner.node.setPosition(0, 350);
  down(0, 0);
  move(-50, 4);
  up(-50, 4);
  expect([inner.offset.x, outer.offset.y]).toEqual([50, 0]);
  scheduler.frame(0);
  down(0, 0);
  move(4, 50);
  up(4, 50);
  expect(outer.offset.y).toBe(50);
});

test('a scroll view glides on, springs back from beyond its ends and follows shorter content', () => {
  const scroll = list();
  const frames = (count: number) => {
    for (let i = 0; i < count; i++) scheduler.frame(1 / 60);
  };
  down(0, 0);
  for (let y = 10; y <= 100; y += 10) {
    move(0, y);
    frames(1);
  }
  up(0, 100);
  expect(scroll.isScrolling).toBe(true);
  frames(200);
  expect(scroll.isScrolling).toBe(false);
  expect(scroll.offset.y).toBeGreaterThan(200);
  scroll.scrollTo({ x: 0, y: 9999 }, 0.5);
  frames(40);
  expect(scroll.offset.y).toBe(700);
  sizeOf(scroll.content!).height = 400;
  frames(1);
  expect(scroll.offset.y).toBe(100);
  down(0, 0);
  move(0, -140);
  expect(scroll.offset.y).toBeLessThan(0);
  frames(3);
  up(0, -140);
  frames(200);
  expect(scroll.offset.y).toBe(0);
});
