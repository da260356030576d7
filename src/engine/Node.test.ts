/*
 * Checks the node tree, its transforms, component hooks, timers, copies and change tracking
 * against the real scene, scheduler and change counter. Tests that need hooks or timers hang their
 * nodes under the shared canvas and then advance time by calling `scheduler.frame` with a number
 * of seconds. Matrix and copy tests use loose nodes, which are never live. Hook calls collect in
 * one static list, which has to be emptied between expectations.
 */
import { afterEach, expect, test } from 'vitest';
import { app } from './app.ts';
import { Component } from './Component.ts';
import { changes } from './changes.ts';
import { Node } from './Node.ts';
import { registerClass } from './registry.ts';
import { scheduler } from './scheduler.ts';

// The canvas and the scheduler outlive a test, so leftover nodes would keep receiving frames in
// the next one.
afterEach(() => app.scene.canvas.removeChildren());

/**
 * Compares just the listed keys, so `z` can be omitted, and tolerates the rounding that sines and
 * cosines bring.
 */
const near = (value: object) =>
  expect.objectContaining(Object.fromEntries(Object.entries(value).map(([k, v]) => [k, expect.closeTo(v, 6)])));

test('finds children by name and path, and orders them by index', () => {
  const root = new Node('root');
  for (const name of ['a', 'b', 'txt_cost@Label']) root.add(new Node(name));

  const leaf = root.find('b')!.add(new Node('leaf'));
  expect(root.find('b/leaf')).toBe(leaf);
  expect(root.find('b/none/leaf')).toBeNull();
  // The node is detached before it is inserted again, and an index past the end puts it last.
  root.children[0]!.index = 9;
  expect(root.children.map((node) => node.name)).toEqual(['b', 'txt_cost@Label', 'a']);
});

test.each([
  // The rotation about z comes first and turns the x axis upwards; the one about y then doesn't change it.
  { rotation: [0, 90, 90], point: [1, 0, 0], seen: [0, 1, 0] },
  { rotation: [90, 0, 0], point: [0, 1, 0], seen: [0, 0, 1] },
  { rotation: [0, 90, 0], point: [1, 0, 0], seen: [0, 0, -1] },
  { rotation: [90, 90, 0], point: [0, 1, 0], seen: [1, 0, 0] },
  { rotation: [90, 0, 90], point: [0, 0, 1], seen: [1, 0, 0] },
])('a rotation by $rotation moves $point to $seen', ({ rotation, point, seen }) => {
  const node = new Node();
  // Together the cases pin the order x, then z, then y: with [90, 0, 90] the turn about x takes z
  // to -y, and the one about z takes that to x.
  node.setRotation(...(rotation as [number, number, number]));
  const [x, y, z] = point as [number, number, number];
  expect(node.toWorld({ x, y, z })).toEqual(near({ x: seen[0], y: seen[1], z: seen[2] }));
  expect(node.toLocal(node.toWorld({ x, y, z }))).toEqual(near({ x, y, z }));
});

test('world positions are up to date within the same frame, and can be set', () => {
  const parent = new Node('parent').setPosition(100, 0, 0).setScale(2).setRotation(0, 0, 90);
  const child = parent.add(new Node('child').setPosition(10, 0));

  // Scale, rotation and translation apply in that order: (10, 0) becomes (20, 0), then (0, 20),
  // then (100, 20). This read also caches the matrix that the next change of the parent must
  // invalidate.
  expect(child.worldPosition).toEqual(near({ x: 100, y: 20, z: 0 }));
  parent.x = 50;
  expect(child.worldPosition).toEqual(near({ x: 50, y: 20 }));
  child.worldPosition = { x: 50, y: 40, z: 0 };
  // Relative to the parent at (50, 0) the point is (0, 40); turning back by 90 degrees gives (40,
  // 0), and halving gives 20.
  expect(child.position).toEqual(near({ x: 20, y: 0 }));
  expect(child.worldScale).toEqual(near({ x: 2, y: 2, z: 2 }));
});

test('a new parent keeps the local position, or the world position on request', () => {
  const [from, to] = [
    new Node().setPosition(10, 20).setRotation(20, 30, 40),
    new Node().setPosition(-5, 0).setScale(0.5),
  ];

  const node = from.add(new Node().setPosition(1, 2, 3).setRotation(5, 6, 7));
  // A copy is needed because the node reuses its matrix array, which would otherwise be compared
  // with itself.
  const seen = node.worldMatrix.slice();

  node.setParent(to, true);
  expect([...node.worldMatrix].map((value) => value.toFixed(9))).toEqual([...seen].map((value) => value.toFixed(9)));

  const place = node.position;
  node.setParent(from);
  expect(node.position).toEqual(place);
});

