import { onTestFinished } from 'vitest';
import { Desk, type DeskPlan } from '../localhall/Desk.ts';
import { HallServer } from '../localhall/HallServer.ts';

/** A desk of the local hall without its windows and balances: one human player and bots, all with enough coins. */
export function localDesk(plan: Partial<DeskPlan> & Pick<DeskPlan, 'gameId'>, hall = new HallServer()): Desk {
  const defaults = { rule: [], players: [1, 2, 3, 4], place: {}, balance: () => 1_000_000 };
  const desk = new Desk(hall, { ...defaults, settle: (scores) => scores, ...plan });
  desk.isBot = (seat) => seat > 0;
  return desk;
}

/**
 * Begins a hand at a local desk, and stops the desk when the test has finished. `game` is typed as `any`, because tests
 * also call protected methods.
 */
export function beginHand(...plan: Parameters<typeof localDesk>): { desk: Desk; game: any } {
  const desk = localDesk(...plan);
  onTestFinished(() => desk.stop());
  desk.beginHand();
  return { desk, game: desk.game };
}
