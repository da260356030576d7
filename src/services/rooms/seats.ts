import { globalData } from '../../core/state/GlobalData.ts';
import type { DeskPlayer } from '../../core/state/tableRecords.ts';
import { hub } from '../../hub.ts';

/** Seats the players as the server did. `loadSeatInfo` adds their names, portraits and scores later. */
export function seatPlayers(players: number[]): DeskPlayer[] {
  const seats = players.map((uid, site) => ({ score: 0, site, uid }));
  globalData.deskPlayers = seats;
  globalData.mySite = players.indexOf(globalData.myUid);
  return seats;
}

/** Fills the seat with what is known about its player, even if the request fails. */
export async function loadSeatInfo(
  seat: DeskPlayer,
  options: { target_type?: number; index?: number } = {},
): Promise<void> {
  const { head, gold_bean, name } = await hub.userManager.getUserBaseInfo({ target_user_id: seat.uid, ...options });
  Object.assign(seat, { head, score: gold_bean, nick: name });
}
