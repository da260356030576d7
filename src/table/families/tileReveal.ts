import { stopTweens, tween } from '../../engine/tween.ts';
import { sizeOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { image, screen, text } from '../../ui/kit/elements/basic.ts';
import { live } from '../../ui/kit/elements/rows.ts';
import { night } from '../../ui/kit/elements/surfaces.ts';
import { flatTile } from '../../ui/kit/elements/tiles.ts';
import { make } from '../../ui/kit/layout.ts';
import { showFlatTile } from '../screens/flatTiles.ts';
import { ofOneHand } from './ofOneHand.ts';

const TILE = 90;
const HEIGHT = 123;
const SPACE = 20;
const MIDDLE = 30;
/** Tiles in a line at the most; more are parted evenly. */
const LINE = 4;

export const revealLayout = screen({
  'box@': night(
    { at: [0, MIDDLE] },
    { 'tiles@': live({ layout: { kind: 'grid', spacingX: SPACE, spacingY: SPACE } }, {}) },
  ),
  'caption@Label': text('', {
    fontSize: 40,
    weight: 900,
    colors: ['#FFF6C8', '#FFC63A', '#F08A1A'],
    outline: '#7A2A08',
    outlineWidth: 8,
  }),
});

export interface RevealOptions {
  /** Seconds between two tiles; with 0 all turn at once. */
  gap?: number;
  /** Seconds for which the last one is seen; then the window goes, unless it stays until the hand is over. */
  seen?: number;
  stays?: boolean;
  /** What is said of so many hits. */
  caption?(hits: number): string;
}

/** Covered tiles that turn over before everybody's eyes, and count where they hit: birds, horses, opened tiles. */
export class TileReveal extends ofOneHand(formOf(revealLayout)) {
  protected readonly options: RevealOptions = {};

  async reveal(tiles: readonly { value: number; isHit?: boolean }[]): Promise<void> {
    const { gap = 0.3, seen = 1, stays = false, caption = () => '' } = this.options;
    this.tiles.removeChildren();
    this.makeRoom(tiles.length);
    const nodes = tiles.map(() => make(flatTile(TILE), 'tile', this.tiles));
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
        make(image('art://tiles/mark-hit', { at: [28, 44], size: [40, 40] }), 'hit', node);
        this.caption.text = caption(++hits);
      }
      if (gap) await this.wait(gap);
    }
    await this.wait(seen);
    if (!stays) this.hide();
  }

  private makeRoom(count: number): void {
    const lines = Math.ceil(count / LINE);
    const width = Math.ceil(count / lines) * (TILE + SPACE) - SPACE;
    const height = lines * (HEIGHT + SPACE) - SPACE;
    sizeOf(this.tiles).setSize(width, height);
    sizeOf(this.box).setSize(width + 2 * SPACE, height + 2 * SPACE);
    this.caption.node.y = MIDDLE + height / 2 + SPACE + 32;
  }
}

export const tileReveal = (options: RevealOptions): typeof TileReveal =>
  class extends TileReveal {
    protected override readonly options = options;
  };
