import { Clip } from '../../engine/animation/Clip.ts';
import { Node } from '../../engine/Node.ts';
import { Camera } from '../../engine/space/Camera.ts';
import { AniEvent } from '../../ui/delegate/AniEvent.ts';
import { LAYER } from '../tiles/TilePictures.ts';

/** The camera that films winning hands. */
export interface WinCamera {
  /** The middle of the table, which turns towards the filmed player. Only active while a hand is filmed. */
  center: Node;
  /** Where the camera starts to move. */
  start: Node;
  camera: Camera;
  /** Moves the camera. */
  clip: Clip;
  /** Forwards the events of the clip. */
  events: AniEvent;
}

/** Adds the camera that films winning hands. It is inactive until its center node is activated. */
export function addWinCamera(root: Node): void {
  const center = root.add(new Node('camera_root')).add(new Node('center'));
  center.active = false;
  const eye = center.add(new Node('offset')).add(new Node('ani camera'));
  eye.addComponent(Camera, { mask: LAYER.desk | LAYER.hand, near: 0.05, far: 12, order: 2, fov: 33 });
  eye.addComponent(Clip);
  eye.addComponent(AniEvent);
}

/** Returns null at tables without this camera. */
export function findWinCamera(root: Node): WinCamera | null {
  const center = root.find('camera_root/center');
  if (!center) return null;

  const start = center.child('offset')!;
  const eye = start.child('ani camera')!;
  return {
    center,
    start,
    camera: eye.ensureComponent(Camera),
    clip: eye.ensureComponent(Clip),
    events: eye.ensureComponent(AniEvent),
  };
}
