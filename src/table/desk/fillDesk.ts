import { Node } from '../../engine/Node.ts';
import { Camera } from '../../engine/space/Camera.ts';
import { type Material, materialOf, registerMaterial } from '../../engine/space/Material.ts';
import { MeshRenderer } from '../../engine/space/MeshRenderer.ts';
import { registerSolid } from '../../engine/space/solids.ts';
import { LAYER } from '../tiles/TilePictures.ts';
import { Compass } from './Compass.ts';
import { cloth, gold, lacquer, shelf } from './deskPictures.ts';
import { GameDesk } from './GameDesk.ts';
import { CLOTH, COMPASS, RIM } from './measures.ts';
import { arc, begoniaOutline, rectangle, roundSquare } from './outlines.ts';
import { pond } from './pond.ts';
import { ScreenFit } from './ScreenFit.ts';

const OUTER = CLOTH + RIM;
/** Pictures of the whole desk lie over its parts as seen from above. */
const overDesk = { tiling: { x: 0.5 / OUTER, y: 0.5 / OUTER }, offset: { x: 0.5, y: 0.5 } };

registerMaterial('desk cloth', { picture: cloth, flat: true });
registerMaterial('desk lacquer', { light: 'lacquer', picture: lacquer, ...overDesk });
registerMaterial('desk gold', { light: 'gold', picture: gold, ...overDesk });
registerMaterial('plain gold', { light: 'gold' });
registerMaterial('plain lacquer', { light: 'lacquer' });
registerMaterial('plain night', { light: 'night' });
registerMaterial('desk shelf', { picture: shelf, flat: true });
registerMaterial('desk pond', { picture: pond });

registerSolid('desk rim', {
  outline: roundSquare(OUTER - 0.03, 0.2),
  hole: roundSquare(CLOTH + 0.03, 0.06),
  height: 0.05,
  bevel: 0.03,
});
registerSolid('desk bead', {
  outline: roundSquare(CLOTH + 0.028, 0.06),
  hole: roundSquare(CLOTH + 0.008, 0.05),
  height: 0.05,
  bevel: 0.008,
});
for (const [name, at] of [
  ['desk inner line', CLOTH + 0.052],
  ['desk outer line', OUTER - 0.03],
] as const) {
  registerSolid(name, {
    outline: roundSquare(at + 0.006, 0.12),
    hole: roundSquare(at, 0.115),
    height: 0.004,
    bevel: 0.001,
  });
}
registerSolid('desk corner', { outline: cornerOutline(), height: 0.062, bevel: 0.014 });
const FLOWER = (OUTER + CLOTH + 0.016) / 2 - 0.03;
registerSolid('desk flower', { outline: begoniaOutline(FLOWER, FLOWER, 0.026), height: 0.008, bevel: 0.006 });
registerSolid('compass edge', { outline: roundSquare(COMPASS - 0.02, 0.1), height: 0.03, bevel: 0.02 });
registerSolid('compass body', { outline: roundSquare(COMPASS - 0.033, 0.09), height: 0.045, bevel: 0.012 });
registerSolid('shelf bar', { outline: rectangle(3.2, 0.012), height: 0.014, bevel: 0.004 });

/** Bent around one corner of the rim, with round ends. */
function cornerOutline() {
  const [out, inner, length, radius] = [OUTER + 0.004, CLOTH + 0.012, 0.42, 0.2];
  const [middle, half] = [(out + inner) / 2, (out - inner) / 2];
  return [
    ...arc(out - length, middle, half, 1, 3),
    { x: inner, y: inner },
    ...arc(middle, out - length, half, 2, 4),
    ...arc(out - radius, out - radius, radius, 0, 1),
  ];
}

/** Builds the scene of a mahjong table: cameras, pond, desk, compass, and the component that moves the tiles. */
export function fillDesk(root: Node): void {
  const desk = root.add(new Node('GameDesk'));
  addCameras(desk);
  const mesh = (name: string, material: string, y = 0, layer: number = LAYER.desk): Node =>
    solid(desk, name, materialOf(material), y, layer);
  mesh('ground', 'desk cloth')
    .setScale(2 * CLOTH, 1, 2 * CLOTH)
    .setRotation(0, 180, 0);
  mesh('desk rim', 'desk lacquer', -0.02);
  mesh('desk bead', 'plain gold');
  mesh('desk inner line', 'plain gold', 0.06);
  mesh('desk outer line', 'plain gold', 0.06);
  for (let corner = 0; corner < 4; corner++) {
    mesh('desk corner', 'desk gold', -0.006).rotationY = 90 * corner;
    mesh('desk flower', 'plain lacquer', 0.072).rotationY = 90 * corner;
  }
  mesh('compass edge', 'plain gold');
  mesh('compass body', 'plain night', 0.01);
  mesh('ground', 'desk shelf', 0, LAYER.hand).setPosition(0, 0, -1.5).setScale(3.2, 1, 0.34).setRotation(0, 180, 0);
  mesh('shelf bar', 'plain gold', -0.006, LAYER.hand).z = -1.332;
  mesh('shelf bar', 'plain gold', -0.004, LAYER.hand).z = -1.618;
  desk.add(new Node('leftNum')).addComponent(Compass);
  desk.addComponent(GameDesk);
}

function solid(parent: Node, mesh: string, face: Material, y: number, layer: number): Node {
  const node = parent.add(new Node(mesh).setPosition(0, y, 0));
  node.layer = layer;
  node.addComponent(MeshRenderer, { mesh, face });
  return node;
}

function addCameras(desk: Node): void {
  const far = desk.add(new Node('Desk Camera').setPosition(0, 5.75, -5.95).setRotation(-46.18, 180, 0));
  far.addComponent(Camera, { mask: LAYER.desk, near: 1, far: 40, order: 0 });
  // Behind everything, as large as the largest screen sees at this distance.
  const distance = 30;
  const height = 2 * distance * Math.tan((10 * Math.PI) / 180) * (pond.height / 720);
  const behind = solid(far, 'ground', materialOf('desk pond'), 0, LAYER.desk);
  behind
    .setPosition(0, 0, -distance)
    .setRotation(90, 0, 0)
    .setScale((height * pond.width) / pond.height, 1, height);
  const near = desk.add(new Node('Hand Camera').setPosition(0, 0.815, -1.9).setRotation(-30, 180, 0));
  near.addComponent(Camera, {
    kind: 'orthographic',
    orthoHeight: 0.57,
    below: 0.57,
    mask: LAYER.hand,
    near: 0,
    far: 7,
    order: 1,
    clear: 'depth',
  });
  desk.addComponent(ScreenFit);
}
