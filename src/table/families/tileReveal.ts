import { stopTweens, tween } from '../../engine/tween.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { dim, image, screen, text } from '../../ui/kit/elements/basic.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { flatTile } from '../../ui/kit/elements/tiles.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { showFlatTile } from '../screens/flatTiles.ts';
import type { MarkName } from '../tiles/looks.ts';
import { closesAfterHand } from './closesAfterHand.ts';

/** Height of a flat tile in relation to its width. */
const HEIGHT_RATIO = 1.37;
const TILE_GAP = 20;
const CENTER_Y = 30;
/** Maximum number of tiles in a line. More tiles are spread evenly over several lines. */
const MAX_COLUMNS = 5;

const revealParts = {
  'box@': darkPanel({ at: [0, CENTER_Y] }, {}),
  'caption@Label': text('', { fontSize: 44, weight: 900, color: INK.sum, outline: '#5A1A08', outlineWidth: 9 }),
};
export const revealLayout = screen(revealParts);
/** Like `revealLayout`, but with light behind the tiles and with the table darkened. */
export const litRevealLayout = screen({
  dark: dim(0.56),
  rays: image('art://light-rays', { at: [0, CENTER_Y], size: [900, 900], glow: true }),
  ...revealParts,
});

export interface RevealOptions {
  /** Seconds between two tiles. With 0, all turn at once. */
  gap?: number;
  /** How long the last tile is shown, in seconds. Then the window closes, unless it stays until the end of the hand. */
  seen?: number;
  staysOpen?: boolean;
  /** The text for this number of hits. */
  caption?(hits: number): string;
  /** The width of a tile. */
  size?: number;
  /** Maximum number of tiles in a line, if it differs from the usual one. */
  line?: number;
}

/** Face-down tiles that turn over for everybody to see, and count if they hit: birds, horses, opened tiles. */
export class TileReveal extends closesAfterHand(formOf(revealLayout)) {
  protected readonly options: RevealOptions = {};

  async reveal(tiles: readonly { value: number; isHit?: boolean; mark?: MarkName }[]): Promise<void> {
    const { gap = 0.3, seen = 1, staysOpen = false, caption = () => '', size = 90 } = this.options;
    this.box.removeChildren();
    const nodes = this.layOutTiles(tiles.length, size).map((at) => buildNode(flatTile(size, { at }), 'tile', this.box));
    for (const node of nodes) showFlatTile(node, 0);
    await this.animateBox();
    let hits = 0;
    this.caption.text = caption(hits);
    for (const [at, { value, isHit, mark }] of tiles.entries()) {
      const node = nodes[at]!;
      stopTweens(node);
      tween(node)
        .to(0.1, { scale: 0 })
        .call(() => showFlatTile(node, value, mark))
        .to(0.1, { scale: 1 })
        .start();
      hub.AudioHelper.Self?.playClip(AudioName.pai_select);
      if (isHit) {
        const corner = { at: [size * 0.31, size * 0.49], size: [size * 0.45, size * 0.45] } as const;
        buildNode(image('art://tiles/mark-hit', corner), 'hit', node);
        this.caption.text = caption(++hits);
      }
      if (gap) await this.wait(gap);
    }
    await this.wait(seen);
    if (!staysOpen) this.hide();
  }

  /** Runs before the first tile turns. Can be overridden to animate the box. */
  protected async animateBox(): Promise<void> {}

  /** Returns the centre of each tile, and resizes the box to fit them. */
  private layOutTiles(count: number, size: number): [x: number, y: number][] {
    const lines = Math.ceil(count / (this.options.line ?? MAX_COLUMNS));
    const columns = Math.ceil(count / lines);
    const [stepX, stepY] = [size + TILE_GAP, size * HEIGHT_RATIO + TILE_GAP];
    transformOf(this.box).setSize(columns * stepX + TILE_GAP, lines * stepY + TILE_GAP);
    this.caption.node.y = CENTER_Y + (lines * stepY) / 2 + 40;
    return Array.from({ length: count }, (_, at) => [
      ((at % columns) - (columns - 1) / 2) * stepX,
      ((lines - 1) / 2 - Math.floor(at / columns)) * stepY,
    ]);
  }
}

export const tileReveal = (options: RevealOptions): typeof TileReveal =>
  class extends TileReveal {
    protected override readonly options = options;
  };
