import type { Seat } from '../../src/table/protocol/seats.ts';
import type { Desk } from '../Desk.ts';
import { countOf, takeItems } from '../handlers/bagItems.ts';
import type { Player } from '../Players.ts';

const BELL_ITEM_ID = 5109;

/** The player at a seat. Undefined for bots and outside coin rooms, where golden bells don't count. */
function playerAt({ room, people, players }: Desk, seat: Seat): Player | undefined {
  return room > 0 ? people.find(({ user_id }) => user_id === players[seat]) : undefined;
}

/** The number of golden bells that each player has. A bell turns a loss into a gain. */
export const bellsAt = (desk: Desk): { user_id: number; now_buff: number }[] =>
  desk.players.map((user_id, seat) => {
    const owner = playerAt(desk, seat);
    return { user_id, now_buff: owner ? countOf(owner, BELL_ITEM_ID) : 0 };
  });

/** Uses up a golden bell, which turns a loss into a gain. Returns false if the player has none. */
export function ringBell(desk: Desk, seat: Seat): boolean {
  const owner = playerAt(desk, seat);
  return !!owner && takeItems(desk.hall, owner, [{ prop_id: BELL_ITEM_ID, prop_num: 1 }]);
}
