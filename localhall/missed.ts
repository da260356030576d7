import type { HallServer } from './HallServer.ts';
import { own, type Player } from './Players.ts';

type Missed = [id: number, content: object];

/** A reward to be shown, and a payment that was delivered. */
const KEPT = [5700, 19013];
const MOST = 20;

const missedBy = (player: Player) => own<Missed[]>(player, 'missed', () => []);

/** Of what a player got while his line was down he hears after the next login. */
export function keepMissed(player: Player | undefined, id: number, content: object): void {
  if (!player || !KEPT.includes(id)) return;
  const missed = missedBy(player);
  missed.push([id, content]);
  missed.splice(0, missed.length - MOST);
}

export function tellMissed(hall: HallServer, player: Player): void {
  for (const [id, content] of missedBy(player).splice(0)) hall.push(player.user_id, id, content);
}
