import { clock } from '../../src/engine/clock.ts';
import type { Desk, DeskGame } from '../Desk.ts';
import type { HallServer } from '../HallServer.ts';
import { perHall } from '../perHall.ts';
import type { PlayerEvents } from '../playerEvents.ts';

interface End {
  desk: Desk;
  game?: DeskGame;
  result: object;
  /** When it is too late to come back to it. */
  until: number;
}

/** Milliseconds. */
const SOON = 300_000;

/** How hands in coin rooms have ended whose players have not seen their settlement yet. */
const endsOf = perHall(() => new Map<number, End>());

export function keepEnd(desk: Desk, uid: number, result: object): void {
  endsOf(desk.hall).set(uid, { desk, game: desk.game, result, until: clock.now() + SOON });
}

/** The settlement stands on his screen, or he has gone on. */
export function forgetEnd(hall: HallServer, uid: number): void {
  endsOf(hall).delete(uid);
}

/** After the table itself. */
export function tellEnd(hall: HallServer, uid: number): void {
  const end = endsOf(hall).get(uid);
  hall.setPlace(uid, {});
  if (!end) return;
  keepEnd(end.desk, uid, end.result);
  hall.push(uid, 13008, end.result);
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
