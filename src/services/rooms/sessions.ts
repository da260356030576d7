import { PlayType } from '../../core/constants/PlayType.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, GmeventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { successOrNull } from '../../core/tools/replies.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { log } from '../../engine/log.ts';
import { storage } from '../../engine/storage.ts';
import { hub } from '../../hub.ts';
import { createRequest } from '../../net/hall/hallBase.ts';
import { rememberLastRoom } from './deskRecord.ts';
import { DeskError, deskService } from './deskService.ts';
import {
  checkAndEnterGameByRoomId,
  enter_game_scene,
  enterRoom,
  findRoom,
  offerShop,
  showNoRoomMessage,
} from './entry.ts';
import { matchGame, SEARCH_AT_TABLE, showChangeDeskTips } from './matching.ts';
import { againCheckNextSessions, gethallFastGame, RoomChange } from './roomChoice.ts';
import { currencyOf, currentRoom, roomRow, roomToEnter } from './roomRows.ts';

declare module '../../core/state/tableRecords.ts' {
  interface RoomToEnter {
    /** The recorded hand that the table replays. */
    replayInfo?: ReplayInfo;
    a_id?: number;
  }
}

declare module '../../core/events/Events.ts' {
  interface Events {
    /**
     * Leaves the table. `onArrived` runs when the hall, or the window from which the table was opened, is shown. If
     * `toHall` is false, a player in a coin room stays on this screen and `onArrived` runs at once.
     */
    on_gamebf__closeroom: [onArrived?: () => void, toHall?: boolean];
    [EventName.gold_re_start_match]: [];
    g_againInit: [isFriendRoom: 0 | 1];
    refresh_gold_deskinfo: [rooms?: [id: number]];
  }
}

export interface ReplayInfo {
  gid: number;
  deskID: number;
  /** Number of the hand in its room, starting at 1. */
  juidx: number;
  /** When the hand ended, in milliseconds. */
  endTime: number;
  playerNum: number;
  bf_pwd: number;
}

const SAME_PLAYERS_TYPE = 2;
/** A game of two against two, in which players can't meet a streamer. */
const PAIRS_GAME = 1002;

/** Handles the hall's quick start. */
export function on_fastGame(): void {
  void checkAndEnterGameByRoomId(gethallFastGame());
}

// ---- after a hand

/**
 * Called after a hand in a coin room. If the player has to change rooms, the hall's quick start tries the new one first
 * next time.
 */
export function onHandOver(): void {
  // Don't remember this room, because the assistant plays there and not the player.
  if (globalData.entergame?.play_type === PlayType.WATCHING) return;

  const [change, room] = againCheckNextSessions();
  const hasToMove = change === RoomChange.HIGHER || change === RoomChange.LOWER;
  if (hasToMove) rememberLastRoom(room);
}

/**
 * Plays the next hand. With `sameDesk`, plays against the same players; returns true if the server agrees, and the
 * player then waits for the others. Otherwise, looks for a desk in the given room, or in the one that fits the player's
 * balance, and returns false.
 */
export async function goldAgainPlayGame(room = 0, sameDesk = false): Promise<boolean> {
  const [change, suitableRoom] = againCheckNextSessions();
  if (change === RoomChange.NONE_FITS) {
    offerCoinsOrLeave();
    return false;
  }

  if (sameDesk) return playAgainAtDesk();

  findNextDesk(room > 0 ? room : suitableRoom);
  return false;
}

/** Looks for a desk in this room, and clears the table for the next hand. */
function findNextDesk(room: number): void {
  const row = findRoom(room);
  if (!row) return;

  globalData.entergame = roomToEnter(row);
  void matchGame(globalData.entergame);
  resetTable(row.roomid);
}

/** Reports that the player is ready for another hand with the same players. Returns whether the server accepts that. */
async function playAgainAtDesk(): Promise<boolean> {
  const { goldSiteID: room_id, deskID: desk_id } = globalData;
  // Cancel unpaid orders for cards. If their payment arrived later, the cards would be bought for a hand that has
  // already ended.
  hub.doubleCardHelper.forgetHand();
  hub.baoPeiCardHelper.forgetHand();
  return !!(await deskService.readyGold({ room_id, desk_id, type: SAME_PLAYERS_TYPE }));
}

