import { Node } from '../../engine/Node.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { flatTile } from '../../ui/kit/elements/tiles.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import type { Point } from './gestures.ts';
import type { MarketTile } from './Market.ts';
import { showTile } from './showTile.ts';

export const TILE_WIDTH = 74;
/** How long a tile takes to move, in seconds. */
const MOVE_TIME = 0.15;

export interface TilePlace {
  at: Point;
  scale?: number;
  /** Whether the tile is being dragged and must follow the finger without delay. */
  isHeld?: boolean;
  /** Whether to show three face-down tiles with this one on top. */
  isKong?: boolean;
}

function buildTile(tile: MarketTile, parent: Node): Node {
  const node = buildNode(flatTile(TILE_WIDTH), 'tile', parent);
  showTile(node, tile);
  return node;
}

const isSamePlace = (a: TilePlace, b: TilePlace) => a.at[0] === b.at[0] && a.at[1] === b.at[1] && a.scale === b.scale;

function appearAt(node: Node, { at, scale = 1 }: TilePlace): void {
  stopTweens(node);
  node.setPosition(...at).setScale(0.6 * scale);
  tween(node).to(MOVE_TIME, { scale }, { ease: 'backOut' }).start();
}

function moveTo(node: Node, { at, scale = 1, isHeld }: TilePlace): void {
  stopTweens(node);
  const [x, y] = at;
  if (isHeld) node.setPosition(x, y).setScale(scale);
  else tween(node).to(MOVE_TIME, { x, y, scale }, { ease: 'cubicOut' }).start();
}

/**
 * Draws the tiles of the market. Each node belongs to one tile object and follows it when the tile moves to another
 * place.
 */
export class MarketTiles {
  private readonly shown = new Map<MarketTile, { node: Node; place: TilePlace }>();

  constructor(private readonly root: Node) {}

  get tiles(): MarketTile[] {
    return [...this.shown.keys()];
  }

  /** Moves all tiles to their places, and removes those that aren't listed. */
  align(places: ReadonlyMap<MarketTile, TilePlace>): void {
    for (const [tile, { node }] of this.shown) {
      if (places.has(tile)) continue;
      node.destroy();
      this.shown.delete(tile);
    }

    for (const [tile, place] of places) {
      const shown = this.shown.get(tile);
      if (shown && isSamePlace(shown.place, place)) continue;

      const node = shown?.node ?? this.createTile(tile, place.isKong);
      this.shown.set(tile, { node, place });
      // Moving tiles are drawn above the others.
      this.root.add(node);

      if (shown) moveTo(node, place);
      else appearAt(node, place);
    }
  }

  private createTile(tile: MarketTile, isKong = false): Node {
    if (!isKong) return buildTile(tile, this.root);

    const kong = this.root.add(new Node('kong'));
    const coveredTile = { value: 0, flag: 0 };
    for (const x of [-TILE_WIDTH, 0, TILE_WIDTH]) buildTile(coveredTile, kong).setPosition(x, -6);
    buildTile(tile, kong).setPosition(0, 12);

    return kong;
  }
}
