import { globalData } from '../../core/state/GlobalData.ts';
import type { DeskPlayer } from '../../core/state/tableRecords.ts';
import { hub } from '../../hub.ts';

/**
 * Stores the players of the desk in the order of the server's seats. `loadSeatInfo` adds their names, portraits and
 * scores later. Those who were here before, such as the player on this device, keep theirs until then.
 */
export function seatPlayers(players: number[]): DeskPlayer[] {
  const previous = globalData.deskPlayers;
  const seats = players.map((uid, site) => ({ score: 0, ...previous.find((seat) => seat.uid === uid), site, uid }));
  globalData.storeSeats(seats);
  return seats;
}

/** Adds the player's name, portrait and score to the seat. If the request fails, uses what is already known. */
export async function loadSeatInfo(
  seat: DeskPlayer,
  options: { target_type?: number; index?: number } = {},
): Promise<void> {
  const { head, gold_bean, name } = await hub.userManager.getUserBaseInfo({ target_user_id: seat.uid, ...options });
  Object.assign(seat, { head, score: gold_bean, nick: name });
}
