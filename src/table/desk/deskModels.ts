import { registerAssets } from '../../engine/assets/assets.ts';
import { Node } from '../../engine/Node.ts';
import { type Light, type Material, materialOf, registerMaterial } from '../../engine/space/Material.ts';
import { MeshRenderer } from '../../engine/space/MeshRenderer.ts';
import { registerSolid } from '../../engine/space/solids.ts';
import { element } from '../../ui/kit/elements/basic.ts';
import { CLOTHS, type ClothColors } from '../../ui/kit/styles.ts';
import { LAYER } from '../tiles/TilePictures.ts';
import { clothPicture, clothWithDrawing, goldPicture, lacquerPicture, shelfPicture } from './deskPictures.ts';
import { CLOTH_HALF_WIDTH, RIM_WIDTH } from './measures.ts';
import { arc, begoniaOutline, rectangle, roundSquare } from './outlines.ts';

/** Colors and materials of a desk skin. */
interface DeskLook {
  cloth: ClothColors;
  /** Name of the picture that is drawn on the desk's cloth. */
  art?: string;
  rim: Light;
  /** Colors of the strip on which the player's own hand stands, from its far edge to the near one. */
  shelf: readonly [far: string, middle: string, near: string];
}

export const PLAIN_DESK = 'desk_Node_default';

/** The looks of all desks. Players' desk skins have the same names as in the configuration table `itemDress`. */
const DESKS: Record<string, DeskLook> = {
  [PLAIN_DESK]: { cloth: CLOTHS.lake, rim: 'lacquer', shelf: ['#A8222A', '#7C1420', '#4A0816'] },
  desk_Node_sea: { cloth: CLOTHS.sea, rim: 'porcelain', shelf: ['#2B62B8', '#1A4186', '#0C2148'] },
  desk_Node_rouge: { cloth: CLOTHS.rouge, rim: 'night', shelf: ['#3D3A7C', '#262354', '#12102C'] },
  desk_Node_wisteria: { cloth: CLOTHS.wisteria, rim: 'night', shelf: ['#6A3FA0', '#46286E', '#221238'] },
  desk_Node_bamboo: { cloth: CLOTHS.bamboo, rim: 'jade', shelf: ['#1F8A66', '#11614A', '#06342A'] },
  // Desks of the divine beast rooms.
  staticDesk_xuanwu: {
    cloth: CLOTHS.amber,
    art: 'beast-tortoise',
    rim: 'lacquer',
    shelf: ['#8A5A1E', '#5E3A12', '#2E1A06'],
  },
  staticDesk_baihu: {
    cloth: CLOTHS.slate,
    art: 'beast-tiger',
    rim: 'porcelain',
    shelf: ['#6A7482', '#434B57', '#22272F'],
  },
  staticDesk_zhuque: {
    cloth: CLOTHS.rouge,
    art: 'beast-phoenix',
    rim: 'lacquer',
    shelf: ['#A8222A', '#7C1420', '#4A0816'],
  },
  staticDesk_qinglong: {
    cloth: CLOTHS.sea,
    art: 'beast-dragon',
    rim: 'jade',
    shelf: ['#2B62B8', '#1A4186', '#0C2148'],
  },
};

const OUTER = CLOTH_HALF_WIDTH + RIM_WIDTH;
/**
 * The textures with this mapping show the whole desk from above. Each part of the desk gets the section at its own
 * position.
 */
const deskMapping = { tiling: { x: 0.5 / OUTER, y: 0.5 / OUTER }, offset: { x: 0.5, y: 0.5 } };

registerMaterial('desk gold', { light: 'gold', picture: goldPicture, ...deskMapping });
registerMaterial('plain gold', { light: 'gold' });
registerMaterial('plain lacquer', { light: 'lacquer' });

