import { BfStatus } from '../../core/state/BfStatus.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { insist } from '../../core/tools/insist.ts';
import { type FriendsRoom, RoomState } from '../../core/wire/hall/friendsRooms.ts';
import { log } from '../../engine/log.ts';
import { done } from '../shared/replies.ts';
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
/** By the room's `state`. */
const STATUS: Record<number, BfStatus | undefined> = {
  [RoomState.PLAYING]: BfStatus.playing,
  [RoomState.OVER]: BfStatus.over,
};

let bfData: FriendsRoom | null = null;

/** The room that the player is in; asked for when it isn't known yet, null when it can't be had. */
export async function getbfData(): Promise<FriendsRoom | null> {
  const { bfID } = globalData;
  if (!bfID || bfData?.bf_id === bfID) return bfData;
  return done(await insist(() => stateRoomService.getStateRoomInfo({ bf_id: bfID })));
}

export const returnBFdata = (): FriendsRoom | null => bfData;

/** The player is at no table any more. */
export function clearbfData(): void {
  clearData();
  Object.assign(globalData, NO_TABLE);
  globalData.clearProfitData();
}

/** Forgets tournament, replay and room, but not the table. */
export function clearData(): void {
  Object.assign(globalData, NO_MATCH);
  bfData = null;
}

/** Every answer about the player's room counts, whoever asked; those about other rooms change nothing. */
export function onRoomInfo(room: FriendsRoom | null, asked = room?.bf_id): void {
  if (!asked || asked !== globalData.bfID) return;
  if (!room) return void clearbfData();
  log.debug('包房号 =', room.bf_pwd);
  bfData = room;
  globalData.bfStatus = STATUS[room.state] ?? BfStatus.waiting;
}

/** The way back to the room, or to none, for who can't enter another. */
export function wayBack(): () => void {
  const { bfID, deskID, bfStatus, entergame } = globalData;
  const room = bfData;
  return () => {
    Object.assign(globalData, { bfID, deskID, bfStatus, entergame });
    bfData = room;
  };
}
