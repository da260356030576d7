/*
 * Exercises the widgets as a player meets them: a test builds a small node tree, sends fake
 * touches or resizes the screen, then compares positions, sizes, states and emitted events. Before
 * each test the screen is reset, a fresh virtual clock is set and the app is started. Press
 * effects and layouts are compared after a test has moved that clock forward, whereas toggles,
 * sliders and edge distances are compared right away. The boxes are centered on their positions,
 * so expected coordinates count from the middle of the parent, with y growing upward.
 */
import { beforeEach, expect, test } from 'vitest';
import { addBox, down, move, resetScreen, tap, up } from '../../../testing/fakeFinger.ts';
import { app } from '../app.ts';
import { setClock, VirtualClock } from '../clock.ts';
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
import { transformOf } from './UITransform.ts';
import { Widget } from './Widget.ts';

let time: VirtualClock;
beforeEach(() => {
  resetScreen();
  time = setClock(new VirtualClock());
  return app.run();
});

// A press multiplies the scale by 0.95 and each tint channel by 0.75: -2 becomes -1.9, and hex 80
// becomes 60. The negative scale checks that a mirrored button stays mirrored.
test('a pressed button shrinks and darkens, then returns to its previous look without stopping other tweens', () => {
  const node = addBox('button').setScale(-2, 1);
  node.tint = '#808080';

  const button = node.addComponent(Button);
  let finishedTweens = 0;

  tween(node)
    .to(0.3, { x: 30 })
    .call(() => finishedTweens++)
    .start();

  down(0, 0);
  time.advance(100);
  expect([node.scaleX, node.scaleY, node.tint]).toEqual([-1.9, 0.95, '#606060']);
  up(0, 0);
  // No time passes since the release, so this press begins while the node is still small and dark.
  // If the button took that look as its normal one, it would not get back to -2 and #808080.
  down(0, 0);
  up(0, 0);
  time.advance(400);
  expect([node.scaleX, node.scaleY, node.tint, finishedTweens]).toEqual([-2, 1, '#808080', 1]);
  button.interactable = false;
  // The tween has moved the node to x = 30, so the touch has to follow it there; otherwise the
  // unchanged look would prove nothing about `interactable`.
  down(30, 0);
  time.advance(100);
  expect([node.scaleX, node.tint]).toEqual([-2, '#808080']);
  up(30, 0);
});

// Toggle 0 starts on and toggle 1 is tapped twice. By default the second tap is refused, because
// no other toggle is on. With `allowsNone` it switches toggle 1 off and leaves none on; with
// `allowsMultiple` toggle 0 was never switched off, which gives 100.
test.each<[string, Partial<ToggleContainer>, string, string[]]>([
  ['one toggle of a group is always on', {}, '010', ['1 on', '0 off']],
  ['all toggles of a group may be off with `allowsNone`', { allowsNone: true }, '000', ['1 on', '0 off', '1 off']],
  ['several toggles of a group may be on with `allowsMultiple`', { allowsMultiple: true }, '100', ['1 on', '1 off']],
])('%s', (_, fields, marks, emitted) => {
  const group = addBox('group', undefined, [600, 100]);
  const toggles = [0, 1, 2].map((i) => addBox(`${i}`, group, [100, 100], [i * 200, 0]).addComponent(Toggle));

  // Switched on before the listeners below exist, so this change is missing from the recorded
  // events.
  toggles[0]!.isChecked = true;
  group.addComponent(ToggleContainer, fields);

  const events: string[] = [];
  for (const toggle of toggles) toggle.changed.on((on) => events.push(`${toggle.node.name} ${on ? 'on' : 'off'}`));
  tap(200, 0);
  tap(200, 0);
  expect(toggles.map((toggle) => +toggle.isChecked).join('')).toBe(marks);
  // The group switches toggle 0 off from inside a `changed` listener of toggle 1, so the order of
  // the two events depends on the order of the listeners. Sorting both lists keeps that out of the
  // test.
  expect(events.sort()).toEqual(emitted.sort());
});

