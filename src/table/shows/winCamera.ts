import { Clip } from '../../engine/animation/Clip.ts';
import { Component } from '../../engine/Component.ts';
import { Node } from '../../engine/Node.ts';
import { Camera } from '../../engine/space/Camera.ts';
import { AniEvent } from '../../ui/delegate/AniEvent.ts';
import { LAYER } from '../tiles/TilePictures.ts';

/**
 * The camera that films winning hands. Its node is the middle of the table, which turns towards the filmed player. It is
 * only active while a hand is filmed.
 */
export class WinCamera extends Component {
  /** Where the camera starts to move. */
  startNode!: Node;
  camera!: Camera;
  /** Moves the camera. */
  clip!: Clip;
  /** Forwards the events of the clip. */
  events!: AniEvent;
}

/** Adds the camera that films winning hands. It is inactive until its node is activated. */
export function addWinCamera(root: Node): void {
  const center = root.add(new Node('camera_root')).add(new Node('center'));
  center.active = false;
  const startNode = center.add(new Node('offset'));
  const eye = startNode.add(new Node('ani camera'));
  center.addComponent(WinCamera, {
    startNode,
    camera: eye.addComponent(Camera, { mask: LAYER.desk | LAYER.hand, near: 0.05, far: 12, order: 2, fov: 33 }),
    clip: eye.addComponent(Clip),
    events: eye.addComponent(AniEvent),
  });
}
