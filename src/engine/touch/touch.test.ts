import { beforeEach, expect, test } from 'vitest';
import { box, cleanScreen, down, move, tap, up } from '../../../testing/fakeFinger.ts';
import { app } from '../app.ts';
import type { Node } from '../Node.ts';
import { BlockInput } from '../widgets/BlockInput.ts';
import { Mask } from '../widgets/Mask.ts';
import { sizeOf } from '../widgets/UITransform.ts';
import { clearTouch, listenTouch, type TouchListener } from './listenTouch.ts';
import { touches } from './touches.ts';

let seen: string[] = [];
beforeEach(() => {
  cleanScreen();
  seen = [];
  return touches.free.on((event, touch) => void seen.push(`free ${event}${touch.id === 1 ? '' : touch.id}`));
});

/** Writes down what a node is told; a second finger's touches bear its number. */
function noting(node: Node, listener: TouchListener = {}): Node {
  const note = (event: string) => (touch: { id: number }) =>
    void seen.push(`${node.name} ${event}${touch.id === 1 ? '' : touch.id}`);
  listenTouch(node, { start: note('start'), move: note('move'), end: note('end'), cancel: note('cancel') });
  listenTouch(node, listener);
  return node;
}
const glass = (name: string) => noting(box(name), { start: (touch) => touch.passOn() });

test.each<[string, () => void, string[]]>([
  [
    'the topmost listener has it',
    () => [noting(box('below')), noting(box('top')), box('deaf')],
    ['top start', 'top end'],
  ],
  ['also when it can not be seen', () => (noting(box('top')).opacity = 0), ['top start', 'top end']],
  ['children lie above their parent', () => noting(box('kid', noting(box('parent')))), ['kid start', 'kid end']],
  ['a node without size takes none', () => noting(box('a')).components[0]!.destroy(), ['free start', 'free end']],
  ['nor one that closed to nothing', () => noting(box('a')).setScale(0), ['free start', 'free end']],
  ['nor one that shows its edge', () => noting(box('a')).setRotation(0, 90, 0), ['free start', 'free end']],
  ['nor one that is hidden', () => (noting(box('a')).active = false), ['free start', 'free end']],
  ['nor one that stopped listening', () => clearTouch(noting(box('a'))), ['free start', 'free end']],
  [
    'who passes it on shares it',
    () => [noting(box('below')), glass('glass')],
    ['glass start', 'below start', 'glass end', 'below end'],
  ],
  ['with the free ground too', () => glass('glass'), ['glass start', 'free start', 'glass end', 'free end']],
  ['a blocker passes nothing on', () => glass('glass').addComponent(BlockInput), ['glass start', 'glass end']],
  ['a blocker keeps it from all below', () => [noting(box('below')), box('top').addComponent(BlockInput)], []],
  [
    'one that is switched off does not',
    () => [noting(box('below')), box('top').addComponent(BlockInput, { enabled: false })],
    ['below start', 'below end'],
  ],
  [
    'who passes it on may close what lies around',
    () => {
      noting(box('below'));
      const bubbles = [noting(box('bubble')), noting(box('bubble')), noting(box('bubble'))];
      listenTouch(bubbles[2]!, {
        start: (touch) => {
          touch.passOn();
          for (const bubble of bubbles) bubble.destroy();
        },
      });
    },
    ['bubble start', 'below start', 'below end'],
  ],
])('a tap: %s', (_, build, events) => {
  build();
  tap(1, 1);
  expect(seen).toEqual(events);
});

test.each<[string, (node: Node) => void, [number, number], string]>([
  ['over the node', () => {}, [60, 20], 'end'],
  ['elsewhere', () => {}, [400, 20], 'cancel'],
  ['over the node, which is in another parent now', (node) => node.setParent(box('elsewhere'), true), [60, 20], 'end'],
  ['where the node has gone meanwhile', (node) => node.setPosition(400, 0), [400, 20], 'end'],
  ['over the node, which is hidden now', (node) => (node.active = false), [60, 20], 'cancel'],
])('a touch stays with its first node and ends %s', (_, change, [x, y], event) => {
  const node = noting(box('a'));
  down(0, 0);
  noting(box('newer', undefined, [800, 400]));
  change(node);
  up(x, y);
  expect(seen).toEqual(['a start', 'a move', `a ${event}`]);
});

test.each([
  [-57, 'left'],
  [50, 'left'],
  [57, 'right'],
])('of two buttons that may be missed a little a finger at %i presses the %s one', (x, name) => {
  for (const [button, at] of [
    ['left', 0],
    ['right', 107],
  ] as const)
    sizeOf(noting(box(button, undefined, [100, 100], [at, 0]))).reach = 8;
  tap(x, 0);
  expect(seen).toEqual([`${name} start`, `${name} end`]);
});