test('a toggle emits `changed` when code sets `isChecked`, but not when code calls `setSilently`', () => {
  const mark = addBox('mark');
  const toggle = addBox('toggle').addComponent(Toggle, { mark });
  const events: boolean[] = [];

  toggle.changed.on((on) => events.push(on));
  toggle.isChecked = true;
  toggle.isChecked = false;
  toggle.setSilently(true);
  expect([events, toggle.isChecked, mark.active]).toEqual([[true, false], true, true]);
});

// The slider spans -100 to 100, so a touch at -50 gives 50 / 200 = 0.25 and one at 50 gives 0.75,
// although y = 80 is far above its height of 40. The release at 500 would give 3 and is limited to
// 1. Setting `progress` in code adds nothing to the list.
test('a slider keeps following a finger that has moved off it, and emits only the player’s changes', () => {
  const node = addBox('slider', undefined, [200, 40]);
  const handle = addBox('handle', node, [20, 20]);
  const bar = addBox('bar', node, [200, 10]);
  node.addComponent(ProgressBar, { bar });

  const slider = node.addComponent(Slider, { handle, progress: 0.5 });
  const emitted: number[] = [];

  slider.slid.on((progress) => emitted.push(progress));
  down(-50, 0);
  move(50, 80);
  expect([handle.x, transformOf(bar).width]).toEqual([50, 150]);
  up(500, 80);
  slider.progress = 0.1;
  expect(emitted).toEqual([0.25, 0.75, 1]);
});

// The row stays centered on 0 whatever its total width. With a spacing of 20 it is 220 wide and
// starts at -110, so the centers are -60 and 60. A first child of width 50 makes it 150 wide, with
// centers at -50 and 25; one scaled to 2 counts as 200 wide, which gives -50 and 100.
test.each<[string, (layout: Layout, kids: readonly Node[]) => void, number[]]>([
  ['a row adjusts when its spacing changes', (layout) => Object.assign(layout, { spacingX: 20 }), [-60, 60]],
  [
    'a row adjusts when the size of a child changes',
    (_layout, kids) => transformOf(kids[0]!).setSize(50, 100),
    [-50, 25],
  ],
  ['a row adjusts when the scale of a child changes', (_layout, kids) => kids[0]!.setScale(2), [-50, 100]],
  [
    'a row adjusts when the order of its children changes',
    (_layout, kids) => Object.assign(kids[0]!, { index: 1 }),
    [50, -50],
  ],
])('%s', (_name, change, positions) => {
  const row = addBox('row');
  const kids = ['a', 'b'].map((name) => addBox(name, row, [100, 100]));
  const layout = row.addComponent(Layout);

  // Lets the first layout finish, so that the new positions can come only from the change that
  // follows.
  time.advance(200);
  change(layout, kids);
  time.advance(20);
  expect(kids.map(({ x }) => x)).toEqual(positions);
});

// If the pressed scale of 0.95 counted as width, the row would be 195 wide and the right box would
// move from 50 to 47.5. A scale set by code after the release does count: 200 + 100 puts the right
// box at 100.
test('the neighbors of a pressed button stay in their places', () => {
  const row = addBox('row');
  const [left, right] = ['a', 'b'].map((name) => addBox(name, row, [100, 100]));
  row.addComponent(Layout);
  left!.addComponent(Button);
  time.advance(20);

  down(-50, 0);
  time.advance(100);
  expect([left!.scaleX, right!.x]).toEqual([0.95, 50]);
  up(-50, 0);
  time.advance(200);
  left!.setScale(2);
  time.advance(20);
  expect(right!.x).toBe(100);
});

// The inner row has to take its new width of 300 before the outer row reads it. The outer row is
// then 400 wide, from -200, and the neighbor's center is at 150. In the opposite order the
// neighbor would still be at 50 after this frame.
test('a row adjusts in the same frame as the row inside it', () => {
  const row = addBox('row');
  const innerRow = addBox('inner row', row);
  const neighbor = addBox('neighbor', row, [100, 100]);
  const box = addBox('box', innerRow, [100, 100]);
  row.addComponent(Layout);
  innerRow.addComponent(Layout);
  time.advance(210);

  transformOf(box).width = 300;
  // One frame
  time.advance(17);
  expect(neighbor.x).toBe(150);
});

