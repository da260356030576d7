import { beforeEach, expect, test } from 'vitest';
import { box, cleanScreen, down, move, tap, up } from '../../../testing/fakeFinger.ts';
import { app } from '../app.ts';
import { useClock, VirtualClock } from '../clock.ts';
import type { Node } from '../Node.ts';
import { tween } from '../tween.ts';
import { Button } from './Button.ts';
import { EditBox } from './EditBox.ts';
import { Label } from './Label.ts';
import { Layout } from './Layout.ts';
import { ProgressBar } from './ProgressBar.ts';
import { Slider } from './Slider.ts';
import { Toggle } from './Toggle.ts';
import { ToggleContainer } from './ToggleContainer.ts';
import { sizeOf } from './UITransform.ts';
import { Widget } from './Widget.ts';

let time: VirtualClock;
beforeEach(() => {
  cleanScreen();
  time = useClock(new VirtualClock());
  return app.run();
});

test('a button gives way, darkens and springs back as it was, whatever else moves it', () => {
  const node = box('button').setScale(-2, 1);
  node.tint = '#808080';
  const button = node.addComponent(Button);
  let arrived = 0;
  tween(node)
    .to(0.3, { x: 30 })
    .call(() => arrived++)
    .start();
  down(0, 0);
  time.advance(100);
  expect([node.scaleX, node.scaleY, node.tint]).toEqual([-1.9, 0.95, '#606060']);
  up(0, 0);
  down(0, 0);
  up(0, 0);
  time.advance(400);
  expect([node.scaleX, node.scaleY, node.tint, arrived]).toEqual([-2, 1, '#808080', 1]);
  button.interactable = false;
  down(30, 0);
  time.advance(100);
  expect([node.scaleX, node.tint]).toEqual([-2, '#808080']);
  up(30, 0);
});

test.each<[string, Partial<ToggleContainer>, string, string[]]>([
  ['one is always on', {}, '010', ['1 on', '0 off']],
  ['none may be on', { allowNone: true }, '000', ['1 on', '0 off', '1 off']],
  ['several may be on', { several: true }, '100', ['1 on', '1 off']],
])('toggles in a group: %s', (_, fields, marks, told) => {
  const group = box('group', undefined, [600, 100]);
  const toggles = [0, 1, 2].map((i) => box(`${i}`, group, [100, 100], [i * 200, 0]).addComponent(Toggle));
  toggles[0]!.isChecked = true;
  group.addComponent(ToggleContainer, fields);
  const events: string[] = [];
  for (const toggle of toggles) toggle.changed.on((on) => events.push(`${toggle.node.name} ${on ? 'on' : 'off'}`));
  tap(200, 0);
  tap(200, 0);
  expect(toggles.map((toggle) => +toggle.isChecked).join('')).toBe(marks);
  expect(events.sort()).toEqual(told.sort());
});

test('a toggle tells of changes by code, unless that asks for silence', () => {
  const mark = box('mark');
  const toggle = box('toggle').addComponent(Toggle, { mark });
  const events: boolean[] = [];
  toggle.changed.on((on) => events.push(on));
  toggle.isChecked = true;
  toggle.isChecked = false;
  toggle.setSilently(true);
  expect([events, toggle.isChecked, mark.active]).toEqual([[true, false], true, true]);
});

test('a slider follows the finger, also beyond its ends, and tells only the player\u2019s changes', () => {
  const node = box('slider', undefined, [200, 40]);
  const handle = box('handle', node, [20, 20]);
  const bar = box('bar', node, [200, 10]);
  node.addComponent(ProgressBar, { bar });
  const slider = node.addComponent(Slider, { handle, progress: 0.5 });
  const told: number[] = [];
  slider.slid.on((progress) => told.push(progress));
  down(-50, 0);
  move(50, 80);
  expect([handle.x, sizeOf(bar).width]).toEqual([50, 150]);
  up(500, 80);
  slider.progress = 0.1;
  expect(told).toEqual([0.25, 0.75, 1]);
});

test.each<[string, (layout: Layout, kids: readonly Node[]) => void, number[]]>([
  ['its own gap', (layout) => Object.assign(layout, { spacingX: 20 }), [-60, 60]],
  ['the size of a kid', (_layout, kids) => sizeOf(kids[0]!).setSize(50, 100), [-50, 25]],
  ['the scale of a kid', (_layout, kids) => kids[0]!.setScale(2), [-50, 100]],
  ['the order', (_layout, kids) => Object.assign(kids[0]!, { index: 1 }), [50, -50]],
])('a row that stood still for long follows a change of %s', (_name, change, places) => {
  const row = box('row');
  const kids = ['a', 'b'].map((name) => box(name, row, [100, 100]));
  const layout = row.addComponent(Layout);
  time.advance(200);
  change(layout, kids);
  time.advance(20);
  expect(kids.map(({ x }) => x)).toEqual(places);
});

