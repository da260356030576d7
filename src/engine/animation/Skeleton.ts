import { pictureAt } from '../assets/pictures.ts';
import { Node } from '../Node.ts';
import { registerClass } from '../registry.ts';
import { Sprite } from '../widgets/Sprite.ts';
import { transformOf } from '../widgets/UITransform.ts';
import { Animated, type AnimationRow } from './Animated.ts';
import type { Figure, PartRow } from './figures.ts';

/** Name of the child that contains the figure's parts, behind all other children. */
const BODY_NAME = 'figure';

/**
 * An animated figure, which is a drawing with movable parts: `skeleton.figure = figureAt('ab_effect://po')`, then
 * `play`. Nodes that should move with a part are added to `part(name).node`.
 */
@registerClass('Skeleton')
export class Skeleton extends Animated {
  private currentFigure: Figure | null = null;
  private body: Node | null = null;

  get figure(): Figure | null {
    return this.currentFigure;
  }

  /** Shows another figure, which continues the current animation. */
  set figure(figure: Figure | null) {
    if (this.currentFigure === figure) return;

    this.currentFigure = figure;
    // Also removes a body that was copied together with the node.
    this.node.child(BODY_NAME)?.destroy();
    this.body = figure && this.addBody();
    for (const name in figure?.parts) this.part(name);
    this.renew();
  }

  /**
   * Returns a part of the figure, to color it or to show another picture in it. The part is empty if the figure has
   * none of that name.
   */
  part(name: string): Sprite {
    this.body ??= this.addBody();
    const existingPart = this.body.child(name)?.component(Sprite);
    if (existingPart) return existingPart;

    const newPart = this.body.add(new Node(name)).addComponent(Sprite);
    const row = this.currentFigure?.parts[name] ?? {};
    return applyRow(newPart, row);
  }

  private addBody(): Node {
    return this.node.add(new Node(BODY_NAME), 0);
  }

  protected override rowOf(name: string, loop: boolean): AnimationRow {
    return this.currentFigure?.animation(name, loop) ?? {};
  }

  protected override partNode(part: string): Node | null {
    return part ? (this.body?.child(part) ?? null) : this.body;
  }

  protected override resetPose(): void {
    if (!this.body) return;

    resetNode(this.body);
    const parts = this.currentFigure?.parts ?? {};
    for (const node of this.body.children) resetNode(node, parts[node.name]?.at);
  }
}

/** Moves a node to its original place, and undoes everything else that a motion may have changed. */
function resetNode(node: Node, [x, y]: readonly [number, number] = [0, 0]): void {
  node.setPosition(x, y, 0);
  node.setRotation(0, 0, 0);
  node.setScale(1);
  node.opacity = 255;
}

/** Makes a new part look as described in its row. Returns the same sprite. */
function applyRow(sprite: Sprite, { picture, at, anchor, size, color, glow }: PartRow): Sprite {
  resetNode(sprite.node, at);
  if (picture) sprite.showFull(pictureAt(picture));

  const transform = transformOf(sprite.node);
  if (size) transform.setSize(size[0], size[1]);
  if (anchor) [transform.anchorX, transform.anchorY] = anchor;
  if (color) sprite.color = color;
  if (glow) sprite.glow = true;

  return sprite;
}