function offerCoinsOrLeave(): void {
  const leave = () => eventMananger.sendEvent(EventName.on_gamebf__closeroom, showNoRoomMessage);
  offerShop(currencyOf(currentRoom()), leave);
}

function resetTable(nextRoom: number): void {
  eventMananger.sendEvent(EventName.gold_re_start_match);
  eventMananger.sendEvent(GmeventName.refresh_gold_deskinfo, [nextRoom]);
  eventMananger.sendEvent(GmeventName.g_againInit, 0);
}

/** The room to show while the server looks for another desk. */
let roomToShow = 0;

/** Looks for another desk. Unused so far; for settlements that let the player change desks. */
export function goldchangedeskGame(room = 0): void {
  const [change] = againCheckNextSessions();
  if (change === RoomChange.NONE_FITS) return void offerCoinsOrLeave();

  roomToShow = room;
  const { deskID: desk_id, goldSiteID: room_id } = globalData;
  // Sent without a callback, so that the response arrives as a push message, which `onChangeDesk` handles.
  hub.msgHelper.sendMsg(globalData.myUid, 0, createRequest(Hall.changeDesk, { desk_id, room_id }));
}

/** Handles the response to `goldchangedeskGame`: clears the table and waits for the other desk. */
export function onChangeDesk(response: { ret: number; err_id?: number }): void {
  if (response.err_id === DeskError.NOT_ENOUGH_TO_CHANGE) {
    hub.UiToast.showToast(`${currencyOf(currentRoom()).name}不足请前往购买`);
    return;
  }
  if (!successOrNull(response)) return;

  const [, nextRoom] = againCheckNextSessions();
  const row = roomRow(nextRoom);
  if (row) globalData.entergame = roomToEnter(row);

  // `goldchangedeskGame` may have set another room to show while the server looks for a desk.
  resetTable(roomToShow || nextRoom);
  roomToShow = 0;
  void showChangeDeskTips(SEARCH_AT_TABLE);
}

// ---- other ways to a table

/** Enters the room of a live streamer, or another one that suits the player better. */
export function snipeAnchor(room: number, streamer: number): void {
  if (globalData.deskID > 0) return void log.error('already at a desk', globalData.deskID);

  const row = roomRow(room);
  if (!row) return void on_fastGame();
  if (row.gameid === PAIRS_GAME) return void hub.UiToast.showToast('该场次暂不支持狙击');

  const { balance } = currencyOf(room);
  const hasTooLittle = balance < row.mincoins;
  const hasTooMuch = row.maxcoins > 0 && balance > row.maxcoins;
  if (hasTooLittle) void checkAndEnterGameByRoomId(room);
  else if (hasTooMuch) on_fastGame();
  else enterRoom(row, { anchorId: streamer });
}

/** Replays a hand of a coin room. A hand played by an assistant is shown from the assistant's seat. */
export function toGlodGameReplay(record: { room_id: number; desk_id: number; end_time: number; a_id?: number }): void {
  const row = findRoom(record.room_id);
  if (!row) return;

  const { gameid, personnum, roomid } = row;
  const replayInfo = {
    gid: gameid,
    deskID: record.desk_id,
    juidx: 1,
    endTime: record.end_time * 1000,
    playerNum: personnum,
    bf_pwd: 0,
  };

  globalData.entergame = {
    isNormal: true,
    game_id: gameid,
    user_num: personnum,
    replayInfo,
    play_type: 0,
    a_id: record.a_id ?? 0,
    room_id: roomid,
  };
  enter_game_scene(gameid);
}

/**
 * Whether a new player still has to see the tutorial for their first hand. Returns false if `gameId` is 0 or the
 * request fails.
 */
export async function checkGameCount(gameId: number): Promise<boolean> {
  const key = `enter_cjwfkwx4131_NewHandGuide${globalData.myUid}`;
  if (!gameId || storage.get(key)) return false;

  const reply = successOrNull(await hub.userService.getLXNewHand());
  if (!reply) return false;

  const hasSeenTutorial = reply.is_received !== 0;
  if (hasSeenTutorial) storage.set(key, 'true');
  return !hasSeenTutorial;
}
