import type { Tile } from '../board/Board.ts';
import { COVERED, TILE_DEPTH, type TilePose } from '../tiles/places.ts';

/** How the player's own hand is shown during the deal. */
export interface DealtHand {
  /** Whether the tiles have their usual places. Until then, they are in the order in which they were dealt. */
  isSorted: boolean;
  isFaceDown: boolean;
}

/** Puts tiles in the order in which they were dealt. `sortedTiles` has the same tiles in their usual order. */
export function placeInDealtOrder(
  places: Map<Tile, TilePose>,
  dealtTiles: readonly Tile[],
  sortedTiles: readonly Tile[],
): void {
  const usualPlaces = sortedTiles.map((tile) => places.get(tile)!);
  for (const [index, tile] of dealtTiles.entries()) places.set(tile, usualPlaces[index]!);
}

export function layFaceDown(places: Map<Tile, TilePose>, tiles: readonly Tile[]): void {
  for (const tile of tiles) places.set(tile, { ...places.get(tile)!, y: TILE_DEPTH / 2, turn: COVERED });
}