// Three boxes of 50 are visible. The first row is 3 * 50 + 2 * 10 = 170 wide, so its first center
// is -85 + 25 = -60. In the grid, two boxes and a gap take 160 of the 200, and a third would need
// 270, so it starts a new line; `align: end` moves the full line by the remaining 40.
test.each<[string, Partial<Layout>, [number, number][], [number, number]]>([
  [
    'a row places its visible children next to each other',
    { kind: 'row', spacingX: 10 },
    [
      [-60, 0],
      [0, 0],
      [60, 0],
    ],
    [170, 100],
  ],
  [
    'a row with `align: start` begins at its left edge',
    { kind: 'row', fit: false, align: 'start', padding: [5, 0, 0, 0] },
    [
      [-70, 0],
      [-20, 0],
      [30, 0],
    ],
    [200, 100],
  ],
  [
    'a column places its visible children below each other',
    { kind: 'column', spacingY: 10 },
    [
      [0, 60],
      [0, 0],
      [0, -60],
    ],
    [200, 170],
  ],
  [
    'a grid starts a new line when its width is used up',
    { kind: 'grid', spacingX: 60, spacingY: 10 },
    [
      [-75, 30],
      [35, 30],
      [-75, -30],
    ],
    [200, 110],
  ],
  [
    'a grid with `align: end` moves its lines to the right edge',
    { kind: 'grid', spacingX: 60, spacingY: 10, align: 'end' },
    [
      [-35, 30],
      [75, 30],
      [75, -30],
    ],
    [200, 110],
  ],
])('%s', (_, fields, positions, size) => {
  const node = addBox('layout');
  const kids = [0, 1, 2, 3].map((i) => addBox(`${i}`, node, [50, 50]));
  // A hidden child must take up neither a place nor a spacing.
  kids[1]!.active = false;

  const layout = node.addComponent(Layout, fields);
  time.advance(20);

  const shown = kids.filter((kid) => kid.active);
  expect(shown.map(({ x, y }) => [x, y])).toEqual(positions);
  expect([transformOf(node).width, transformOf(node).height]).toEqual(size);
  // A disabled layout must leave its children alone; an active one would move this child back from
  // 7.
  layout.enabled = false;
  kids[0]!.x = 7;
  time.advance(20);
  expect(kids[0]!.x).toBe(7);
});