registerSolid('desk rim', {
  outline: roundSquare(OUTER - 0.03, 0.2),
  hole: roundSquare(CLOTH_HALF_WIDTH + 0.03, 0.06),
  height: 0.05,
  bevel: 0.03,
});
registerSolid('desk bead', {
  outline: roundSquare(CLOTH_HALF_WIDTH + 0.028, 0.06),
  hole: roundSquare(CLOTH_HALF_WIDTH + 0.008, 0.05),
  height: 0.05,
  bevel: 0.008,
});
for (const [name, lineDistance] of [
  ['desk inner line', CLOTH_HALF_WIDTH + 0.052],
  ['desk outer line', OUTER - 0.03],
] as const) {
  registerSolid(name, {
    outline: roundSquare(lineDistance + 0.006, 0.12),
    hole: roundSquare(lineDistance, 0.115),
    height: 0.004,
    bevel: 0.001,
  });
}
registerSolid('desk corner', { outline: cornerOutline(), height: 0.062, bevel: 0.014 });
const FLOWER_POSITION = (OUTER + CLOTH_HALF_WIDTH + 0.016) / 2 - 0.03;
registerSolid('desk flower', {
  outline: begoniaOutline(FLOWER_POSITION, FLOWER_POSITION, 0.026),
  height: 0.008,
  bevel: 0.006,
});
registerSolid('shelf bar', { outline: rectangle(3.2, 0.012), height: 0.014, bevel: 0.004 });

/** The outline around one corner of the rim, with round ends. */
function cornerOutline() {
  const outerEdge = OUTER + 0.004;
  const innerEdge = CLOTH_HALF_WIDTH + 0.012;
  const cornerRadius = 0.2;

  // Two legs run from the corner along the rim. Their ends are half circles as wide as the rim.
  const legLength = 0.42;
  const legEnd = outerEdge - legLength;
  const middle = (outerEdge + innerEdge) / 2;
  const halfWidth = (outerEdge - innerEdge) / 2;

  return [
    ...arc(legEnd, middle, halfWidth, 1, 3),
    { x: innerEdge, y: innerEdge },
    ...arc(middle, legEnd, halfWidth, 2, 4),
    ...arc(outerEdge - cornerRadius, outerEdge - cornerRadius, cornerRadius, 0, 1),
  ];
}

/** Adds a solid part of the desk. Only the camera for `layer` draws it. */
export function addSolid(parent: Node, mesh: string, face: Material, y = 0, layer: number = LAYER.desk): Node {
  const node = parent.add(new Node(mesh).setPosition(0, y, 0));
  node.layer = layer;
  node.addComponent(MeshRenderer, { mesh, face });
  return node;
}

const clothMaterial = (name: string) => `cloth of ${name}`;

/** Applies the cloth that the player has chosen for the plain desk. */
export function coverPlainDesk(colors: ClothColors): void {
  materialOf(clothMaterial(PLAIN_DESK)).set({ picture: clothPicture(colors) });
}

function buildDesk(root: Node, name: string): void {
  addSolid(root, 'ground', materialOf(clothMaterial(name)))
    .setScale(2 * CLOTH_HALF_WIDTH, 1, 2 * CLOTH_HALF_WIDTH)
    .setRotation(0, 180, 0);
  addRim(root, name);
  addShelf(root, name);
}

/** Adds the rim with its golden lines, corners and flowers. */
function addRim(root: Node, name: string): void {
  const gold = materialOf('plain gold');
  addSolid(root, 'desk rim', materialOf(`rim of ${name}`), -0.02);
  addSolid(root, 'desk bead', gold);
  addSolid(root, 'desk inner line', gold, 0.06);
  addSolid(root, 'desk outer line', gold, 0.06);

  for (let side = 0; side < 4; side++) {
    addSolid(root, 'desk corner', materialOf('desk gold'), -0.006).rotationY = 90 * side;
    addSolid(root, 'desk flower', materialOf('plain lacquer'), 0.072).rotationY = 90 * side;
  }
}

/** Adds the strip on which the player's own hand stands, with a golden bar at both edges. */
function addShelf(root: Node, name: string): void {
  const gold = materialOf('plain gold');
  addSolid(root, 'ground', materialOf(`shelf of ${name}`), 0, LAYER.hand)
    .setPosition(0, 0, -1.5)
    .setScale(3.2, 1, 0.34)
    .setRotation(0, 180, 0);

  addSolid(root, 'shelf bar', gold, -0.006, LAYER.hand).z = -1.332;
  addSolid(root, 'shelf bar', gold, -0.004, LAYER.hand).z = -1.618;
}

for (const [name, { cloth, art, rim, shelf }] of Object.entries(DESKS)) {
  registerMaterial(clothMaterial(name), {
    picture: art ? clothWithDrawing(cloth, art) : clothPicture(cloth),
    flat: true,
  });
  registerMaterial(`rim of ${name}`, { light: rim, picture: lacquerPicture, ...deskMapping });
  registerMaterial(`shelf of ${name}`, { picture: shelfPicture(shelf), flat: true });
  registerAssets('prefab', { [`ab_effect://desk_model/${name}`]: element({}, (node) => buildDesk(node, name)) });
}
