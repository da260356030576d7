import { pictureAt } from '../../../engine/assets/pictures.ts';
import { Node } from '../../../engine/Node.ts';
import type { Picture } from '../../../engine/Picture.ts';
import { stopTweens, type Tween, tween } from '../../../engine/tween.ts';
import { Sprite } from '../../../engine/widgets/Sprite.ts';
import { image } from '../../../ui/kit/elements/basic.ts';
import { FLAT_TILES, flatTile, showTileFace } from '../../../ui/kit/elements/tiles.ts';
import { buildNode } from '../../../ui/kit/layout.ts';
import type { Tile } from '../rules/Game.ts';

export const TILE_SIZE = [58, 79] as const;
const HALF_TURN_SECONDS = 0.11;
const HIGHLIGHT_COLOR = '#FFE98A';
const CENTRE = { at: [0, 0] } as const;

type Face = Pick<Tile, 'value' | 'isUp' | 'isLooked'>;

/** One tile of the make-ten game, face up or face down. */
export class TileView {
  readonly node: Node;
  private readonly body: Sprite;
  private readonly face: Sprite;
  /**
   * Small picture of the tile's face on its back, for a tile that the player has revealed with a prop (a helping item).
   * Created when it is first needed.
   */
  private peek: Node | null = null;
  private isHighlighted = false;
  private finishMove: () => void = () => {};

  constructor(parent: Node) {
    this.node = parent.add(new Node('tile'));
    this.body = buildNode(image(null, { size: TILE_SIZE }), 'body', this.node).component(Sprite)!;
    this.face = buildNode(image(null, { ...CENTRE, size: TILE_SIZE }), 'face', this.node).component(Sprite)!;
  }

  /** Starts a movement of the tile. The promise resolves when the movement has ended or was interrupted. */
  animate(move: Tween<Node>): Promise<void> {
    this.stopMove();
    return new Promise((resolve) => {
      this.finishMove = resolve;
      move.call(resolve).start();
    });
  }

  private stopMove(): void {
    stopTweens(this.node);
    this.finishMove();
  }

  /** Shows the tile in its current state and stops all of its animations. */
  showTile(tile: Face, back: Picture): void {
    this.node.active = true;
    this.node.opacity = 255;
    this.setHighlighted(false);
    this.finishAnimation(tile, back);
  }

  /** Ends any animation that is still running and shows the tile in its final state. */
  finishAnimation(tile: Face, back: Picture): void {
    this.stopMove();
    this.node.setScale(1);
    this.drawSides(tile, back);
  }

  private drawSides({ value, isUp, isLooked }: Face, back: Picture): void {
    this.body.picture = isUp ? pictureAt(`${FLAT_TILES}/bg`) : back;
    this.face.picture = isUp ? pictureAt(`${FLAT_TILES}/${value}`) : null;
    this.showPeek(!isUp && isLooked ? value : 0);
  }

  /** Shows a small picture of a tile's face on its back. The value 0 hides it. */
  private showPeek(value: number): void {
    if (!value) {
      if (this.peek) this.peek.active = false;
      return;
    }

    this.peek ??= buildNode(flatTile(TILE_SIZE[0], { at: [0, 2], scale: 0.7 }), 'peek', this.node);
    showTileFace(this.peek, value);
    this.peek.active = true;
  }

  /** Turns the tile over. Its new face or back appears halfway. */
  turnOver(tile: Face, back: Picture, delay = 0): Promise<void> {
    const snapshot = { ...tile };
    return this.animate(
      tween(this.node)
        .delay(delay)
        .to(HALF_TURN_SECONDS, { scaleX: 0 }, { ease: 'sineIn' })
        .call(() => this.drawSides(snapshot, back))
        .to(HALF_TURN_SECONDS, { scaleX: 1 }, { ease: 'sineOut' }),
    );
  }

  /** Moves a magnifying glass over the tile, which reveals its face. */
  async animateLook(tile: Tile, back: Picture): Promise<void> {
    // This also shows the small picture of the tile's face, which fades in while the glass moves.
    this.drawSides(tile, back);
    this.peek!.opacity = 0;
    tween(this.peek!).to(0.5, { opacity: 255 }).start();

    const glass = buildNode(image('art://item-look', { at: [0, 20], size: [62, 62] }), 'glass', this.node);
    await tween(glass).to(0.5, { y: -20 }, { ease: 'sineIn' }).ended();
    glass.destroy();
  }

  setHighlighted(isOn: boolean): void {
    if (this.isHighlighted === isOn) return;

    this.isHighlighted = isOn;
    this.body.color = isOn ? HIGHLIGHT_COLOR : '#ffffff';
    stopTweens(this.body);
    this.node.angle = 0;

    // The tween runs on the body and not on the node, because the node's own tweens move the tile.
    if (isOn) {
      const shake = (value: number) => {
        if (this.node.isValid) this.node.angle = value;
      };
      tween(this.body)
        .count(0.1, 0, 2.5, shake)
        .count(0.2, 2.5, -2.5, shake)
        .count(0.1, -2.5, 0, shake)
        .forever()
        .start();
    }
  }

  hide(): void {
    this.stopMove();
    this.setHighlighted(false);
    this.node.active = false;
  }
}
