import { app } from '../engine/app.ts';
import { Node } from '../engine/Node.ts';
import { cameraPicture } from '../engine/Picture.ts';
import { Camera } from '../engine/space/Camera.ts';
import { MeshRenderer } from '../engine/space/MeshRenderer.ts';
import { tween } from '../engine/tween.ts';
import { faceCell, handFace, jadeBack } from '../table/tileFaces.ts';
import { image } from '../ui/kit/elements/basic.ts';
import { panel } from '../ui/kit/elements/surfaces.ts';
import { make } from '../ui/kit/layout.ts';

const TILES = [5, 6, 10, 24, 36];

/** Large mahjong tiles that turn behind the interface. */
function turningTiles(): void {
  const space = app.scene.root.add(new Node('space'));
  space.add(new Node('camera').setPosition(0, 0, 3.4)).addComponent(Camera, { fov: 20, color: '#2E2A66' });
  TILES.forEach((value, i) => {
    const holder = space.add(new Node(`${value}`).setPosition((i - 2) * 0.36, 0).setRotation(12, 90 - i * 50, 0));
    // Upright, with the face to the front.
    const tile = holder.add(new Node('tile').setRotation(-90, 0, 0));
    tile.addComponent(MeshRenderer, { mesh: 'tile', face: handFace, back: jadeBack, cell: faceCell(value) });
    tween(holder).by(8, { rotationY: 360 }).forever().start();
  });
}

/** One of them drawn into a picture that stands in a window. */
function tileInPicture(): void {
  turningTiles();
  const target = cameraPicture('demo camera', 300, 300);
  const eye = app.scene.root.find('space')!.add(new Node('eye').setPosition(0.36, 0, 1.6));
  eye.addComponent(Camera, { fov: 22, target });
  const window = panel({ size: [420, 420], title: '画中画' }, { picture: image(target, { at: [0, -30] }) });
  make(window, 'window', app.scene.canvas);
}

export const shots = { tile: turningTiles, tileInPicture };
