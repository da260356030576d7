import type { HallServer } from '../HallServer.ts';
import { perHall } from '../perHall.ts';
import type { BattleLink } from './BattleLink.ts';

/** Who may take the second step, by ticket, and who is inside, by user id. */
export const linksOf = perHall(() => ({ tickets: new Map<string, number>(), inside: new Map<number, BattleLink>() }));

/** Says something in the battle rooms; who isn't there hears nothing. */
export function tellBattler(hall: HallServer, uid: number, name: string, body: object): void {
  linksOf(hall).inside.get(uid)?.send(name, body);
}
