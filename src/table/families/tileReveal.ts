import { stopTweens, tween } from '../../engine/tween.ts';
import { sizeOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { group, image, screen, text } from '../../ui/kit/elements/basic.ts';
import { night } from '../../ui/kit/elements/surfaces.ts';
import { flatTile } from '../../ui/kit/elements/tiles.ts';
import { make } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { showFlatTile } from '../screens/flatTiles.ts';
import { ofOneHand } from './ofOneHand.ts';

/** A flat tile is so much higher than wide. */
const HIGH = 1.36;
const SPACE = 20;
const EDGE = 30;
const CAPTION = 56;
/** So many lie in one row; more are parted into rows of the same length. */
const [ROW, LONGEST] = [3, 7];

export const revealLayout = screen({
  'ground@': night({ at: [0, 40], size: [10, 10] }, {}),
  'tiles@': group({ at: [0, 40] }, {}),
  'caption@Label': text('', { fontSize: 40, weight: 900, color: INK.sum }),
});

export interface RevealOptions {
  /** Seconds between two tiles; with 0 all turn at once. */
  gap?: number;
  /** Seconds for which the last one is seen; then the window goes, unless it stays until the hand is over. */
  seen?: number;
  stays?: boolean;
  /** What is said of so many hits. */
  caption?(hits: number): string;
  /** The width of a tile. */
  size?: number;
}

/** Covered tiles that turn over before everybody's eyes, and count where they hit: birds, horses, opened tiles. */
export class TileReveal extends ofOneHand(formOf(revealLayout)) {
  protected readonly options: RevealOptions = {};

  async reveal(tiles: readonly { value: number; isHit?: boolean }[]): Promise<void> {
    const { gap = 0.3, seen = 1, stays = false, caption = () => '', size = 90 } = this.options;
    this.tiles.removeChildren();
    const nodes = this.place(tiles.length, size).map((at) => make(flatTile(size, { at }), 'tile', this.tiles));
    for (const node of nodes) showFlatTile(node, 0);
    let hits = 0;
    this.caption.text = caption(hits);
    for (const [at, { value, isHit }] of tiles.entries()) {
      const node = nodes[at]!;
      stopTweens(node);
      tween(node)
        .to(0.1, { scale: 0 })
        .call(() => showFlatTile(node, value))
        .to(0.1, { scale: 1 })
        .start();
      hub.AudioHelper.Self?.playClip(AudioName.pai_select);
      if (isHit) {
        make(
          image('art://tiles/mark-hit', { at: [0.31 * size, 0.49 * size], size: [size / 2, size / 2] }),
          'hit',
          node,
        );
        this.caption.text = caption(++hits);
      }
      if (gap) await this.wait(gap);
    }
    await this.wait(seen);
    if (!stays) this.hide();
  }

  /** The middle of each tile; the ground is as large as all together, with what is said above them. */
  private place(count: number, size: number): [x: number, y: number][] {
    const rows = count > ROW ? Math.max(2, Math.ceil(count / LONGEST)) : 1;
    const columns = Math.ceil(count / rows);
    const [stepX, stepY] = [size + SPACE, size * HIGH + SPACE];
    const [width, height] = [columns * stepX - SPACE, rows * stepY - SPACE];
    const above = this.options.caption ? CAPTION : 0;
    Object.assign(sizeOf(this.ground), { width: width + 2 * EDGE, height: height + 2 * EDGE + above });
    this.ground.y = this.tiles.y + above / 2;
    this.caption.node.y = this.tiles.y + height / 2 + EDGE;
    return Array.from({ length: count }, (_, at) => [
      ((at % columns) - (columns - 1) / 2) * stepX,
      ((rows - 1) / 2 - Math.floor(at / columns)) * stepY,
    ]);
  }
}

export const tileReveal = (options: RevealOptions): typeof TileReveal =>
  class extends TileReveal {
    protected override readonly options = options;
  };
