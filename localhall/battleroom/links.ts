import type { BattleDraft, BattleMessageName } from '../../src/battleroom/net/schema.ts';
import type { HallServer } from '../HallServer.ts';
import { perHall } from '../perHall.ts';
import type { BattleLink } from './BattleLink.ts';

/**
 * The user ids of players who have requested a ticket for the battle rooms, by ticket, and the connections of players
 * who have signed in there, by user id.
 */
export const linksOf = perHall(() => ({ tickets: new Map<string, number>(), inside: new Map<number, BattleLink>() }));

/** Sends a message to a player in the battle rooms. Does nothing if they aren't connected. */
export function sendToBattler<Name extends BattleMessageName>(
  hall: HallServer,
  uid: number,
  name: Name,
  body: BattleDraft<Name>,
): void {
  linksOf(hall).inside.get(uid)?.send(name, body);
}
