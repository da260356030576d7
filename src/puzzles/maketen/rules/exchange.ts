import { shuffleArray } from '../../../core/tools/random.ts';
import { type Game, OPEN_VALUE, type Tile, tilesOf, topsOf } from './Game.ts';

const MOST = 4;

/** An open tile and a hidden one that trade their values. */
export interface Trade {
  top: Tile;
  hidden: Tile;
  /** What the open one showed before. */
  before: number;
}

/** Up to four open tiles trade with hidden ones; none when there is nothing to trade with. */
export function exchangeTiles(game: Game): Trade[] {
  const tops = shuffleArray(topsOf(game)).slice(0, MOST);
  const hidden = shuffleArray(tilesOf(game).filter(({ isUp }) => !isUp)).slice(0, tops.length);
  const trades = hidden.map((tile, at) => ({ top: tops[at]!, hidden: tile, before: tops[at]!.value }));
  for (const { top, hidden, before } of trades) {
    if (hidden.value === OPEN_VALUE) {
      // It has nothing to give yet: the pile does so in its place.
      top.value = game.pile.shift() ?? before;
      game.pile.push(before);
    } else {
      top.value = hidden.value;
      hidden.value = before;
    }
  }
  return trades;
}
