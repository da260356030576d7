import type { Tile } from '../board/Board.ts';
import { type Place, WALL_TILES, wallPlaces } from '../tiles/places.ts';

/** The wall that stands on the table during the deal. Only a picture: the record just counts its tiles. */
export class StandingWall {
  /** In the order in which they are taken; those that are gone leave their place. */
  private tiles: (Tile | null)[] = [];

  build(): void {
    this.tiles = Array.from({ length: WALL_TILES }, () => ({ value: 0, flag: 0 }));
  }

  clear(): void {
    this.tiles = [];
  }

  get places(): Map<Tile, Place> {
    return wallPlaces(this.tiles);
  }

  take(count: number): void {
    const first = this.tiles.findIndex(Boolean);
    if (first >= 0) this.tiles.fill(null, first, first + count);
  }

  /** Opens the next tile before everybody's eyes. */
  turnUp(value: number): Tile | null {
    const next = this.tiles.find(Boolean) ?? null;
    if (next) next.value = value;
    return next;
  }
}
