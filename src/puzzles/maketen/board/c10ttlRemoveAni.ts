import type { Vec3 } from '../../../engine/math.ts';
import type { Node } from '../../../engine/Node.ts';
import { tween } from '../../../engine/tween.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { group, image, screen, title } from '../../../ui/kit/elements/basic.ts';
import { flatTile, showTileFace } from '../../../ui/kit/elements/tiles.ts';
import { buildNode } from '../../../ui/kit/layout.ts';
import { TILE_SIZE } from './TileView.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    c10ttlRemoveAni: c10ttlRemoveAni;
  }
}

/** A tile that has left the board, and where it was shown. */
export interface RemovedTile {
  value: number;
  from: Vec3;
  scale: number;
}

/** The points that a pair has earned, and its position in the chain of pairs removed in quick succession. */
interface Points {
  gain: number;
  index: number;
}

/**
 * Returns the font size for the points of a pair. The longer the chain of pairs removed in quick succession, the larger
 * the text.
 */
function pointsFontSize(chainIndex: number): number {
  if (chainIndex < 3) return 36;
  return chainIndex < 10 ? 46 : 58;
}

const layout = screen({ 'pairs@': group({}, {}) });
/** Half the distance between the two tiles of a removed pair: when they have lined up, and when they touch. */
const START_DISTANCE = 120;
const TOUCH_DISTANCE = 31;
/** How much the tiles are enlarged when they touch. `TOUCH_DISTANCE` grows with them. */
const FINAL_SCALE = 1.3;
/** How long the tiles of a removed pair take to line up next to each other, and then to touch, in seconds. */
const APPROACH_SECONDS = 0.2;
const TOUCH_SECONDS = 0.075;

/** Removed pairs fly together in the middle of the screen and then off it. Several can do so at once. */
@window('ui_c10ttl://c10ttlRemoveAni', layout)
export class c10ttlRemoveAni extends formOf(layout) {
  /** The pair leaves the screen at its upper right corner, or straight up if `leavesAtTop` is true. */
  override reload(tiles: readonly RemovedTile[], points: Points | null = null, leavesAtTop = false): void {
    const pair = buildNode(group({}, {}), 'pair', this.pairs);
    const [leftTile, rightTile] = [...tiles].sort((a, b) => a.from.x - b.from.x);
    if (leftTile) this.animateTile(pair, leftTile, -1);
    if (rightTile) this.animateTile(pair, rightTile, 1);

    // When the tiles have met in the middle of the screen, they fly off together.
    const { width, height } = transformOf(this.node);
    const outsidePosition = { x: leavesAtTop ? 0 : width / 2 + 200, y: height / 2 + 200 };
    tween(pair)
      .delay(APPROACH_SECONDS + TOUCH_SECONDS)
      .call(() => {
        this.spark(pair);
        if (points) this.showPoints(points);
      })
      .delay(0.1)
      .to(0.3, outsidePosition, { ease: 'sineIn' })
      .call(() => pair.destroy())
      .start();
  }

  private showPoints({ gain, index }: Points): void {
    const pointsTitle = title(`+${gain}`, { at: [0, 40], font: 'text', fontSize: pointsFontSize(index) });
    const pointsText = buildNode(pointsTitle, 'points', this.pairs);
    tween(pointsText)
      .to(0.4, { y: 135 })
      .to(0.3, { opacity: 0 })
      .call(() => pointsText.destroy())
      .start();
  }

  /**
   * Enlarges a tile and moves it next to the other one, until they touch. `side` is -1 for the tile on the left and 1
   * for the one on the right.
   */
  private animateTile(pair: Node, { value, from, scale }: RemovedTile, side: -1 | 1): void {
    const tile = buildNode(flatTile(TILE_SIZE[0]), 'tile', pair);
    showTileFace(tile, value);
    tile.worldPosition = from;
    tile.setScale(scale);

    const start = { x: side * START_DISTANCE, y: 0, angle: -12 * side, scale: FINAL_SCALE };
    const touch = { x: side * TOUCH_DISTANCE * FINAL_SCALE, angle: 0 };
    tween(tile).to(APPROACH_SECONDS, start, { ease: 'sineIn' }).to(TOUCH_SECONDS, touch, { ease: 'sineIn' }).start();
  }

  private spark(pair: Node): void {
    const light = buildNode(
      image('art://light-glow', { size: [260, 260], color: '#FFE08A', glow: true, scale: 0.3 }),
      'spark',
      pair,
    );
    tween(light).to(0.25, { scale: 1.1, opacity: 0 }, { ease: 'quadOut' }).start();
  }

  override onPlayHideEnd(): void {
    this.pairs.removeChildren();
  }
}
