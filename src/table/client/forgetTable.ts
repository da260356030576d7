import { GameScence } from '../../core/constants/GameScence.ts';
import { BfStatus } from '../../core/state/BfStatus.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { app } from '../../engine/app.ts';
import { hub } from '../../hub.ts';
import { prepareTable } from '../../services/rooms/entry.ts';

/**
 * Called when a table is removed. Clears its data or, if the player goes straight to another table, replaces it with
 * that table's data.
 */
export function resetTableData(): void {
  const nextRoom = globalData.entergame ?? {};
  const isNextTableOpening = GameScence[nextRoom.game_id ?? 0] === app.requestedScene;
  if (!isNextTableOpening) {
    hub.stateRoomManger.clearbfData();
    return;
  }

  const { matchID = 0, isNormal: isNewTable } = nextRoom;
  prepareTable(nextRoom);
  globalData.matchID = matchID;
  globalData.mySite = -1;
  globalData.viewSite = -1;
  globalData.goldShowSiteID = 0;
  globalData.deskStateType = DeskState.none;
  globalData.clearProfitData();

  // A friend room keeps its status, and its desk, which `prepareTable` has stored.
  const isFriendRoom = globalData.bfID > 0;
  if (isFriendRoom) return;

  globalData.bfStatus = BfStatus.none;
  // A player who returns to a desk outside tournaments already knows its id. All others get one from the server.
  const isReturningToDesk = !isNewTable && !matchID;
  if (!isReturningToDesk) globalData.deskID = 0;
}
