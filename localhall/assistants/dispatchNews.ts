import { AssistantState } from '../../src/core/wire/hall/assistants.ts';
import { Hall } from '../../src/core/wire/hallMessages.ts';
import { clock, type Stop } from '../../src/engine/clock.ts';
import type { HallServer } from '../HallServer.ts';
import type { Player } from '../Players.ts';
import { perHall } from '../perHall.ts';
import { pushDots } from '../redDots.ts';
import { companyOf } from './assistants.ts';
import { type Dispatch, nextChange, stateOf } from './dispatches.ts';

/** The `module_id` of red dot messages that count assistants who have returned with a report. */
const REPORTS = 4101;

/** For each player, the timer for the next moment when one of their assistants starts a hand or returns. */
const timersOf = perHall(() => new Map<number, Stop>());

const dispatchesOf = (player: Player): { kind: number; dispatch: Dispatch }[] =>
  Object.entries(companyOf(player).owned).flatMap(([kind, { dispatch }]) =>
    dispatch ? { kind: Number(kind), dispatch } : [],
  );

/** Sends the client the number of assistants who have returned with a report that the player hasn't read. */
export function pushReports(hall: HallServer, player: Player): void {
  const dispatch_num = dispatchesOf(player).filter(({ dispatch }) => stateOf(dispatch) === AssistantState.BACK).length;
  pushDots(hall, player.user_id, REPORTS, { dispatch_num });
}

export function sendDispatchChange(hall: HallServer, player: Player, assistant_id: number): void {
  hall.push(player.user_id, Hall.assistantChanged, { assistant_date: { assistant_id } });
}

/** Notifies the player whenever one of their assistants starts a hand or returns, as long as they are connected. */
export function watchDispatches(hall: HallServer, player: Player): void {
  stopDispatchTimer(hall, player);

  const running = dispatchesOf(player).filter(({ dispatch }) => nextChange(dispatch));
  if (!running.length) return;

  const reportChange = () => {
    for (const { kind } of running) sendDispatchChange(hall, player, kind);
    const hasReturned = running.some(({ dispatch }) => !nextChange(dispatch));
    if (hasReturned) pushReports(hall, player);

    // Starts the timer for the next change.
    watchDispatches(hall, player);
  };

  const nextTime = Math.min(...running.map(({ dispatch }) => nextChange(dispatch)!));
  const stopTimer = clock.after(1000 * nextTime - clock.now(), reportChange);
  timersOf(hall).set(player.user_id, stopTimer);
}

export function stopDispatchTimer(hall: HallServer, player: Player): void {
  timersOf(hall).get(player.user_id)?.();
}
