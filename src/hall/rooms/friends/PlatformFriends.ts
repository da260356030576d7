import { Component } from '../../../engine/Component.ts';
import { Sprite } from '../../../engine/widgets/Sprite.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { platform } from '../../../net/miniGame/platform.ts';
import { pictureOf } from '../../main/debug/MiniContextView.ts';

/** Length of the canvas's longer side, in pixels. */
const CANVAS_LENGTH = 513;

/** Shows the canvas on which the mini-game platform draws the player's friends. Elsewhere, it shows nothing. */
export class PlatformFriends extends Component {
  private canvas?: HTMLCanvasElement;

  /** Gives the canvas the proportions of the node. */
  override onEnable(): void {
    this.canvas = platform()?.getOpenDataContext().canvas;
    if (!this.canvas) return;

    const { width, height } = transformOf(this.node);
    const scale = CANVAS_LENGTH / Math.max(width, height);
    this.canvas.width = width * scale;
    this.canvas.height = height * scale;
  }

  override update(): void {
    if (this.canvas) this.node.ensureComponent(Sprite).picture = pictureOf(this.canvas);
  }
}