test.each<[string, Partial<Layout>, [number, number][], [number, number]]>([
  [
    'row',
    { kind: 'row', spacingX: 10 },
    [
      [-60, 0],
      [0, 0],
      [60, 0],
    ],
    [170, 100],
  ],
  [
    'row from the left',
    { kind: 'row', fit: false, align: 'start', padding: [5, 0, 0, 0] },
    [
      [-70, 0],
      [-20, 0],
      [30, 0],
    ],
    [200, 100],
  ],
  [
    'column',
    { kind: 'column', spacingY: 10 },
    [
      [0, 60],
      [0, 0],
      [0, -60],
    ],
    [200, 170],
  ],
  [
    'grid',
    { kind: 'grid', spacingX: 60, spacingY: 10 },
    [
      [-75, 30],
      [35, 30],
      [-75, -30],
    ],
    [200, 110],
  ],
  [
    'grid that reaches to its end',
    { kind: 'grid', spacingX: 60, spacingY: 10, align: 'end' },
    [
      [-35, 30],
      [75, 30],
      [75, -30],
    ],
    [200, 110],
  ],
])('a %s keeps its children in order; hidden ones take no room', (_, fields, places, size) => {
  const node = box('layout');
  const kids = [0, 1, 2, 3].map((i) => box(`${i}`, node, [50, 50]));
  kids[1]!.active = false;
  const layout = node.addComponent(Layout, fields);
  time.advance(20);
  const shown = kids.filter((kid) => kid.active);
  expect(shown.map(({ x, y }) => [x, y])).toEqual(places);
  expect([sizeOf(node).width, sizeOf(node).height]).toEqual(size);
  layout.enabled = false;
  kids[0]!.x = 7;
  time.advance(20);
  expect(kids[0]!.x).toBe(7);
});

test('a row that needs more than its room is drawn smaller, until it fits again', () => {
  const row = box('row');
  for (const name of ['a', 'b', 'c', 'd']) box(name, row, [100, 100]);
  row.addComponent(Layout, { room: 200 });
  const scales = [4, 3, 1, 0].map((count) => {
    row.children.forEach((kid, at) => {
      kid.active = at < count;
    });
    time.advance(20);
    return row.scaleX;
  });
  expect(scales).toEqual([1 / 2, 2 / 3, 1, 1]);
});

test.each<[Partial<Widget>, [number, number, number, number]]>([
  [{ left: 10 }, [-580, 0, 100, 50]],
  [{ right: 10, top: 20 }, [580, 315, 100, 50]],
  [{ left: 10, right: 30, bottom: 0 }, [-10, -335, 1240, 50]],
])('distances to the edges %j hold when the screen changes', (edges, place) => {
  const node = box('node', undefined, [100, 50]);
  node.addComponent(Widget, edges);
  const now = () => [node.x, node.y, sizeOf(node).width, sizeOf(node).height];
  expect(now()).toEqual(place);
  app.resize(1600, 720);
  expect(now()).not.toEqual(place);
  app.resize(1280, 720);
  expect(now()).toEqual(place);
});

test.each<[string, Partial<Widget>, number, number]>([
  ['moves a button there', { left: 20 }, 60, 0],
  ['at the right, too', { right: 20 }, 0, -60],
  ['moves no ground', { left: 0, right: 0 }, 0, 0],
  ['and nothing that waits outside', { right: -120 }, 0, 0],
])('a notch at an end of the screen: %s', (_, edges, byLeft, byRight) => {
  const bar = box('bar', undefined, [1280, 100]);
  bar.addComponent(Widget, { left: 0, right: 0 });
  const node = box('node', bar);
  node.addComponent(Widget, edges);
  const inside = box('inside', box('panel', bar));
  inside.addComponent(Widget, { left: 0 });
  const before = [node.x, sizeOf(node).width, inside.x];
  const moved = () => [node.x, sizeOf(node).width, inside.x].map((now, at) => now - before[at]!);
  // Turned the other way round, the screen is as large as before.
  app.resize(640, 360, { left: 30, right: 0 });
  expect(moved()).toEqual([byLeft, 0, 0]);
  app.resize(640, 360, { left: 0, right: 30 });
  expect(moved()).toEqual([byRight, 0, 0]);
});

test.each<[Partial<EditBox>, string, string, string]>([
  [{ maxLength: 3 }, '发发发财', '发发发', '发发发'],
  [{ kind: 'number', maxLength: 11 }, '138 0013-8000', '13800138000', '13800138000'],
  [{ kind: 'password' }, 'abc', 'abc', '•••'],
  [{ placeholder: '请输入' }, '', '', '请输入'],
])('an edit box with %j', (fields, written, text, shown) => {
  const node = box('edit');
  const label = box('text', node).addComponent(Label);
  const edit = node.addComponent(EditBox, { label, ...fields });
  const told: string[] = [];
  edit.changed.on((now) => told.push(now));
  edit.ended.on((now) => told.push(`ended ${now}`));
  tap(0, 0);
  expect(edit.isFocused).toBe(true);
  edit.write(written);
  node.active = false;
  expect([edit.text, label.text, told]).toEqual([text, shown, [...(text ? [text] : []), `ended ${text}`]]);
});
