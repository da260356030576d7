import { Component } from '../../engine/Component.ts';
import type { Node } from '../../engine/Node.ts';
import { cameraPicture } from '../../engine/Picture.ts';
import { registerClass } from '../../engine/registry.ts';
import type { Camera } from '../../engine/space/Camera.ts';
import type { Sprite } from '../../engine/widgets/Sprite.ts';

declare module '../../ui/kit/layout.ts' {
  interface Kinds {
    CModelTurntable: CModelTurntable;
  }
}

const PICTURE_SIZE = 512;
/** Rotation speed, in degrees per second. */
const TURN_SPEED = 12;

/** Slowly turns a model in front of a camera, whose picture is shown in a window. */
@registerClass('CModelTurntable')
export class CModelTurntable extends Component {
  previewNode: Node | null = null;
  modelSprite: Sprite | null = null;
  camera: Camera | null = null;

  override start(): void {
    const target = cameraPicture('turntable', PICTURE_SIZE, PICTURE_SIZE);
    this.camera?.assign({ target });
    this.modelSprite?.assign({ picture: target });
  }

  override lateUpdate(seconds: number): void {
    if (this.previewNode) this.previewNode.rotationY -= TURN_SPEED * seconds;
  }
}
