import { app } from '../engine/app.ts';
import { Node } from '../engine/Node.ts';
import { cameraPicture } from '../engine/Picture.ts';
import { Camera } from '../engine/space/Camera.ts';
import { registerMaterial } from '../engine/space/Material.ts';
import { MeshRenderer } from '../engine/space/MeshRenderer.ts';
import { tween } from '../engine/tween.ts';
import { backMaterial, faceCell, tableFace } from '../table/tileFaces.ts';
import { image } from '../ui/kit/elements/basic.ts';
import { panel } from '../ui/kit/elements/surfaces.ts';
import { buildNode } from '../ui/kit/layout.ts';

/** Layers of the scene, as bits: the tile, and the board that shows a picture of it. */
const [TILE, BOARD] = [1, 2];

/** Shows a mahjong tile behind the interface. Returns the node that turns it. */
function showTile(): Node {
  const space = app.scene.root.add(new Node('space'));
  space.add(new Node('camera').setPosition(0, 0.25, 2).setRotation(-7, 0, 0)).addComponent(Camera, {
    fov: 20,
    color: '#2E2A66',
    mask: TILE | BOARD,
  });

  const holder = space.add(new Node('holder').setRotation(0, -30, 0));
  // Upright, with the face to the front.
  const tile = holder.add(new Node('tile').setRotation(-90, 0, 0));
  tile.addComponent(MeshRenderer, { mesh: 'tile', face: tableFace, back: backMaterial, cell: faceCell(10) });

  return holder;
}

/** Shows the tile two more times, in a picture that a camera draws: on a board in the scene, and in a window. */
function tileInPicture(): void {
  const space = showTile().parent!;

  const target = cameraPicture('demo camera', 300, 300);
  const eye = space.add(new Node('eye').setPosition(0, 0, 1.6));
  eye.addComponent(Camera, { fov: 22, target, mask: TILE });

  const board = space.add(new Node('board').setPosition(-0.42, 0, 0).setRotation(90, 0, 0).setScale(0.4));
  board.layer = BOARD;
  board.addComponent(MeshRenderer, {
    mesh: 'ground',
    face: registerMaterial('demo board', { picture: target, flat: true }),
  });

  const window = panel(
    { at: [380, 0], size: [420, 420], title: '画中画' },
    { picture: image(target, { at: [0, -30] }) },
  );
  buildNode(window, 'window', app.scene.canvas);
}

export const shots = {
  tile: () => tween(showTile()).by(8, { rotationY: 360 }).forever().start(),
  tileInPicture,
};
