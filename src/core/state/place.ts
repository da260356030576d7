import { log } from '../../engine/log.ts';
import { GAME_TYPE } from '../constants/GAME_TYPE.ts';
import { type FriendsRoom, RoomState } from '../wire/hall/friendsRooms.ts';
import type { MatchRecord } from '../wire/matchTypes.ts';
import { BfStatus } from './BfStatus.ts';
import { DeskState } from './DeskState.ts';
import { newEvent, newPlace, newProfit, state } from './state.ts';
import type { DeskPlayer, RoomToEnter } from './tableRecords.ts';

/** How the player gets to a room, a desk, a seat and a hand, and how they leave them. */

/** The player's status for each `state` of their friend room. */
const STATUS_BY_STATE: Record<number, BfStatus | undefined> = {
  [RoomState.PLAYING]: BfStatus.playing,
  [RoomState.OVER]: BfStatus.over,
};

// ---- on the way

/** The player wants to go to this room. The data of the current table stays until `prepareDesk`. */
export function chooseRoom(room: RoomToEnter): void {
  state.entergame = room;
  // If a replay is still shown, it goes on until the next table opens.
  state.IsReplaying ||= !!room.replayInfo;
}

/** Sets what a table needs to know before it opens. */
export function chooseGame(gameId: number, seats: number): void {
  state.isguide = false;
  state.gameType = GAME_TYPE.NET_GAME;
  state.gameID = gameId;
  state.pNumMax = seats;
}

/** A player who watches a replay isn't in the friend room where the hand was played. */
const friendRoomOf = ({ bfID = 0, replayInfo }: RoomToEnter) => (replayInfo ? 0 : bfID);

/** Sets the data of the current table for a room to enter. The player is alone until the server assigns the seats. */
export function prepareDesk(room: RoomToEnter, { head, score }: Pick<DeskPlayer, 'head' | 'score'>): void {
  const { room_id = 0, user_num = 4, game_id = 0, replayInfo } = room;
  chooseGame(game_id, user_num);
  state.deskPlayers = [{ score, site: 0, uid: state.myUid, head }];

  // The room that the player sees may still belong to the previous table, because a reconnect can lead straight from one
  // table to another.
  if (room_id !== state.goldSiteID) enterCoinRoom(room_id, 0);

  state.IsReplaying = !!replayInfo;
  state.bfID = friendRoomOf(room);
  if (state.bfID) state.deskID = state.bfID;
}

// ---- tables and scenes

/** Clears all data about the room and the desk where the player was. */
export function leaveRoom(): void {
  Object.assign(state, newEvent(), newPlace(), newProfit());
}

export function enterTournament(matchId: number, record: MatchRecord): void {
  state.matchID = matchId;
  state.CurMatchConfig = record;
}

/** Ends the tournament, the replay or the friend room, but not the stay at the table. */
export function leaveEvent(): void {
  Object.assign(state, newEvent());
}

/** Like `leaveRoom`, but keeps what is already known about the next room, to which the player goes at once. */
export function leaveForRoom(room: RoomToEnter): void {
  const { CurMatchConfig, cur_lunci, bfData, bfStatus, deskID } = state;
  leaveRoom();

  const { matchID = 0, isNormal: isNewTable } = room;
  if (matchID) Object.assign(state, { matchID, CurMatchConfig, cur_lunci });
  else if (friendRoomOf(room)) Object.assign(state, { bfData, bfStatus });
  // A player who returns to a desk already knows its id. All others get one from the server.
  else if (!isNewTable) state.deskID = deskID;
}

/** The server has given the player a desk. `deskId` is 0 if they still wait for one. */
export function sitDown(deskId: number): void {
  state.deskID = deskId;
}

export function leaveDesk(): void {
  state.deskID = 0;
}

// ---- coin rooms

/** `shownRoom` is the room that the player has chosen, if the desk belongs to another one. */
export function enterCoinRoom(room: number, shownRoom = room): void {
  state.goldSiteID = room;
  state.goldShowSiteID = shownRoom;
}

// ---- seats

/** Stores who sits at the desk. If the player isn't among them, `ownSite` can tell from where they watch. */
export function storeSeats(players: DeskPlayer[], ownSite = siteOfPlayer(players)): void {
  state.deskPlayers = players;
  state.mySite = ownSite;
}

const siteOfPlayer = (players: DeskPlayer[]) => players.find(({ uid }) => uid === state.myUid)?.site ?? -1;

/** Stores the player's seat if it becomes known later than the players at the desk. */
export function takeSeat(site: number): void {
  state.mySite = site;
}

/** The desk has all its players, so the hand begins at once. */
export function seatForHand(deskId: number, players: DeskPlayer[], ownSite?: number): void {
  state.deskID = deskId;
  state.deskStateType = DeskState.playing;
  storeSeats(players, ownSite);
}

// ---- hands

/** Stores whether the player takes part in a hand, for example as the server reports it after a reconnect. */
export function storeDeskState(deskState: DeskState): void {
  state.deskStateType = deskState;
}

export const startSearch = (): void => storeDeskState(DeskState.searching);

/** The table has its players, or waits for friends. */
export const awaitHand = (): void => storeDeskState(DeskState.waiting);

export function beginHand(): void {
  state.deskStateType = DeskState.playing;
  state.bfStatus = BfStatus.playing;
}

/** The hand has ended for this player, who may now leave the table. */
export const endHand = (): void => storeDeskState(DeskState.over);

/** The player takes part in no hand: they only watch, take a lesson, or are on the way to another room. */
export const sitOut = (): void => storeDeskState(DeskState.none);

// ---- friend rooms

/** The player waits in a new friend room, whose details have to be fetched. */
export function waitForFriends(room: RoomToEnter & { bfID: number; game_id: number }): void {
  const { bfID, game_id, user_num = 4 } = room;
  leaveRoom();
  chooseRoom(room);
  chooseGame(game_id, user_num);
  // A friend room and its desk have the same id.
  state.bfID = state.deskID = bfID;
  state.bfStatus = BfStatus.waiting;
}

/** Stores the details of the friend room that the player is in. */
export function storeFriendRoom(room: FriendsRoom): void {
  log.debug('包房号 =', room.bf_pwd);
  state.bfData = room;
  state.bfStatus = STATUS_BY_STATE[room.state] ?? BfStatus.waiting;
}

/** The friend room has ended. The table may still have to show the last moves. */
export function endFriendRoom(): void {
  state.bfStatus = BfStatus.over;
}

/** The player is in no friend room any more. Its details stay, because its result may still be shown. */
export function leaveFriendRoom(): void {
  if (state.deskID === state.bfID) leaveDesk();
  state.bfID = 0;
}