@registerClass('Witness')
class Witness extends Component {
  static seen: string[] = [];
  note = '';
  private record(what: string) {
    Witness.seen.push(`${this.node.name} ${what}`);
  }
  override onLoad() {
    this.record(`load${this.note}`);
  }
  override onEnable() {
    this.record('enable');
  }
  override start() {
    this.record('start');
  }
  override update() {
    this.record('update');
  }
  override lateUpdate() {
    this.record('late');
  }
  override onDisable() {
    this.record('disable');
  }
  override onDestroy() {
    // Prints false only if both the component and its node are already invalid when the hook runs.
    this.record(`destroy ${this.isValid || this.node.isValid}`);
  }
}
/**
 * Returns the recorded calls and empties the list, so each expectation covers only what happened
 * since the previous one.
 */
const seen = () => Witness.seen.splice(0);

test('the hooks of a component are called in a fixed order', () => {
  const node = new Node('a');
  node.active = false;
  node.addComponent('Witness', { note: ' noted' } as Partial<Witness>);
  app.scene.canvas.add(node);
  expect(seen()).toEqual([]);
  node.active = true;
  expect(seen()).toEqual(['a load noted', 'a enable']);
  // A component hidden before its first frame starts after it is shown again.
  node.active = false;
  scheduler.frame(0.1);
  node.active = true;
  expect(seen()).toEqual(['a disable', 'a enable']);
  scheduler.frame(0.1);
  scheduler.frame(0.1);
  expect(seen()).toEqual(['a start', 'a update', 'a late', 'a update', 'a late']);
  node.active = false;
  node.active = true;
  scheduler.frame(0.1);
  expect(seen()).toEqual(['a disable', 'a enable', 'a update', 'a late']);

  const below = node.add(new Node('b'));
  below.addComponent(Witness);
  node.destroy();
  expect(below.isValid).toBe(false);
  expect(below.name).toBe('b');
  // A parent's components are destroyed before those of its children, and each running one is
  // disabled first.
  expect(seen()).toEqual(['b load', 'b enable', 'a disable', 'a destroy false', 'b disable', 'b destroy false']);
  scheduler.frame(0.1);
  expect(seen()).toEqual([]);
});

test('timers advance with the frames, pause while hidden and end with their owner', () => {
  const node = app.scene.canvas.add(new Node('timed'));
  const owner = node.addComponent(Witness);
  const runs: string[] = [];
  const twice = () => runs.push('twice');

  owner.schedule(twice, 1, 5);
  // Replaces the timer above instead of adding to it, so `twice` runs two times in total, not five
  // or seven.
  owner.schedule(twice, 1, 2);
  owner.schedule(() => runs.push('often'), 0.01, 3);
  scheduler.frame(1);
  // The 0.01 second timer fires once although the frame lasts a whole second, because missed
  // intervals aren't made up.
  expect(runs).toEqual(['twice', 'often']);
  node.active = false;
  // A timer that is set while the node is hidden runs anyway.
  owner.scheduleOnce(() => runs.push('hidden'), 0.5);
  scheduler.frame(1);
  expect(runs.splice(0)).toEqual(['twice', 'often', 'hidden']);
  node.active = true;
  scheduler.frame(1);
  scheduler.frame(1);
  // The hidden frame used up no runs: `twice` had one left and `often` two.
  expect(runs.splice(0)).toEqual(['twice', 'often', 'often']);
  owner.scheduleOnce(() => runs.push('never'), 1);
  node.destroy();
  scheduler.frame(5);
  expect(runs).toEqual([]);
});

test('the fields of a copied component refer to the copied nodes', () => {
  class Holder extends Component {
    target: Node | null = null;
  }

  const node = new Node('cell').setPosition(3, 4);
  const part = node.add(new Node('part'));

  part.active = false;
  node.addComponent(Holder, { target: part });

  const copy = node.copy();
  expect(copy.position).toEqual(node.position);
  expect(copy.child('part')!.active).toBe(false);
  // The field must point into the copied subtree; otherwise the copy would control the original's
  // `part`.
  expect(copy.component(Holder)!.target).toBe(copy.child('part'));
});

test('only changes to visible nodes request a new frame; hidden changes do so when the node is shown', () => {
  // A root is live without a parent, so this test doesn't need the canvas.
  const root = new Node('root', { root: true });
  const window = root.add(new Node('window'));
  const part = window.add(new Node('part'));
  const isNew = (change: () => void) => {
    const before = changes.version;
    change();
    return changes.version > before;
  };

  const steps = [
    () => (part.x = 5),
    () => (window.active = false),
    () => (part.x = 6),
    () => (part.opacity = 9),
    () => (window.active = true),
    () => (root.active = false),
    () => (root.active = true),
  ];
  expect(steps.map(isNew)).toEqual([true, true, false, false, true, true, true]);
});
