import { BfStatus } from '../../core/state/BfStatus.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { showNoReply } from '../../core/tools/errorMessages.ts';
import { successOrNull } from '../../core/tools/replies.ts';
import { retryUntilReply } from '../../core/tools/retryUntilReply.ts';
import { type FriendsRoom, RoomState } from '../../core/wire/hall/friendsRooms.ts';
import { log } from '../../engine/log.ts';
import { stateRoomService } from './stateRoomService.ts';

const NO_MATCH = {
  round_infos: null,
  matchID: 0,
  CurMatchConfig: null,
  cur_lunci: 1,
  templateID: 0,
  IsReplaying: false,
};
const NO_TABLE = {
  deskID: 0,
  gameID: 0,
  bfStatus: BfStatus.none,
  bfID: 0,
  mySite: -1,
  viewSite: -1,
  goldSiteID: -1,
  goldShowSiteID: 0,
  deskStateType: DeskState.none,
};
/** The player's status for each `state` of their friend room. */
const STATUS_BY_STATE: Record<number, BfStatus | undefined> = {
  [RoomState.PLAYING]: BfStatus.playing,
  [RoomState.OVER]: BfStatus.over,
};

let bfData: FriendsRoom | null = null;

/**
 * Returns the friend room that the player is in, and fetches it if it isn't known yet. Returns null if there is none or
 * the request failed.
 */
export async function getbfData(): Promise<FriendsRoom | null> {
  const { bfID } = globalData;
  if (!bfID || bfData?.bf_id === bfID) return bfData;

  const response = await retryUntilReply(() => stateRoomService.getStateRoomInfo({ bf_id: bfID }));
  // If the connection dropped, no error is shown, because the next login opens the room.
  if (!response && globalData.loginState) showNoReply();
  return successOrNull(response);
}

export const returnBFdata = (): FriendsRoom | null => bfData;

/** Clears all data about the table at which the player was. */
export function clearbfData(): void {
  clearData();
  Object.assign(globalData, NO_TABLE);
  globalData.clearProfitData();
}

/** Clears the data of the tournament, the replay and the friend room, but not that of the table. */
export function clearData(): void {
  Object.assign(globalData, NO_MATCH);
  bfData = null;
}

/**
 * Called after a friend room was fetched. Stores the room if the player is in it. If the player's room no longer
 * exists, clears the stored data.
 */
export function onRoomInfo(room: FriendsRoom | null, requestedId = room?.bf_id): void {
  const isOwnRoom = !!requestedId && requestedId === globalData.bfID;
  if (!isOwnRoom) return;
  if (!room) {
    // The result of a room that has just ended still needs the data.
    if (globalData.bfStatus !== BfStatus.over) clearbfData();
    return;
  }

  log.debug('包房号 =', room.bf_pwd);
  bfData = room;
  globalData.bfStatus = STATUS_BY_STATE[room.state] ?? BfStatus.waiting;
}

/**
 * Saves the friend room that the player is in, if any, and returns a function that restores it. Needed if the player
 * can't enter another room. `deskID` is the room's desk, which has to be given if `globalData` already contains another.
 */
export function saveCurrentRoom(deskID = globalData.deskID): () => void {
  const { bfID, bfStatus, entergame } = globalData;
  const room = bfData;
  return () => {
    Object.assign(globalData, { bfID, deskID, bfStatus, entergame });
    bfData = room;
  };
}
