import { afterEach, beforeEach, expect, test } from 'vitest';
import { app } from '../app.ts';
import { Node } from '../Node.ts';
import { BoxCollider, boxAt } from './BoxCollider.ts';
import { Camera } from './Camera.ts';
import { registerMaterial } from './Material.ts';
import { MeshRenderer } from './MeshRenderer.ts';

beforeEach(() => app.resize(1280, 720));
afterEach(() => app.scene.root.child('space')?.destroy());

function space(): Node {
  return app.scene.root.child('space') ?? app.scene.root.add(new Node('space'));
}

/** Ten above the ground, looking straight down, the top of the picture towards -z. */
function above(look: Partial<Camera>): Camera {
  return space()
    .add(new Node('camera').setPosition(0, 10, 0).setRotation(-90, 0, 0))
    .addComponent(Camera, look);
}

test.each([
  { look: { kind: 'orthographic', orthoHeight: 2 }, point: [0, 360], world: [0, -2] },
  { look: { kind: 'orthographic', orthoHeight: 2 }, point: [640, 0], world: [2 * (16 / 9), 0] },
  { look: { kind: 'perspective', fov: 90 }, point: [0, -360], world: [0, 10] },
  { look: { kind: 'perspective', fov: 90 }, point: [320, 180], world: [5 * (16 / 9), -5] },
] as const)('$look sees the ground point $world at $point', ({ look, point: [x, y], world }) => {
  const camera = above({ ...look, near: 0, far: 20 });
  const onGround = camera.toWorld({ x, y }, 0.5);
  expect([onGround.x, onGround.y, onGround.z].map((v) => v.toFixed(6).replace('-0.000000', '0.000000'))).toEqual(
    [world[0], 0, world[1]].map((v) => v.toFixed(6)),
  );
  const seen = camera.toInterface(onGround)!;
  expect(seen.x).toBeCloseTo(x, 3);
  expect(seen.y).toBeCloseTo(y, 3);
});

test('what lies behind a camera has no place on the screen', () => {
  expect(above({ kind: 'perspective' }).toInterface({ x: 0, y: 20, z: 0 })).toBeNull();
});

test('a ray finds the nearest enabled box that its camera sees', () => {
  const camera = above({ kind: 'perspective', fov: 90, mask: 0b101 });
  const box = (name: string, height: number, layer: number) => {
    const node = space().add(new Node(name).setPosition(2, height, 0).setRotation(0, 45, 0).setScale(2));
    node.layer = layer;
    return node.addComponent(BoxCollider);
  };
  const [low, high, other] = [box('low', 0, 1), box('high', 3, 5), box('other', 6, 2)];
  const point = camera.toInterface({ x: 2, y: 3, z: 0 })!;
  expect(boxAt(camera, point)).toBe(high);
  high.node.layer = 7;
  expect(boxAt(camera, point)).toBe(low);
  other.node.layer = 4;
  expect(boxAt(camera, camera.toInterface({ x: 2, y: 6, z: 0 })!)).toBe(other);
  other.enabled = false;
  expect(boxAt(camera, { x: -600, y: 0 })).toBeNull();
});

test('a mesh gets a material of its own only when it asks', () => {
  const ivory = registerMaterial('test ivory', { color: '#ffffff' });
  const [a, b] = [0, 1].map(() => space().add(new Node()).addComponent(MeshRenderer, { mesh: 'tile', face: ivory }));
  a!.ownMaterial('face').set({ color: '#ff0000' });
  a!.ownMaterial('face').set({ alpha: 0.5 });
  expect([a!.face!.look.color, a!.face!.look.alpha, b!.face!.look.color]).toEqual(['#ff0000', 0.5, '#ffffff']);
});
