import { GameScence } from '../../core/constants/GameScence.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { app } from '../../engine/app.ts';
import { prepareTable } from '../../services/rooms/entry.ts';

/**
 * Called when a table is removed. Clears its data or, if the player goes straight to another table, replaces it with
 * that table's data.
 */
export function resetTableData(): void {
  const nextRoom = globalData.entergame ?? {};
  const isNextTableOpening = GameScence[nextRoom.game_id ?? 0] === app.requestedScene;
  if (!isNextTableOpening) {
    globalData.leaveRoom();
    return;
  }

  globalData.leaveForRoom(nextRoom);
  prepareTable(nextRoom);
}
