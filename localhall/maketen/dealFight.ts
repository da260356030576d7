import { deal, sizeOfMode } from '../../src/puzzles/maketen/rules/deal.ts';
import { type Game, landingRow } from '../../src/puzzles/maketen/rules/Game.ts';
import { bestPair, isStuck } from '../../src/puzzles/maketen/rules/judge.ts';
import { drawSupply, dropSupply, openFirstRow, removePair } from '../../src/puzzles/maketen/rules/moves.ts';
import { C10TTL_MODE } from '../../src/services/rooms/c10ttl.ts';

/** The minimum number of pairs that a player can find by always taking the best one. */
const MIN_PAIRS = 20;

/** Deals a random board, but not one on which both players get stuck after a few moves. */
export function dealFight(): Game {
  const game = deal(sizeOfMode(C10TTL_MODE.FIGHT));
  return isPlayable(structuredClone(game)) ? game : dealFight();
}

/** Plays the game by always taking the best pair, and returns whether that removes enough pairs. */
function isPlayable(game: Game): boolean {
  openFirstRow(game);

  let removedPairs = 0;
  while (removedPairs < MIN_PAIRS) {
    if (isStuck(game)) return false;
    const pair = bestPair(game);
    if (pair) {
      removePair(game, pair);
      removedPairs++;
    } else if (game.supply) {
      const columnWithRoom = game.columns.findIndex((column) => landingRow(column) >= 0);
      dropSupply(game, columnWithRoom);
    } else {
      drawSupply(game);
    }
  }

  return true;
}
