import type { HallMessage } from '../../src/core/wire/defineMessages.ts';
import { clock } from '../../src/engine/clock.ts';
import type { Desk, DeskGame } from '../Desk.ts';
import type { HallServer } from '../HallServer.ts';
import { perHall } from '../perHall.ts';
import type { PlayerEvents } from '../playerEvents.ts';

interface PendingSettlement {
  desk: Desk;
  game?: DeskGame;
  /** The push message with the result of the hand. */
  message: [message: HallMessage, result: object];
  /** Until when the player can return to the finished hand, in milliseconds. */
  until: number;
}

/** How long a player can return to a finished hand, in milliseconds. */
const RETURN_TIME = 300_000;

/**
 * Finished hands in coin rooms and beast rooms (which players open with collected items), for players who haven't seen
 * their settlement yet.
 */
const settlementsOf = perHall(() => new Map<number, PendingSettlement>());

/**
 * Sends a player the result of the last hand at their desk, and keeps it in case their connection is down. From now on,
 * the player can join another desk.
 */
export function deliverSettlement<Message extends HallMessage>(
  desk: Desk,
  uid: number,
  message: Message,
  result: Message['content'],
): void {
  desk.hall.setPlace(uid, {});
  const until = clock.now() + RETURN_TIME;
  settlementsOf(desk.hall).set(uid, { desk, game: desk.game, message: [message, result], until });
  desk.hall.push(uid, message, result);
}

/** Forgets the result of the player's last hand, for example because they have gone to play elsewhere. */
export function forgetSettlement(hall: HallServer, uid: number): void {
  settlementsOf(hall).delete(uid);
}

/**
 * Called when the player has seen the result of their last hand. After a series of hands, it is kept, because players
 * who reconnect can still play another series at this desk.
 */
export function onSettlementSeen(hall: HallServer, uid: number): void {
  const { hands = 1 } = settlementsOf(hall).get(uid)?.desk.plan ?? {};
  const wasSeries = hands > 1;
  if (!wasSeries) forgetSettlement(hall, uid);
}

/** Sends a player who has returned to a finished hand its result. Called after the table itself was sent. */
export function sendSettlement(desk: Desk, uid: number): void {
  const pending = settlementsOf(desk.hall).get(uid);
  if (pending) deliverSettlement(pending.desk, uid, ...pending.message);
  else desk.hall.setPlace(uid, {});
  releaseHand(desk);
}

/**
 * Removes a finished hand from its desk unless another player is just returning to it. Otherwise, the server would keep
 * it until it stops. Players who return later get it back.
 */
function releaseHand(desk: Desk): void {
  const isAnyoneReturning = desk.people.some(({ place }) => place.desk_id === desk.id);
  if (!desk.isPlaying && !isAnyoneReturning) desk.game = undefined;
}

export const events: PlayerEvents = {
  // A player who lost the connection before seeing the result returns to the table as it was at the end of the hand.
  entered: (hall, { user_id, place }) => {
    const pending = settlementsOf(hall).get(user_id);
    if (!pending) return;

    const { desk, game, until } = pending;
    const isAtDesk = place.desk_id === desk.id;
    const isElsewhere = !isAtDesk && !!(place.desk_id || place.match_entry_id || place.play_type);
    const canReturn = !isElsewhere && clock.now() < until;
    if (!canReturn) {
      forgetSettlement(hall, user_id);
      if (isAtDesk) hall.setPlace(user_id, {});
      releaseHand(desk);
      return;
    }

    desk.game = game;
    hall.setPlace(user_id, { ...desk.plan.place, game_id: desk.plan.gameId, desk_id: desk.id });
  },
};
