import type { Ease } from '../../engine/easing.ts';
import type { Vec3 } from '../../engine/math.ts';
import type { Node } from '../../engine/Node.ts';
import { bezier, stopTweens, tween } from '../../engine/tween.ts';
import { RefComponent } from './RefComponent.ts';

export const UI_ANI_TYPE = {
  ani_none: 0,
  ani_from_mini: 1,
  ani_from_max: 2,
  ani_from_up: 3,
  ani_from_right: 4,
} as const;
export type UI_ANI_TYPE = (typeof UI_ANI_TYPE)[keyof typeof UI_ANI_TYPE];

type Done = () => void;

const DURATION = 0.3;

/** Where `root` starts when the form opens: a scale, or an offset from its place. */
const START_POSES: Record<UI_ANI_TYPE, { scale?: number; offset?: Vec3 }> = {
  [UI_ANI_TYPE.ani_none]: {},
  [UI_ANI_TYPE.ani_from_mini]: { scale: 0 },
  [UI_ANI_TYPE.ani_from_max]: { scale: 1.2 },
  [UI_ANI_TYPE.ani_from_up]: { offset: { x: 0, y: 500, z: 0 } },
  [UI_ANI_TYPE.ani_from_right]: { offset: { x: 500, y: 0, z: 0 } },
};

/** Animates a form's `root` when the form opens and closes. */
export class MovingForm extends RefComponent {
  aniType: UI_ANI_TYPE = UI_ANI_TYPE.ani_none;
  /** The form flies into this node when it is closed with `hide(true)`. */
  hideTarget: Node | null = null;
  /** The node that is animated. The layouts of other windows may lack it. */
  declare root: Node;
  private readonly origPosition = new WeakMap<Node, Vec3>();
  /** Set while the form flies into its target. Its progress goes from 0 to 1. */
  private flight: { progress: number } | null = null;

  play_show(done: Done): void {
    this.animate(true, done);
  }

  /** Plays the closing animation. Unused so far; for windows that shrink or slide away when they close. */
  play_hide(isAnimated: boolean, done: Done): void {
    if (!isAnimated) done();
    else if (this.node.active) this.animate(false, done);
  }

  /** Scales a node from `scale` to its normal size when the form opens, and back when it closes. */
  play_scale(node: Node, scale: number, easing: Ease, seconds: number, opening = true, done: Done = () => {}): void {
    const [from, to] = opening ? [scale, 1] : [1, scale];
    stopTweens(node);
    node.setScale(from, from, 1);
    tween(node).to(seconds, { scaleX: to, scaleY: to }, { ease: easing }).call(done).start();
  }

  /** Moves a node from `offset` to its place when the form opens, and back when it closes. */
  play_move(node: Node, offset: Vec3, easing: Ease, seconds: number, opening = true, done: Done = () => {}): void {
    // The place is only read the first time. Later, the node may still be moving.
    const restPosition = this.origPosition.get(node) ?? node.position;
    this.origPosition.set(node, restPosition);

    const offsetPosition = { x: restPosition.x + offset.x, y: restPosition.y + offset.y, z: restPosition.z + offset.z };
    const [from, to] = opening ? [offsetPosition, restPosition] : [restPosition, offsetPosition];

    stopTweens(node);
    node.setPosition(from.x, from.y, from.z);
    tween(node).to(seconds, to, { ease: easing }).call(done).start();
  }

  /** Moves `root` along a curve into the node `hideTarget`, while it shrinks. */
  specialHide(done: Done): void {
    const { root, hideTarget: target } = this;
    const isTargetVisible = target?.isValid && target.activeInTree;
    if (!this.node.active || !root || !isTargetVisible) {
      done();
      return;
    }

    stopTweens(root);
    this.resetRoot();

    // At first, the form moves sideways rather than up or down.
    const start = { x: 0, y: 0, z: 0 };
    const end = root.parent!.toLocal(target.worldPosition);
    const curve = bezier(start, { x: 0.6 * end.x, y: 0.1 * end.y, z: 0 }, end);

    const flight = { progress: 0 };
    const step = () => {
      const { x, y } = curve(flight.progress);
      root.setPosition(x, y).setScale(1 - flight.progress);
    };
    const finish = () => {
      this.flight = null;
      if (this.isValid) done();
      this.resetRoot();
    };

    this.flight = flight;
    tween(flight).to(DURATION, { progress: 1 }, { ease: 'easeOut', step }).call(finish).start();
  }

  /** Ends the flight at once, for example if the form is shown again meanwhile. */
  protected endFlight(): void {
    if (!this.flight) return;
    stopTweens(this.flight);
    this.flight = null;
    this.resetRoot();
  }

  /** Puts `root` back to where the flight has started. */
  private resetRoot(): void {
    this.root.setPosition(0, 0, 0).setScale(1);
  }

  /** Plays the animation that `aniType` names, forwards or backwards. */
  private animate(opening: boolean, done: Done): void {
    const easing = opening ? 'backOut' : 'backIn';
    const { scale, offset } = START_POSES[this.aniType];
    if (scale !== undefined) this.play_scale(this.root, scale, easing, DURATION, opening, done);
    else if (offset) this.play_move(this.root, offset, easing, DURATION, opening, done);
    else done();
  }
}
