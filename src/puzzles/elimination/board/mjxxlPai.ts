import { pictureAt } from '../../../engine/assets/pictures.ts';
import type { Node } from '../../../engine/Node.ts';
import { stopTweens, type Tween, tween } from '../../../engine/tween.ts';
import { Sprite } from '../../../engine/widgets/Sprite.ts';
import { FLAT_TILES, flatTile, tileSprites } from '../../../ui/kit/elements/tiles.ts';
import { buildNode } from '../../../ui/kit/layout.ts';
import { isWild } from '../rules/tiles.ts';

export const WIDTH = 66;
export const HEIGHT = 90;

const HALF_TURN_SECONDS = 0.1;
const TINTS = { plain: '#ffffff', chosen: '#FFE27A', grey: '#8C93A8' } as const;

/** Position and size of a tile. */
export interface Place {
  x: number;
  y: number;
  scale: number;
}

/** One tile on the screen, in the grid or in the hand. */
export class mjxxlPai {
  readonly node: Node;
  private readonly body: Sprite;
  private readonly face: Sprite;
  private readonly mark: Sprite;
  private isChosen = false;
  private isGrey = false;

  constructor(parent: Node) {
    this.node = buildNode(flatTile(WIDTH), 'mjxxlPai', parent);
    this.body = this.node.component(Sprite)!;
    const { face, mark } = tileSprites(this.node);
    this.face = face;
    this.mark = mark;
  }

  /** Shows the tile's face. A wild tile in the hand shows the tile it stands for. */
  setVal(value: number, isMarked = isWild(value)): void {
    this.body.picture = pictureAt(`${FLAT_TILES}/bg`);
    this.face.picture = pictureAt(`${FLAT_TILES}/${value}`);
    this.mark.picture = isMarked ? pictureAt('art://tiles/mark-lai') : null;
  }

  setPaiBack(): void {
    this.body.picture = pictureAt(`${FLAT_TILES}/bg_bk`);
    this.face.picture = this.mark.picture = null;
  }

  setSelect(on: boolean): void {
    if (this.isChosen === on) return;

    this.isChosen = on;
    this.tint();
    stopTweens(this.face);
    this.node.angle = 0;
    if (!on) return;

    // This tween runs on the face and not on the node, because the node's own tweens move the tile.
    const shake = (turn: number) => {
      this.node.angle = 2.5 * Math.sin(turn);
    };

    tween(this.face)
      .count(0.4, 0, 2 * Math.PI, shake)
      .forever()
      .start();
  }

  setGray(on: boolean): void {
    this.isGrey = on;
    this.tint();
  }

  /** Tints the tile. Its face is only tinted if the tile is gray. */
  private tint(): void {
    const unselectedTint = this.isGrey ? TINTS.grey : TINTS.plain;
    const bodyTint = this.isChosen ? TINTS.chosen : unselectedTint;
    this.body.color = bodyTint;
    this.face.color = this.isGrey ? bodyTint : TINTS.plain;
  }

  placeAt({ x, y, scale }: Place): void {
    stopTweens(this.node);
    this.node.setPosition(x, y).setScale(scale);
    this.node.opacity = 255;
    this.node.active = true;
  }

  /** Moves the tile to a place and stops any other movement. */
  moveTo({ x, y, scale }: Place): void {
    const { node } = this;
    stopTweens(node);
    const isInPlace = node.x === x && node.y === y && node.scaleX === scale && node.opacity === 255;
    if (isInPlace) return;
    tween(node).to(0.2, { x, y, scale, opacity: 255 }, { ease: 'sineOut' }).start();
  }

  /** Turns the tile over. Halfway, `showOtherSide` sets the picture of its other side. */
  turn(showOtherSide: () => void, delay = 0): Tween<Node> {
    const { scaleX } = this.node;
    return tween(this.node)
      .delay(delay)
      .to(HALF_TURN_SECONDS, { scaleX: 0 }, { ease: 'sineIn' })
      .call(showOtherSide)
      .to(HALF_TURN_SECONDS, { scaleX }, { ease: 'sineOut' });
  }

  hide(): void {
    stopTweens(this.node);
    this.setSelect(false);
    this.setGray(false);
    this.node.active = false;
  }
}
