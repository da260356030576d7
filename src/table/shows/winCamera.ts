import { Clip } from '../../engine/animation/Clip.ts';
import { Node } from '../../engine/Node.ts';
import { Camera } from '../../engine/space/Camera.ts';
import { AniEvent } from '../../ui/delegate/AniEvent.ts';
import { LAYER } from '../tiles/TilePictures.ts';

/** Adds the camera that films winning hands. It is inactive until its center node is activated. */
export function addWinCamera(root: Node): void {
  const center = root.add(new Node('camera_root')).add(new Node('center'));
  center.active = false;
  const eye = center.add(new Node('offset')).add(new Node('ani camera'));
  eye.addComponent(Camera, { mask: LAYER.desk | LAYER.hand, near: 0.05, far: 12, order: 2, fov: 33 });
  eye.addComponent(Clip);
  eye.addComponent(AniEvent);
}
