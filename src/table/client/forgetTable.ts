import { GameScence } from '../../core/constants/GameScence.ts';
import { BfStatus } from '../../core/state/BfStatus.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { app } from '../../engine/app.ts';
import { hub } from '../../hub.ts';
import { prepareTable } from '../../services/rooms/entry.ts';

/**
 * Resets the data of a table that the player has left. Data about the next table is kept if the player goes straight
 * there.
 */
export function resetTableData(): void {
  const nextRoom = globalData.entergame ?? {};
  const isNextTableOpening = GameScence[nextRoom.game_id ?? 0] === app.requestedScene;
  if (!isNextTableOpening) {
    hub.stateRoomManger.clearbfData();
    return;
  }

  prepareTable(nextRoom);
  const { matchID = 0, isNormal: isNewTable } = nextRoom;
  Object.assign(globalData, {
    matchID,
    mySite: -1,
    viewSite: -1,
    goldShowSiteID: 0,
    deskStateType: DeskState.none,
  });

  // 0 for all tables outside friend rooms.
  const { bfID: friendRoom } = globalData;
  if (!friendRoom) globalData.bfStatus = BfStatus.none;

  // A player who returns to a desk outside tournaments already knows its id. For all others, the id is that of the
  // friend room, or 0 until the server assigns a desk.
  const knowsDesk = !isNewTable && !matchID;
  if (!knowsDesk) globalData.deskID = friendRoom;
  globalData.clearProfitData();
}
