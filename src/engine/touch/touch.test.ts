/*
 * Plays short finger sequences on small node trees and compares the events with the expected ones.
 * Most tests write the events of the nodes and of `touches.free` into one shared list, so the
 * order between different receivers is checked as well. Tests about resting thumbs replace the
 * clock and let time pass by hand, because the result depends on how long a finger has been down.
 * The last test calls `touches` directly with screen pixels to check the conversion to design
 * units.
 */
import { beforeEach, expect, test } from 'vitest';
import { addBox, down, move, resetScreen, tap, up } from '../../../testing/fakeFinger.ts';
import { app } from '../app.ts';
import { setClock, VirtualClock } from '../clock.ts';
import type { Node } from '../Node.ts';
import { BlockInput } from '../widgets/BlockInput.ts';
import { Mask } from '../widgets/Mask.ts';
import { transformOf } from '../widgets/UITransform.ts';
import { clearTouch, listenTouch, type TouchListener } from './listenTouch.ts';
import { touches } from './touches.ts';

let received: string[] = [];
beforeEach(() => {
  resetScreen();
  received = [];
  // `touches` is shared by the whole module, so a listener left on `free` would also write into
  // the lists of later tests. Vitest runs a function returned from here after the test. The first
  // finger has id 1 and gets no suffix; a second one gives `free start2`.
  return touches.free.on((event, touch) => void received.push(`free ${event}${touch.id === 1 ? '' : touch.id}`));
});

/** Records the touch events that a node receives. Events of a second finger end with its id. */
function recordEvents(node: Node, listener: TouchListener = {}): Node {
  const note = (event: string) => (touch: { id: number }) =>
    void received.push(`${node.name} ${event}${touch.id === 1 ? '' : touch.id}`);
  // The recording listener is added before the extra one, and `sendTouch` calls them in that
  // order. An event is therefore noted even if the extra listener then destroys the node.
  listenTouch(node, { start: note('start'), move: note('move'), end: note('end'), cancel: note('cancel') });
  listenTouch(node, listener);
  return node;
}
const glass = (name: string) => recordEvents(addBox(name), { start: (touch) => touch.passOn() });

// Nodes added later lie on top, because the search goes through the children in reverse. In the
// first case, `deaf` is the topmost box but has no listener, so `top` receives the tap. An empty
// list means that a node kept the touch without recording it: a box with BlockInput becomes the
// keeper even without a listener, and `free` gets nothing either.
test.each<[string, () => void, string[]]>([
  [
    'the topmost listener receives a tap',
    () => [recordEvents(addBox('below')), recordEvents(addBox('top')), addBox('deaf')],
    ['top start', 'top end'],
  ],
  [
    'an invisible listener receives a tap, too',
    () => (recordEvents(addBox('top')).opacity = 0),
    ['top start', 'top end'],
  ],
  [
    'a child receives a tap instead of its parent',
    () => recordEvents(addBox('kid', recordEvents(addBox('parent')))),
    ['kid start', 'kid end'],
  ],
  [
    'a node without a size doesn’t receive a tap',
    () => recordEvents(addBox('a')).components[0]!.destroy(),
    ['free start', 'free end'],
  ],
  [
    'a node scaled to zero doesn’t receive a tap',
    () => recordEvents(addBox('a')).setScale(0),
    ['free start', 'free end'],
  ],
  [
    'a node seen from its edge doesn’t receive a tap',
    () => recordEvents(addBox('a')).setRotation(0, 90, 0),
    ['free start', 'free end'],
  ],
  ['a hidden node doesn’t receive a tap', () => (recordEvents(addBox('a')).active = false), ['free start', 'free end']],
  [
    'a node that stopped listening doesn’t receive a tap',
    () => clearTouch(recordEvents(addBox('a'))),
    ['free start', 'free end'],
  ],
  [
    'a node that passes a tap on shares it with the node below',
    () => [recordEvents(addBox('below')), glass('glass')],
    ['glass start', 'below start', 'glass end', 'below end'],
  ],
  [
    'if a node passes a tap on and there is no node below, listeners of `touches.free` receive it, too',
    () => glass('glass'),
    ['glass start', 'free start', 'glass end', 'free end'],
  ],
  [
    'a node with BlockInput can’t pass a tap on',
    () => glass('glass').addComponent(BlockInput),
    ['glass start', 'glass end'],
  ],
  [
    'a node with BlockInput keeps a tap from all nodes below',
    () => [recordEvents(addBox('below')), addBox('top').addComponent(BlockInput)],
    [],
  ],
  [
    'a disabled BlockInput lets a tap through',
    () => [recordEvents(addBox('below')), addBox('top').addComponent(BlockInput, { enabled: false })],
    ['below start', 'below end'],
  ],
  [
    'a tap skips nodes that its first receiver destroys',
    () => {
      recordEvents(addBox('below'));

      // The last bubble is the topmost and receives the tap first. It notes the start, passes the
      // tap on and destroys all three. The search still holds its copy of the children, but skips
      // the two that are no longer valid and goes on to `below`. No bubble gets an end, because
      // `sendTouch` ignores destroyed nodes.
      const bubbles = [recordEvents(addBox('bubble')), recordEvents(addBox('bubble')), recordEvents(addBox('bubble'))];
      listenTouch(bubbles[2]!, {
        start: (touch) => {
          touch.passOn();
          for (const bubble of bubbles) bubble.destroy();
        },
      });
    },
    ['bubble start', 'below start', 'below end'],
  ],
])('%s', (_, build, events) => {
  build();
  tap(1, 1);
  expect(received).toEqual(events);
});

