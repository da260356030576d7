import { shuffleArray } from '../../../core/tools/random.ts';
import { type Game, OPEN_VALUE, type Tile, tilesOf, topsOf } from './Game.ts';

const MAX_TRADES = 4;

/** An open tile and a hidden one that exchange their values. */
export interface Trade {
  top: Tile;
  hidden: Tile;
  /** The previous value of the open tile. */
  before: number;
}

/**
 * Exchanges the values of up to four open tiles with hidden ones. Returns an empty list if there are no hidden tiles.
 */
export function exchangeTiles(game: Game): Trade[] {
  const openTiles = shuffleArray(topsOf(game)).slice(0, MAX_TRADES);
  const hiddenTiles = shuffleArray(tilesOf(game).filter(({ isUp }) => !isUp)).slice(0, openTiles.length);
  const trades = hiddenTiles.map((hidden, index) => {
    const top = openTiles[index]!;
    return { top, hidden, before: top.value };
  });
  for (const { top, hidden, before } of trades) {
    if (hidden.value === OPEN_VALUE) {
      // The hidden tile has no value yet, so the pile provides one.
      top.value = game.pile.shift() ?? before;
      game.pile.push(before);
    } else {
      top.value = hidden.value;
      hidden.value = before;
    }
  }
  return trades;
}
