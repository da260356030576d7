import { globalData } from '../../../core/state/GlobalData.ts';
import { C10TTL_NETWORK } from '../../../services/rooms/c10ttl.ts';
import { roomRow } from '../../../services/rooms/roomRows.ts';
import { priceOf } from '../levels.ts';

/** The price of a game against others. The price in the room's own row takes precedence. */
export const matchPriceOf = (room: number): number => roomRow(room)?.mincoins ?? priceOf(room);

/** Switches the board to a game against others, played in this room. */
export function switchToMatch(room: number): void {
  const { game_Data } = globalData.c10_GameDesk;
  // After a reconnect, keep the mode that the server has already sent.
  const isResumed = game_Data.isAgainstOthers && game_Data.fight_mode === room;

  game_Data.leaveTower();
  Object.assign(game_Data, {
    net_mode: C10TTL_NETWORK.NETWORK,
    fight_mode: room,
    game_mode: isResumed ? game_Data.game_mode : room,
  });
}
