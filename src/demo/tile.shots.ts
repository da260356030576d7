import { app } from '../engine/app.ts';
import { Node } from '../engine/Node.ts';
import { cameraPicture } from '../engine/Picture.ts';
import { Camera } from '../engine/space/Camera.ts';
import { image } from '../ui/kit/elements/basic.ts';
import { panel } from '../ui/kit/elements/surfaces.ts';
import { make } from '../ui/kit/layout.ts';
import { turningTile } from './tile.ts';

/** The tile once more, drawn into a picture that stands in a window. */
function tileInPicture(): void {
  turningTile(app.scene.root);
  const target = cameraPicture('demo camera', 300, 300);
  const eye = app.scene.root.find('space')!.add(new Node('eye').setPosition(0, 0, 1.6));
  eye.addComponent(Camera, { fov: 22, target });
  const window = panel(
    { at: [380, 0], size: [420, 420], title: '画中画' },
    { picture: image(target, { at: [0, -30] }) },
  );
  make(window, 'window', app.scene.canvas);
}

export const shots = { tile: () => turningTile(app.scene.root), tileInPicture };
