import type { Tile } from '../board/Board.ts';
import type { View } from '../protocol/seats.ts';
import { type TilePose, tilesBefore, WALL_TILES, wallPlaces } from '../tiles/places.ts';

/** The wall on the table during the deal. It is only for display: the board just counts its tiles. */
export class StandingWall {
  /** The tiles of the wall, in their order round the table. Tiles that were taken leave their place empty. */
  private tiles: (Tile | null)[] = [];
  /** Index of the next tile to take. It keeps counting up after the last tile of the wall. */
  private next = 0;

  /**
   * The sum of the dice determines the side where the wall is opened, counted from the banker's, and the lower die
   * after how many stacks. The wall has four sides even with fewer players.
   */
  build(banker: View, dice: readonly number[]): void {
    const side = (banker + dice.reduce((sum, points) => sum + points, 3)) % 4;
    this.tiles = Array.from({ length: WALL_TILES }, () => ({ value: 0, flag: 0 }));
    this.next = tilesBefore(side, Math.min(6, ...dice));
  }

  clear(): void {
    this.tiles = [];
  }

  get places(): Map<Tile, TilePose> {
    return wallPlaces(this.tiles);
  }

  take(count: number): void {
    if (!this.tiles.length) return;
    for (const end = this.next + count; this.next < end; this.next++) this.tiles[this.next % WALL_TILES] = null;
  }

  /** Turns up the next tile for everybody to see. */
  turnUp(value: number): Tile | null {
    const next = this.tiles[this.next % WALL_TILES] ?? null;
    if (next) next.value = value;
    return next;
  }
}
