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

function isPlayable(game: Game): boolean {
  openFirstRow(game);
  for (let pairs = 0; pairs < MIN_PAIRS; ) {
    if (isStuck(game)) return false;
    const pair = bestPair(game);
    if (pair) {
      removePair(game, pair);
      pairs++;
    } else if (game.supply) {
      dropSupply(
        game,
        game.columns.findIndex((column) => landingRow(column) >= 0),
      );
    } else {
      drawSupply(game);
    }
  }
  return true;
}
