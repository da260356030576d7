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
 * Swaps the values of up to four open tiles with those of hidden ones. Returns an empty list if there are no hidden
 * tiles.
 */
export function exchangeTiles(game: Game): Trade[] {
  const openTiles = shuffleArray(openTops(game)).slice(0, MAX_TRADES);
  const hiddenTiles = shuffleArray(tilesOf(game).filter(({ isUp }) => !isUp)).slice(0, openTiles.length);

  const trades: Trade[] = [];
  for (const [index, hiddenTile] of hiddenTiles.entries()) {
    const openTile = openTiles[index]!;
    trades.push({ openTile, hiddenTile, previousOpenValue: openTile.value });
    swapValues(game, openTile, hiddenTile);
  }
  return trades;
}

/** Swaps the values of two tiles. If the hidden one has no value yet, the open one swaps with the pile instead. */
function swapValues(game: Game, openTile: Tile, hiddenTile: Tile): void {
  const previousOpenValue = openTile.value;
  if (hiddenTile.value === UNDECIDED_VALUE) {
    openTile.value = game.pile.shift() ?? previousOpenValue;
    game.pile.push(previousOpenValue);
    return;
  }

  openTile.value = hiddenTile.value;
  hiddenTile.value = previousOpenValue;
}