test('a destroyed node hears nothing more, not even from the listener that was next', () => {
  const node = box('a');
  listenTouch(node, { move: () => node.destroy() });
  noting(node);
  down(0, 0);
  move(5, 5);
  up(5, 5);
  expect(seen).toEqual(['a start']);
});

test.each<[string, [number, number], string[]]>([
  ['the hole of a blocker', [100, 0], ['below start', 'below end']],
  ['beside it', [0, 0], []],
  ['what a mask shows', [0, 200], ['wide start', 'wide end']],
  ['what it hides', [100, 200], ['free start', 'free end']],
  ['inside an ellipse', [-400, 30], ['round start', 'round end']],
  ['its corner', [-360, 40], ['free start', 'free end']],
])('%s', (_, point, events) => {
  noting(box('below', undefined, [600, 200]));
  const hole = box('hole', undefined, [50, 50], [100, 0]);
  box('blind', undefined, [600, 200]).addComponent(BlockInput, { hole });
  const frame = box('frame', undefined, [100, 100], [0, 200]);
  frame.addComponent(Mask);
  noting(box('wide', frame, [400, 100]));
  const plate = box('plate', undefined, [100, 100], [-400, 0]);
  plate.addComponent(Mask, { shape: 'ellipse' });
  noting(box('round', plate, [100, 100]));
  tap(...point);
  expect(seen).toEqual(events);
});

test.each<[string, () => void, [number, number], string[]]>([
  ['on the same button is none', () => {}, [10, 0], ['a start', 'a end']],
  ['on another one counts', () => {}, [300, 0], ['a start', 'b start2', 'b end2', 'a end']],
  [
    'finds what lies below a node that passes both on',
    () => noting(box('glass', undefined, [1280, 720]), { start: (touch) => touch.passOn() }),
    [300, 0],
    ['glass start', 'a start', 'glass start2', 'b start2', 'glass end2', 'b end2', 'glass end', 'a end'],
  ],
])('a second finger %s', (_, build, [x, y], events) => {
  noting(box('a'));
  noting(box('b', undefined, [200, 100], [300, 0]));
  build();
  down(0, 0);
  down(x, y, 2);
  up(x, y, 2);
  up(0, 0);
  expect(seen).toEqual(events);
});

test('the free ground has one finger at a time, to its end wherever that is', () => {
  down(0, 0);
  down(50, 0, 2);
  move(60, 0, 2);
  noting(box('window', undefined, [1280, 720]));
  up(60, 0, 2);
  up(900, 0);
  expect(seen).toEqual(['free start', 'free move', 'free end']);
});

test('who claims a touch has it alone', () => {
  const outer = noting(box('outer', undefined, [600, 600]), { watch: true });
  noting(box('inner', outer), { start: (touch) => touch.passOn() });
  listenTouch(outer, { move: (touch) => touch.claim(outer) });
  down(0, 0);
  move(5, 0);
  up(9, 0);
  expect(seen.filter((line) => !line.endsWith('start'))).toEqual([
    'inner move',
    'outer move',
    'inner cancel',
    'outer move',
    'outer end',
  ]);
});

test.each<[string, [number, number], [number, number], object]>([
  ['as designed', [1280, 720], [740, 260], { point: { x: 100, y: 100 }, onScreen: { x: 740, y: 460 } }],
  ['twice as dense', [2560, 1440], [1480, 520], { point: { x: 100, y: 100 }, onScreen: { x: 1480, y: 920 } }],
  ['higher than designed', [1280, 960], [740, 380], { point: { x: 100, y: 100 }, onScreen: { x: 740, y: 580 } }],
])('where a touch is, on a screen %s', (_, [width, height], [x, y], place) => {
  app.resize(width, height);
  const node = box('a', undefined, [400, 400], [100, 50]);
  node.angle = 90;
  let found: object = {};
  listenTouch(node, {
    move: (touch) => {
      const { x, y } = touch.in(node);
      const { point, onScreen, start, delta } = touch;
      found = { point, onScreen, way: [point.x - start.x, delta.x], own: [Math.round(x), Math.round(y)] };
    },
  });
  touches.start(1, x - 20 * app.scale, y);
  touches.move(1, x - 5 * app.scale, y);
  touches.move(1, x, y);
  expect(found).toEqual({ ...place, way: [20, 5], own: [50, 0] });
});
