import { clock } from '../../src/engine/clock.ts';
import type { Desk, DeskGame } from '../Desk.ts';
import type { HallServer } from '../HallServer.ts';
import { perHall } from '../perHall.ts';
import type { PlayerEvents } from '../playerEvents.ts';

interface End {
  desk: Desk;
  game?: DeskGame;
  /** What tells of it. */
  message: [id: number, result: object];
  /** When it is too late to come back to it. */
  until: number;
}

/** Milliseconds. */
const SOON = 300_000;

/** How hands in coin and beast rooms have ended whose players have not seen their settlement yet. */
const endsOf = perHall(() => new Map<number, End>());

/** Tells a player of the last hand at his desk, and that again if his line is down just then. He is free from now on. */
export function endFor(desk: Desk, uid: number, ...message: End['message']): void {
  desk.hall.setPlace(uid, {});
  endsOf(desk.hall).set(uid, { desk, game: desk.game, message, until: clock.now() + SOON });
  desk.hall.push(uid, ...message);
}

/** The settlement stands on his screen, or he has gone on. */
export function forgetEnd(hall: HallServer, uid: number): void {
  endsOf(hall).delete(uid);
}

/** After the table itself. */
export function tellEnd(hall: HallServer, uid: number): void {
  const end = endsOf(hall).get(uid);
  if (end) endFor(end.desk, uid, ...end.message);
  else hall.setPlace(uid, {});
}

export const events: PlayerEvents = {
  // Whose line was cut before he has seen it comes back to the table as it lay then.
  entered: (hall, { user_id, place }) => {
    const end = endsOf(hall).get(user_id);
    if (!end) return;
    const { desk, game, until } = end;
    const isHere = place.desk_id === desk.id;
    const isFree = isHere || !(place.desk_id || place.match_entry_id || place.play_type);
    if (isFree && clock.now() < until) {
      desk.game = game;
      hall.setPlace(user_id, { ...desk.plan.place, game_id: desk.plan.gameId, desk_id: desk.id });
      return;
    }
    forgetEnd(hall, user_id);
    if (isHere) hall.setPlace(user_id, {});
  },
};
