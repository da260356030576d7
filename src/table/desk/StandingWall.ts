import type { Tile } from '../board/Board.ts';
import type { View } from '../protocol/seats.ts';
import { type Place, tilesBefore, WALL_TILES, wallPlaces } from '../tiles/places.ts';

/** The wall that stands on the table during the deal. Only a picture: the record just counts its tiles. */
export class StandingWall {
  /** Round the table; those that are gone leave their place. */
  private tiles: (Tile | null)[] = [];
  /** The one that is taken next, counted on and on. */
  private next = 0;

  /**
   * The dice say on which side it is opened, counted from the banker's, and the lower one after how many stacks. It has
   * four sides also where fewer play.
   */
  build(banker: View, dice: readonly number[]): void {
    const side = (banker + dice.reduce((sum, points) => sum + points, 3)) % 4;
    this.tiles = Array.from({ length: WALL_TILES }, () => ({ value: 0, flag: 0 }));
    this.next = tilesBefore(side, Math.min(6, ...dice));
  }

  clear(): void {
    this.tiles = [];
  }

  get places(): Map<Tile, Place> {
    return wallPlaces(this.tiles);
  }

  take(count: number): void {
    if (!this.tiles.length) return;
    for (const end = this.next + count; this.next < end; this.next++) this.tiles[this.next % WALL_TILES] = null;
  }

  /** Opens the next tile before everybody's eyes. */
  turnUp(value: number): Tile | null {
    const next = this.tiles[this.next % WALL_TILES] ?? null;
    if (next) next.value = value;
    return next;
  }
}