test.each<[string, (node: Node) => void, [number, number], string]>([
  ['a touch ends at its first node when the finger is lifted over that node', () => {}, [60, 20], 'end'],
  ['a touch is canceled when the finger is lifted outside its first node', () => {}, [400, 20], 'cancel'],
  [
    'a touch ends at its first node even if that has moved to another parent',
    (node) => node.setParent(addBox('elsewhere'), true),
    [60, 20],
    'end',
  ],
  [
    'a touch ends at its first node if that has moved under the finger',
    (node) => node.setPosition(400, 0),
    [400, 20],
    'end',
  ],
  ['a touch is canceled if its node has been hidden', (node) => (node.active = false), [60, 20], 'cancel'],
])('%s', (_, change, [x, y], event) => {
  const node = recordEvents(addBox('a'));
  down(0, 0);
  // This box lies above `a` but appears after the touch has started. The receivers are fixed at
  // the start, so it must not record anything.
  recordEvents(addBox('newer', undefined, [800, 400]));
  change(node);
  // Lifting the finger elsewhere first counts as a move, hence the `a move` in each case. Only
  // then is the node's current place compared with the finger.
  up(x, y);
  expect(received).toEqual(['a start', 'a move', `a ${event}`]);
});

// The left button ends at x = 50 and the right one begins at 107 - 50 = 57, but with a reach of 8
// their touch areas overlap from 49 to 58. At 50, the right button is on top and within reach, yet
// the left one wins because the finger is exactly on it. At -57, only the reach of the left button
// counts.
test.each([
  [-57, 'left'],
  [50, 'left'],
  [57, 'right'],
])('of two buttons with extended touch areas, a tap at x = %i presses the %s one', (x, name) => {
  for (const [button, at] of [
    ['left', 0],
    ['right', 107],
  ] as const)
    transformOf(recordEvents(addBox(button, undefined, [100, 100], [at, 0]))).reach = 8;

  tap(x, 0);
  expect(received).toEqual([`${name} start`, `${name} end`]);
});

test('a destroyed node receives no more events, not even through its other listeners', () => {
  const node = addBox('a');
  // This listener must be added before the recording one. It destroys the node during the move,
  // and `sendTouch` checks the node again before each listener, so the move is never recorded.
  listenTouch(node, { move: () => node.destroy() });
  recordEvents(node);
  down(0, 0);
  move(5, 5);
  up(5, 5);
  expect(received).toEqual(['a start']);
});

test.each<[string, [number, number], string[]]>([
  ['a tap in the hole of a BlockInput reaches the node below', [100, 0], ['below start', 'below end']],
  ['a tap next to the hole of a BlockInput is blocked', [0, 0], []],
  ['a tap on the visible part of a masked node reaches it', [0, 200], ['wide start', 'wide end']],
  ['a tap on the hidden part of a masked node misses it', [100, 200], ['free start', 'free end']],
  ['a tap inside an elliptical mask reaches the node', [-400, 30], ['round start', 'round end']],
  ['a tap in the corner outside an elliptical mask misses the node', [-360, 40], ['free start', 'free end']],
])('%s', (_, point, events) => {
  // All cases share this scene, and its parts are far enough apart not to disturb each other.
  // `below` and `blind` end at x = ±300 and y = ±100, so they cover neither the frame nor the
  // points tested on the plate.
  recordEvents(addBox('below', undefined, [600, 200]));

  const hole = addBox('hole', undefined, [50, 50], [100, 0]);
  addBox('blind', undefined, [600, 200]).addComponent(BlockInput, { hole });

  const frame = addBox('frame', undefined, [100, 100], [0, 200]);
  frame.addComponent(Mask);
  recordEvents(addBox('wide', frame, [400, 100]));

  const plate = addBox('plate', undefined, [100, 100], [-400, 0]);
  // The ellipse has a radius of 50 around (-400, 0). The point (-360, 40) is inside the square
  // box, but 0.8² + 0.8² = 1.28 is more than 1, so it is outside the ellipse.
  plate.addComponent(Mask, { shape: 'ellipse' });
  recordEvents(addBox('round', plate, [100, 100]));
  tap(...point);
  expect(received).toEqual(events);
});

