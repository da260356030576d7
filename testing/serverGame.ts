import type { Desk, DeskGame } from '../localhall/Desk.ts';

/**
 * Returns the game that the server plays at a desk, or undefined if it plays none. Throws an error if the game isn't of
 * this class.
 */
export function serverGame<Game extends DeskGame>(
  desk: Desk | undefined,
  type: abstract new (...args: any[]) => Game,
): Game | undefined {
  const game = desk?.game;
  if (game && !(game instanceof type)) throw new Error(`expected a ${type.name}, but found a ${game.constructor.name}`);
  return game;
}
