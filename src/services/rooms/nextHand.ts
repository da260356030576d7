import { PlayType } from '../../core/constants/PlayType.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, GmeventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { successOrNull } from '../../core/tools/replies.ts';
import { SAME_PLAYERS } from '../../core/wire/hall/coinRooms.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { hub } from '../../hub.ts';
import { createRequest } from '../../net/hall/hallBase.ts';
import { rememberLastRoom } from './deskRecord.ts';
import { DeskError, deskService } from './deskService.ts';
import { findRoom, offerShop, showNoRoomMessage } from './entry.ts';
import { matchGame, SEARCH_AT_TABLE, showChangeDeskTips } from './matching.ts';
import { againCheckNextSessions, RoomChange } from './roomChoice.ts';
import { currencyOf, currentRoom, roomRow, roomToEnter } from './roomRows.ts';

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

  const nextRoom = roomToEnter(row);
  globalData.chooseRoom(nextRoom);
  void matchGame(nextRoom);
  resetTable(row.roomid);
}

/** Reports that the player is ready for another hand with the same players. Returns whether the server accepts that. */
async function playAgainAtDesk(): Promise<boolean> {
  const { goldSiteID: room_id, deskID: desk_id } = globalData;
  // Cancel unpaid orders for cards. If their payment arrived later, the cards would be bought for a hand that has
  // already ended.
  hub.doubleCardHelper.forgetHand();
  hub.baoPeiCardHelper.forgetHand();
  return !!(await deskService.readyGold({ room_id, desk_id, type: SAME_PLAYERS }));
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
  if (row) globalData.chooseRoom(roomToEnter(row));

  // `goldchangedeskGame` may have set another room to show while the server looks for a desk.
  resetTable(roomToShow || nextRoom);
  roomToShow = 0;
  void showChangeDeskTips(SEARCH_AT_TABLE);
}
