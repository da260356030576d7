import type { HallServer } from '../HallServer.ts';
import type { HandRules } from './Hand.ts';
import { MahjongDesk, type Room } from './MahjongDesk.ts';

const FIRST_PERSON = 500_000;

/** The rules of each game that this hall can play. */
const GAMES: Record<number, HandRules | undefined> = {
  1066: { chow: true, winOnDiscard: true, rest: 0 },
};

/** Begins to play at a desk that has its players; at one of another game nothing happens. */
export function openTable(
  hall: HallServer,
  { desk_id, players }: { desk_id: number; players: readonly number[] },
  { gameid, golddeposit }: { gameid: number; golddeposit: number },
  purse: Pick<Room, 'balanceOf' | 'end'>,
): void {
  const rules = GAMES[gameid];
  if (!rules) return;
  const people = players.filter((uid) => uid >= FIRST_PERSON);
  const desk = new MahjongDesk({
    desk: desk_id,
    game: gameid,
    players,
    stake: golddeposit,
    rules,
    send: (uid, id, body) => hall.push(uid, 1000 * gameid + id, body, desk_id),
    push: (id, content) => {
      for (const uid of people) hall.push(uid, id, content);
    },
    isComputer: (uid) => uid < FIRST_PERSON,
    isOnline: (uid) => hall.isOnline(uid),
    ...purse,
  });
  hall.tables.set(desk_id, desk);
}