// The scale is `room` divided by the width: 200 / 400, then 200 / 300. It never exceeds 1, and an
// empty row also gets 1 rather than a division by zero. The counts go down so that the row has to
// grow back after being scaled down.
test('a row that is wider than its `room` is scaled down, and returns to full size once it fits', () => {
  const row = addBox('row');
  for (const name of ['a', 'b', 'c', 'd']) addBox(name, row, [100, 100]);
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

// The screen is 1280 by 720, so its edges are at ±640 and ±360. A left distance of 10 puts the
// center at -640 + 10 + 50 = -580. Distances of 10 and 30 stretch the node to 1240, centered at
// -10.
test.each<[Partial<Widget>, [number, number, number, number]]>([
  [{ left: 10 }, [-580, 0, 100, 50]],
  [{ right: 10, top: 20 }, [580, 315, 100, 50]],
  [{ left: 10, right: 30, bottom: 0 }, [-10, -335, 1240, 50]],
])('a node keeps its distances %j from the screen edges when the screen size changes', (edges, bounds) => {
  const node = addBox('node', undefined, [100, 50]);
  node.addComponent(Widget, edges);

  const now = () => [node.x, node.y, transformOf(node).width, transformOf(node).height];
  expect(now()).toEqual(bounds);
  app.resize(1600, 720);
  // Proves that the nodes react to the resize at all; without this, the last check would also pass
  // for nodes that never move.
  expect(now()).not.toEqual(bounds);
  app.resize(1280, 720);
  expect(now()).toEqual(bounds);
});

// The last two numbers are the expected shifts in x for a notch on the left and on the right. A
// notch of 30 moves a node by 60, because the 640 by 360 screen is shown at 1280 by 720 design
// units.
test.each<[string, Partial<Widget>, number, number]>([
  ['a notch moves a node at the left end of the screen', { left: 20 }, 60, 0],
  ['a notch moves a node at the right end of the screen', { right: 20 }, 0, -60],
  ['a notch doesn’t move a node that is as wide as the screen', { left: 0, right: 0 }, 0, 0],
  ['a notch doesn’t move a node that extends beyond the screen', { right: -120 }, 0, 0],
])('%s', (_, edges, byLeft, byRight) => {
  const bar = addBox('bar', undefined, [1280, 100]);
  bar.addComponent(Widget, { left: 0, right: 0 });

  const node = addBox('node', bar);
  node.addComponent(Widget, edges);

  // The panel has no `Widget`, so it doesn't count as screen-wide, and a node inside it must
  // ignore the notch even though the bar around the panel is wide.
  const inside = addBox('inside', addBox('panel', bar));
  inside.addComponent(Widget, { left: 0 });

  const before = [node.x, transformOf(node).width, inside.x];
  const moved = () => [node.x, transformOf(node).width, inside.x].map((now, at) => now - before[at]!);

  // Turning the device the other way round moves the notch to the other end, but the screen size stays the same.
  app.resize(640, 360, { left: 30, right: 0 });
  expect(moved()).toEqual([byLeft, 0, 0]);
  app.resize(640, 360, { left: 0, right: 30 });
  expect(moved()).toEqual([byRight, 0, 0]);
});

// In the number case, cutting the digits after the first 11 would keep the leading 86; the
// expected text drops it and turns the full-width digits into ordinary ones. A password is masked
// in the label but stored and emitted as typed.
test.each<[Partial<EditBox>, string, string, string]>([
  [{ maxLength: 3 }, '发发发财', '发发发', '发发发'],
  [{ kind: 'number', maxLength: 11 }, '+86 138 0013-８０００', '13800138000', '13800138000'],
  [{ kind: 'password' }, 'abc', 'abc', '•••'],
  [{ placeholder: '请输入' }, '', '', '请输入'],
])(
  'an edit box with the settings %j applies them to the text that it stores, shows and emits',
  (fields, typed, text, shown) => {
    const node = addBox('edit');
    const label = addBox('text', node).addComponent(Label);
    const edit = node.addComponent(EditBox, { label, ...fields });
    const emitted: string[] = [];

    edit.changed.on((now) => emitted.push(now));
    edit.ended.on((now) => emitted.push(`ended ${now}`));
    tap(0, 0);
    expect(edit.isFocused).toBe(true);
    edit.write(typed);
    // Hiding the node ends the editing, which emits `ended`. That happens for an empty text too,
    // while `changed` is expected only if there is text.
    node.active = false;
    expect([edit.text, label.text, emitted]).toEqual([text, shown, [...(text ? [text] : []), `ended ${text}`]]);
  },
);

// The platform's button starts at 640 - 100 = 540. A window of 1160 ends at 580, so its close
// button moves left by the overlap of 40; one of 900 ends at 450 and needs no room. The window
// isn't screen-wide, so this applies only to nodes with a `Button`.
test.each([
  ['the close button of a wide window makes room for the platform’s own button', 1160, 40],
  ['the close button of a narrow window stays in its corner', 900, 0],
])('%s', (_name, windowWidth, moved) => {
  const window = addBox('window', undefined, [windowWidth, 700]);
  const button = addBox('close', window, [60, 60]);
  button.addComponent(Button);
  button.addComponent(Widget, { top: -10, right: -10 });
  const { x } = button;

  app.resize(1280, 720, undefined, { width: 100, height: 60 });
  expect(x - button.x).toBe(moved);
  app.resize(1280, 720);
});

// These nodes sit directly on the screen, so they move by the full corner width of 100, even
// without a `Button`. A top distance of 10 is within the corner's height of 60, but 90 is below
// it. A node held by its left distance is never moved.
test.each<[string, Partial<Widget>, number]>([
  ['a button in the upper right corner makes room for the platform’s own', { top: 10, right: 20 }, 100],
  ['a button below the platform’s own stays at the edge of the screen', { top: 90, right: 20 }, 0],
  ['a button in the upper left corner stays there', { top: 10, left: 20 }, 0],
])('%s', (_name, edges, moved) => {
  const node = addBox('button', undefined, [40, 40]);
  node.addComponent(Widget, edges);
  const { x } = node;

  app.resize(1280, 720, undefined, { width: 100, height: 60 });
  expect(x - node.x).toBe(moved);
  app.resize(1280, 720);
});
