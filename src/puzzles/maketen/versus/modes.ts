import { globalData } from '../../../core/state/GlobalData.ts';
import { C10TTL_NETWORK } from '../../../services/rooms/c10ttl.ts';
import { roomRow } from '../../../services/rooms/roomRows.ts';
import { costOf } from '../levels.ts';

/** What a game against somebody takes: its room decides. */
export const costAgainst = (room: number): number => roomRow(room)?.mincoins ?? costOf(room);

/** The board belongs to a game over the network from now on. */
export function playAgainst(room: number): void {
  const { game_Data } = globalData.c10_GameDesk;
  // After a lost line the server need not say again what counts there.
  const isGoingOn = game_Data.isAgainstOthers && game_Data.fight_mode === room;
  game_Data.leaveTower();
  Object.assign(game_Data, {
    net_mode: C10TTL_NETWORK.NETWORK,
    fight_mode: room,
    game_mode: isGoingOn ? game_Data.game_mode : room,
  });
}
