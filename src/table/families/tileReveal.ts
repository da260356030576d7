import type { Node } from '../../engine/Node.ts';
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
const MAX_COLUMNS = 3;
/** How long the player sees that none of the tiles is a hit before all of them count, in seconds. */
const ALL_COUNT_DELAY = 1.5;

const revealParts = {
  'box@': darkPanel({ at: [0, CENTER_Y] }, {}),
  'caption@Label': text('', { fontSize: 44, weight: 900, color: INK.sum, outline: '#5A1A08', outlineWidth: 9 }),
};
export const revealLayout = screen(revealParts);
/** Layout of a window that reveals tiles, with light behind them and with the table darkened. */
export const litRevealLayout = screen({
  dark: dim(0.56),
  rays: image('art://light-rays', { at: [0, CENTER_Y], size: [900, 900], glow: true }),
  ...revealParts,
});

export interface RevealOptions {
  /** Delay between two tiles that turn over, in seconds. With 0, all turn at once. */
  interval?: number;
  /** How long the last tile is shown, in seconds. Then the window closes, unless `staysOpen` is set. */
  lastTileSeconds?: number;
  staysOpen?: boolean;
  /** Returns the text above the tiles. `hits` is the number of turned tiles that count for the score. */
  caption?(hits: number): string;
  /** Width of each tile that is revealed. */
  tileWidth?: number;
  /** Maximum number of revealed tiles in a line, if it differs from the usual one. */
  tilesPerLine?: number;
}

interface RevealedTile {
  value: number;
  /** Whether the revealed tile counts for the score. It then gets a mark. */
  isHit?: boolean;
  mark?: MarkName;
}

/** Turns a face-down tile over: it shrinks to nothing, and grows again after `showFace` has been called. */
function turnOver(tileNode: Node, showFace: () => void): void {
  stopTweens(tileNode);
  tween(tileNode).to(0.1, { scale: 0 }).call(showFace).to(0.1, { scale: 1 }).start();
  hub.AudioHelper.Self?.playClip(AudioName.pai_select);
}

/** Window that turns over face-down tiles and marks those that count for the score. */
export class TileReveal extends closesAfterHand(formOf(revealLayout)) {
  protected readonly options: RevealOptions = {};

  /**
   * Turns over one tile after the other. Each hit gets a mark and updates the caption. If `doAllCount` is set, all tiles
   * get a mark in the end although none of them is a hit.
   */
  async reveal(tiles: readonly RevealedTile[], doAllCount = false): Promise<void> {
    const { interval = 0.3, lastTileSeconds = 1, staysOpen = false, caption = () => '' } = this.options;
    const tileNodes = this.addCoveredTiles(tiles.length);
    await this.animateBox();

    let hits = 0;
    this.caption.text = caption(hits);

    for (const [index, { value, mark, isHit }] of tiles.entries()) {
      const tileNode = tileNodes[index]!;
      turnOver(tileNode, () => {
        showFlatTile(tileNode, value, mark);
        if (!isHit) return;

        hits++;
        this.addHitMark(tileNode);
        this.caption.text = caption(hits);
      });

      if (interval) await this.wait(interval);
    }

    if (doAllCount) {
      await this.wait(ALL_COUNT_DELAY);
      for (const tileNode of tileNodes) this.addHitMark(tileNode);
      this.caption.text = caption(tiles.length);
    }

    await this.wait(lastTileSeconds);
    if (!staysOpen) this.hide();
  }

  private addCoveredTiles(count: number): Node[] {
    this.box.removeChildren();
    const positions = this.layOutTiles(count);
    const tileNodes = positions.map((at) => buildNode(flatTile(this.tileWidth, { at }), 'tile', this.box));
    for (const tileNode of tileNodes) showFlatTile(tileNode, 0);
    return tileNodes;
  }

  private get tileWidth(): number {
    return this.options.tileWidth ?? 90;
  }

  /** Marks a revealed tile that counts for the score, at its upper right corner. */
  private addHitMark(tileNode: Node): void {
    const width = this.tileWidth;
    const corner = { at: [width * 0.31, width * 0.49], size: [width * 0.45, width * 0.45] } as const;
    buildNode(image('art://tiles/mark-hit', corner), 'hit', tileNode);
  }

  /** Runs before the first tile is revealed. Can be overridden to animate the box with the tiles. */
  protected async animateBox(): Promise<void> {}

  /** Returns the center of each tile to reveal, and resizes the box to fit the tiles. */
  private layOutTiles(count: number): [x: number, y: number][] {
    const lines = Math.ceil(count / (this.options.tilesPerLine ?? MAX_COLUMNS));
    const columns = Math.ceil(count / lines);

    // Distances between the centers of neighboring tiles.
    const stepX = this.tileWidth + TILE_GAP;
    const stepY = this.tileWidth * HEIGHT_RATIO + TILE_GAP;

    transformOf(this.box).setSize(columns * stepX + TILE_GAP, lines * stepY + TILE_GAP);
    this.caption.node.y = CENTER_Y + (lines * stepY) / 2 + 40;

    // The lines are filled from left to right and from top to bottom, around the middle of the box.
    const [middleColumn, middleLine] = [(columns - 1) / 2, (lines - 1) / 2];
    const centers: [x: number, y: number][] = [];
    for (let index = 0; index < count; index++) {
      const column = index % columns;
      const line = Math.floor(index / columns);
      centers.push([(column - middleColumn) * stepX, (middleLine - line) * stepY]);
    }

    return centers;
  }
}

export const tileReveal = (options: RevealOptions): typeof TileReveal =>
  class extends TileReveal {
    protected override readonly options = options;
  };
