/*
 * Checks how cameras map points and cast rays, how boxes are hit, how meshes come to own
 * materials, and what triggers a redraw. The tests build their nodes under one shared "space" node
 * in the app's scene, which is destroyed after each of them.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { app } from '../app.ts';
import { changes } from '../changes.ts';
import { Node } from '../Node.ts';
import { BoxCollider, boxAt } from './BoxCollider.ts';
import { Camera } from './Camera.ts';
import { registerMaterial } from './Material.ts';
import { MeshRenderer } from './MeshRenderer.ts';

// The interface then reaches from -640 to 640 across and from -360 to 360 upwards, with an aspect
// of 16/9.
beforeEach(() => app.resize(1280, 720));
afterEach(() => app.scene.root.child('space')?.destroy());

function space(): Node {
  return app.scene.root.child('space') ?? app.scene.root.add(new Node('space'));
}

/** A camera ten units above the ground that looks straight down, with the top of the picture towards -z. */
function cameraAbove(look: Partial<Camera>): Camera {
  return space()
    .add(new Node('camera').setPosition(0, 10, 0).setRotation(-90, 0, 0))
    .addComponent(Camera, look);
}

function box(name: string, x: number, height: number): BoxCollider {
  // The box is 2 units wide after scaling, so its top is 1 above `height`. Turned by 45°, it
  // reaches 1.41 from its center along x.
  const node = space().add(new Node(name).setPosition(x, height, 0).setRotation(0, 45, 0).setScale(2));
  return node.addComponent(BoxCollider);
}

// With `orthoHeight` 3 and `below` 2, the middle of the picture is 1 above the axis: the bottom
// edge is at -3 + 1 = -2, which is z = 2, and the top edge at 3 + 1 = 4, which is z = -4. With 90°
// at distance 10, half the height is 10.
test.each([
  { look: { kind: 'orthographic', orthoHeight: 2 }, point: [0, 360], world: [0, -2] },
  { look: { kind: 'orthographic', orthoHeight: 2 }, point: [640, 0], world: [2 * (16 / 9), 0] },
  { look: { kind: 'orthographic', orthoHeight: 3, below: 2 }, point: [0, -360], world: [0, 2] },
  { look: { kind: 'orthographic', orthoHeight: 3, below: 2 }, point: [0, 360], world: [0, -4] },
  { look: { kind: 'perspective', fov: 90 }, point: [0, -360], world: [0, 10] },
  { look: { kind: 'perspective', fov: 90 }, point: [320, 180], world: [5 * (16 / 9), -5] },
] as const)('a camera with $look shows the ground point $world at $point', ({ look, point: [x, y], world }) => {
  const camera = cameraAbove({ ...look, near: 0, far: 20 });
  // Half of the depth from 0 to 20 is 10, exactly the camera's height, so the point lies on the
  // ground.
  const onGround = camera.toWorld({ x, y }, 0.5);

  expect(onGround.x).toBeCloseTo(world[0], 6);
  expect(onGround.y).toBeCloseTo(0, 6);
  expect(onGround.z).toBeCloseTo(world[1], 6);

  const seen = camera.toInterface(onGround)!;
  expect(seen.x).toBeCloseTo(x, 3);
  expect(seen.y).toBeCloseTo(y, 3);
});

test('a point behind the camera has no position on the screen', () => {
  expect(cameraAbove({ kind: 'perspective' }).toInterface({ x: 0, y: 20, z: 0 })).toBeNull();
});

// A single shared bit isn't enough: 5 & 4 is 4, not 5, so that node isn't drawn.
test.each([
  { layer: 1, mask: 1, drawn: true },
  { layer: 4, mask: 1, drawn: false },
  { layer: 5, mask: 1, drawn: false },
  { layer: 5, mask: 4, drawn: false },
  { layer: 5, mask: 7, drawn: true },
  { layer: 128, mask: 129, drawn: true },
])('a camera with mask $mask draws a node on layer $layer: $drawn', ({ layer, mask, drawn }) => {
  const node = space().add(new Node());
  node.layer = layer;
  expect(cameraAbove({ mask }).sees(node)).toBe(drawn);
});

test('a ray finds the nearest enabled box on an active node, whatever layer the node is on', () => {
  const camera = cameraAbove({ kind: 'perspective', fov: 90, mask: 4 });
  const [low, high, flat] = [box('low', 2, 0), box('high', 2, 3), box('flat', 2, 6)];
  flat.node.setScale(1, 0, 1);

  // The ray slants outwards. It meets the top of the high box at x = 1.71 and that of the low one
  // at x = 2.57, both within the boxes around x = 2.
  const point = camera.toInterface({ x: 2, y: 3, z: 0 })!;
  expect(boxAt(camera, point)).toBe(high);
  high.enabled = false;
  expect(boxAt(camera, point)).toBe(low);
  low.node.active = false;
  expect(boxAt(camera, point)).toBeNull();
});

test('a mesh gets its own copy of a material on request, and so does a copy of that mesh', () => {
  const ivory = registerMaterial('test ivory', { color: '#ffffff' });
  const [a, b] = [0, 1].map(() => space().add(new Node()).addComponent(MeshRenderer, { mesh: 'tile', face: ivory }));

  a!.ownMaterial('face').set({ color: '#ff0000' });
  // The second call must return the same copy, or the red set before would end up on a different
  // material than the alpha.
  a!.ownMaterial('face').set({ alpha: 0.5 });

  const twin = space().add(a!.node.copy()).component(MeshRenderer)!;
  // The material of `a` is registered to `a` as its owner, so the twin makes another copy and `a`
  // stays red.
  twin.ownMaterial('face').set({ color: '#00ff00' });
  expect([a, b, twin].map((mesh) => mesh!.face!.look.color)).toEqual(['#ff0000', '#ffffff', '#00ff00']);
  expect(a!.face!.look.alpha).toBe(0.5);
  // Once the shared material is assigned again, the mesh no longer has one of its own and must
  // copy anew.
  a!.face = ivory;
  expect(a!.ownMaterial('face')).not.toBe(ivory);
});

test('disabling a mesh or a camera, or changing a layer, causes a redraw', () => {
  const [camera, mesh] = [cameraAbove({}), space().add(new Node()).addComponent(MeshRenderer)];
  const steps = [() => (mesh.node.layer = 4), () => (mesh.enabled = false), () => (camera.enabled = false)];
  for (const step of steps) {
    // Read again before each step, so that every step has to raise the version by itself.
    const before = changes.version;
    step();
    expect(changes.version).toBeGreaterThan(before);
  }
});