test.each<[string, () => void, [number, number], string[]]>([
  ['a second finger on the same button is ignored', () => {}, [10, 0], ['a start', 'a end']],
  [
    'a second finger on another button presses that one, too',
    () => {},
    [300, 0],
    ['a start', 'b start2', 'b end2', 'a end'],
  ],
  [
    'a second finger reaches another button below a node that passes touches on',
    () => recordEvents(addBox('glass', undefined, [1280, 720]), { start: (touch) => touch.passOn() }),
    [300, 0],
    ['glass start', 'a start', 'glass start2', 'b start2', 'glass end2', 'b end2', 'glass end', 'a end'],
  ],
])('%s', (_, build, [x, y], events) => {
  recordEvents(addBox('a'));
  recordEvents(addBox('b', undefined, [200, 100], [300, 0]));
  // Built after the buttons, so that the glass lies above them. It passes every touch on and never
  // becomes a keeper, which is why it can receive both fingers.
  build();
  down(0, 0);
  // There is no pause after the first finger, so it doesn't count as resting and keeps its node. A
  // second finger on the same button is then dropped entirely and doesn't reach `free` either.
  down(x, y, 2);
  up(x, y, 2);
  up(0, 0);
  expect(received).toEqual(events);
});

// A finger is canceled on release if another one has touched the screen since, it was down for
// more than 700 ms and it moved less than 40 units. In the first case, the thumb is down for 500 +
// 500 = 1000 ms. In the third, it is down for only 80 + 40 = 120 ms and still presses. Lifting a
// finger doesn't count as following, so in the fifth case `b` is pressed after 1000 ms.
test.each<[string, (pause: (milliseconds: number) => void) => void, string[]]>([
  [
    'a thumb that rests on a button while another finger presses a second one doesn’t press its own when it is lifted',
    (pause) => [down(0, 0), pause(500), down(300, 0, 2), up(300, 0, 2), pause(500), up(0, 0)],
    ['b'],
  ],
  [
    'a thumb that rests on a button while another finger touches the table doesn’t press the button',
    (pause) => [down(0, 0), pause(500), down(0, 300, 2), up(0, 300, 2), pause(500), up(0, 0)],
    [],
  ],
  [
    'two thumbs that quickly tap two buttons in turn press both, even if their touches overlap',
    (pause) => [down(0, 0), pause(80), down(300, 0, 2), pause(40), up(0, 0), pause(80), up(300, 0, 2)],
    ['a', 'b'],
  ],
  ['a slow tap presses a button', (pause) => [down(0, 0), pause(3000), up(0, 0)], ['a']],
  [
    'a slow tap presses a button if a resting thumb is lifted meanwhile',
    (pause) => [down(0, 0), pause(3000), down(300, 0, 2), pause(500), up(0, 0), pause(500), up(300, 0, 2)],
    ['b'],
  ],
  [
    'a finger presses a button on which a thumb rests',
    (pause) => [down(0, 0), pause(1000), down(9, 0, 2), up(9, 0, 2)],
    ['a'],
  ],
  [
    'a second finger doesn’t take a node from a finger that has dragged it',
    (pause) => [down(0, 0), move(60, 0), pause(1000), down(9, 0, 2), up(9, 0, 2)],
    [],
  ],
])('%s', (_, touchScreen, pressed) => {
  // The clock must be replaced before the first finger goes down, because a touch takes its start
  // time from it.
  const time = setClock(new VirtualClock());
  const presses: string[] = [];
  listenTouch(addBox('a'), { end: () => presses.push('a') });
  listenTouch(addBox('b', undefined, [200, 100], [300, 0]), { end: () => presses.push('b') });
  touchScreen((milliseconds) => time.advance(milliseconds));
  expect(presses).toEqual(pressed);
});

