import type { Tile } from '../board/Board.ts';
import type { View } from '../protocol/seats.ts';
import { type TilePose, WALL_TILES, wallIndexAfter, wallPlaces } from '../tiles/places.ts';

/** The wall of tiles that is shown during the deal. It is only for display: the board just counts the tiles left. */
export class StandingWall {
  /** The tiles of the wall, in their order round the table. Tiles that were taken leave their place empty. */
  private tiles: (Tile | null)[] = [];
  /** Index of the next tile to take. It keeps counting up after the last tile of the wall. */
  private nextIndex = 0;

  /**
   * Builds the wall, and opens it where the dice say. The sum of the dice determines the side, counted from the
   * banker's, and the lower die determines after how many stacks. The wall has four sides even with fewer players.
   */
  build(banker: View, dice: readonly number[]): void {
    let diceSum = 0;
    for (const points of dice) diceSum += points;

    // Counting starts with 1 at the banker's own side, so the wall opens `diceSum - 1` sides further. With four sides,
    // adding 3 has the same effect as subtracting 1.
    const side = (banker + diceSum + 3) % 4;
    const lowerDie = Math.min(6, ...dice);

    this.tiles = Array.from({ length: WALL_TILES }, () => ({ value: 0, flag: 0 }));
    this.nextIndex = wallIndexAfter(side, lowerDie);
  }

  clear(): void {
    this.tiles = [];
  }

  get places(): Map<Tile, TilePose> {
    return wallPlaces(this.tiles);
  }

  /** Removes the next tiles from the wall, because they have been dealt. */
  take(count: number): void {
    if (!this.tiles.length) return;
    const endIndex = this.nextIndex + count;
    for (; this.nextIndex < endIndex; this.nextIndex++) this.tiles[this.nextIndex % WALL_TILES] = null;
  }

  /** Turns up the next tile for everybody to see, and returns it. Null if there is no wall. */
  turnUpNext(value: number): Tile | null {
    const nextTile = this.tiles[this.nextIndex % WALL_TILES] ?? null;
    if (nextTile) nextTile.value = value;
    return nextTile;
  }
}
