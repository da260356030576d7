import { shuffleArray } from '../../../core/tools/random.ts';
import { type Game, openTops, type Tile, tilesOf, UNDECIDED_VALUE } from './Game.ts';

const MAX_TRADES = 4;

/** An open tile and a hidden one that swap their values. */
export interface Trade {
  openTile: Tile;
  hiddenTile: Tile;
  /** The previous value of the open tile. */
  previousOpenValue: number;
}

/**
 * Swaps the values of up to four open tiles with those of hidden ones, or with the pile if a hidden tile has no value
 * yet. Returns an empty list if there are no hidden tiles.
 */
export function exchangeTiles(game: Game): Trade[] {
  const openTiles = shuffleArray(openTops(game)).slice(0, MAX_TRADES);
  const hiddenTiles = shuffleArray(tilesOf(game).filter(({ isUp }) => !isUp)).slice(0, openTiles.length);

  return hiddenTiles.map((hiddenTile, index) => {
    const openTile = openTiles[index]!;
    const previousOpenValue = openTile.value;

    if (hiddenTile.value === UNDECIDED_VALUE) {
      // The hidden tile has no value yet, so the pile provides one.
      openTile.value = game.pile.shift() ?? previousOpenValue;
      game.pile.push(previousOpenValue);
    } else {
      openTile.value = hiddenTile.value;
      hiddenTile.value = previousOpenValue;
    }

    return { openTile, hiddenTile, previousOpenValue };
  });
}