// A resting finger loses `free` only when another touch gets there too. If a button keeps the
// second touch, the first one stays in `free` until it is lifted. In the last case, lifting at (0,
// 100) is first handled as a move of 100 units, so the finger no longer counts as resting and the
// touch ends normally.
test.each<[string, (pause: (milliseconds: number) => void) => void, string[]]>([
  [
    'a thumb that rests on a tile doesn’t keep another finger from touching the next one',
    (pause) => [down(0, 0), pause(1000), down(300, 0, 2), up(300, 0, 2), up(0, 0)],
    ['free start', 'free cancel', 'free start2', 'free end2'],
  ],
  [
    'a thumb that has rested on a tile while another finger pressed a button doesn’t play the tile when it is lifted',
    (pause) => [down(0, 0), pause(1000), down(0, 300, 2), up(0, 300, 2), up(0, 0)],
    ['free start', 'button start2', 'button end2', 'free cancel'],
  ],
  [
    'a finger still plays the tile that it drags after another one has pressed a button',
    (pause) => [down(0, 0), pause(1000), down(0, 300, 2), up(0, 300, 2), up(0, 100)],
    ['free start', 'button start2', 'button end2', 'free move', 'free end'],
  ],
])('%s', (_, touchScreen, events) => {
  const time = setClock(new VirtualClock());
  recordEvents(addBox('button', undefined, [200, 100], [0, 300]));
  touchScreen((milliseconds) => time.advance(milliseconds));
  expect(received).toEqual(events);
});

test('`touches.free`, which reports touches outside all nodes, follows only the first finger, even if a window opens under it', () => {
  down(0, 0);
  down(50, 0, 2);
  move(60, 0, 2);
  recordEvents(addBox('window', undefined, [1280, 720]));
  up(60, 0, 2);
  // This is outside the screen, whose right edge is at x = 640. `free` has no area to compare
  // with, so the touch ends there instead of being canceled.
  up(900, 0);
  expect(received).toEqual(['free start', 'free move', 'free end']);
});

test('a node that claims a touch is the only one to receive it from then on', () => {
  const outer = recordEvents(addBox('outer', undefined, [600, 600]), { watch: true });
  recordEvents(addBox('inner', outer), { start: (touch) => touch.passOn() });
  // The inner node comes first among the receivers, so it still gets this move. Then `outer`
  // claims the touch, and the inner node is canceled at once.
  listenTouch(outer, { move: (touch) => touch.capture(outer) });
  down(0, 0);
  move(5, 0);
  // The point differs from the last one, because a move without any distance isn't sent. This
  // gives the second `outer move`.
  up(9, 0);
  expect(received.filter((line) => !line.endsWith('start'))).toEqual([
    'inner move',
    'outer move',
    'inner cancel',
    'outer move',
    'outer end',
  ]);
});

// On the doubled screen, x is (1480 - 1280) / 2 = 100 and y is (720 - 520) / 2 = 100. `onScreen`
// counts from the bottom, so its y is 1440 - 520 = 920.
test.each<[string, [number, number], [number, number], object]>([
  [
    'a touch has the right position on a screen of the design size',
    [1280, 720],
    [740, 260],
    { point: { x: 100, y: 100 }, onScreen: { x: 740, y: 460 } },
  ],
  [
    'a touch has the right position on a screen of twice the design size',
    [2560, 1440],
    [1480, 520],
    { point: { x: 100, y: 100 }, onScreen: { x: 1480, y: 920 } },
  ],
  [
    'a touch has the right position on a screen taller than the design',
    [1280, 960],
    [740, 380],
    { point: { x: 100, y: 100 }, onScreen: { x: 740, y: 580 } },
  ],
])('%s', (_, [width, height], [x, y], place) => {
  app.resize(width, height);

  // The finger ends 50 above the node's origin. As the node is turned by 90°, that direction is
  // its own x axis, which gives (50, 0).
  const node = addBox('a', undefined, [400, 400], [100, 50]);
  node.angle = 90;

  let measured: object = {};
  listenTouch(node, {
    move: (touch) => {
      const { x, y } = touch.in(node);
      const { point, onScreen, start, delta } = touch;
      // Each move overwrites the result, so the last one is compared. The local point is rounded
      // because the rotation may leave tiny fractions.
      measured = { point, onScreen, way: [point.x - start.x, delta.x], own: [Math.round(x), Math.round(y)] };
    },
  });

  // The offsets are multiplied by the scale so that they are the same in design units on each
  // screen: x goes from 80 to 95 to 100, which is 20 in total and 5 in the last step.
  touches.start(1, x - 20 * app.scale, y);
  touches.move(1, x - 5 * app.scale, y);
  touches.move(1, x, y);
  expect(measured).toEqual({ ...place, way: [20, 5], own: [50, 0] });
});
