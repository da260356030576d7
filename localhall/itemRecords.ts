import type { ChangeReason } from './changeReasons.ts';
import type { HallServer } from './HallServer.ts';
import type { Call, Handlers } from './handler.ts';
import { collectChanges } from './handlers/bagItems.ts';
import type { Player } from './Players.ts';

/** Calls a function. What the player gets or pays through it is listed in their item records. */
export function recordChanges<Result>(
  hall: HallServer,
  player: Player,
  reason: ChangeReason,
  handle: () => Result,
): Result {
  const [result, props] = collectChanges(player, handle);
  hall.emitPlayerEvent('received', player, reason, props);
  return result;
}

/**
 * Returns handlers that also list what players get or pay through them in the item records. The handlers must not be
 * asynchronous.
 */
export function withItemRecords(reason: ChangeReason, handlers: Handlers): Handlers {
  const entries = Object.entries(handlers) as [string, (call: Call) => unknown][];
  const recording = entries.map(([name, handle]) => [
    name,
    (call: Call) => recordChanges(call.hall, call.player, reason, () => handle(call)),
  ]);
  return Object.fromEntries(recording);
}
