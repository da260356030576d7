import type { Seat } from '../../src/table/protocol/seats.ts';
import { seatedAssistant } from '../assistants/shownAssistants.ts';
import type { Desk } from '../Desk.ts';
import { countOf, takeItems } from '../handlers/bagItems.ts';

const BELL_ITEM_ID = 5109;
/** One in this many bots has a golden bell, so that players also see what the bells of others do. */
const BOTS_PER_BELL = 12;
/** The bots at each desk that have used up their bell. */
const usedByBots = new WeakMap<Desk, Set<number>>();

const ownerOf = ({ people }: Desk, uid: number) => people.find(({ user_id }) => user_id === uid);

function hasBotBell(desk: Desk, uid: number): boolean {
  const isUsed = !!usedByBots.get(desk)?.has(uid);
  return uid % BOTS_PER_BELL === 0 && !isUsed && !seatedAssistant(desk.hall, uid);
}

/** The number of golden bells that a player or bot has. They don't count outside coin rooms. */
function bellsOf(desk: Desk, uid: number): number {
  if (desk.room === 0) return 0;
  const owner = ownerOf(desk, uid);
  return owner ? countOf(owner, BELL_ITEM_ID) : Number(hasBotBell(desk, uid));
}

/** The number of golden bells that each player has. A bell turns a loss into a gain. */
export const bellsAt = (desk: Desk): { user_id: number; now_buff: number }[] =>
  desk.players.map((user_id) => ({ user_id, now_buff: bellsOf(desk, user_id) }));

/** Uses up a golden bell, which turns a loss into a gain. Returns false if the player has none. */
export function ringBell(desk: Desk, seat: Seat): boolean {
  const uid = desk.players[seat]!;
  if (!bellsOf(desk, uid)) return false;

  const owner = ownerOf(desk, uid);
  if (owner) return takeItems(desk.hall, owner, [{ prop_id: BELL_ITEM_ID, prop_num: 1 }]);

  usedByBots.set(desk, (usedByBots.get(desk) ?? new Set()).add(uid));
  return true;
}
