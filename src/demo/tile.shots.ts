import { app } from '../engine/app.ts';
import { Node } from '../engine/Node.ts';
import { cameraPicture } from '../engine/Picture.ts';
import { Camera } from '../engine/space/Camera.ts';
import { MeshRenderer } from '../engine/space/MeshRenderer.ts';
import { tween } from '../engine/tween.ts';
import { backMaterial, faceCell, tableFace } from '../table/tileFaces.ts';
import { image } from '../ui/kit/elements/basic.ts';
import { panel } from '../ui/kit/elements/surfaces.ts';
import { buildNode } from '../ui/kit/layout.ts';

/** Shows a mahjong tile that turns behind the interface. */
function turningTile(): void {
  const space = app.scene.root.add(new Node('space'));
  space.add(new Node('camera').setPosition(0, 0.25, 2).setRotation(-7, 0, 0)).addComponent(Camera, {
    fov: 20,
    color: '#2E2A66',
  });

  const holder = space.add(new Node('holder').setRotation(0, -60, 0));
  // Upright, with the face to the front.
  const tile = holder.add(new Node('tile').setRotation(-90, 0, 0));

  tile.addComponent(MeshRenderer, { mesh: 'tile', face: tableFace, back: backMaterial, cell: faceCell(10) });
  tween(holder).by(8, { rotationY: 360 }).forever().start();
}

/** Shows the tile a second time, drawn into a picture in a window. */
function tileInPicture(): void {
  turningTile();

  const target = cameraPicture('demo camera', 300, 300);
  const eye = app.scene.root.find('space')!.add(new Node('eye').setPosition(0, 0, 1.6));
  eye.addComponent(Camera, { fov: 22, target });

  const window = panel(
    { at: [380, 0], size: [420, 420], title: '画中画' },
    { picture: image(target, { at: [0, -30] }) },
  );
  buildNode(window, 'window', app.scene.canvas);
}

export const shots = { tile: turningTile, tileInPicture };
