import { D, rowsOf } from '../../core/config/D.ts';
import { GameScence } from '../../core/constants/GameScence.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { inHours } from '../../core/tools/times.ts';
import { hub } from '../../hub.ts';
import { me } from '../player/me.ts';
import { deskRecord } from './deskRecord.ts';
import { balanceIn, currentRoom, playableRules, type RoomRow, roomRow, ruleRow } from './roomRows.ts';

/**
 * Rows of `Client_Config`: the room that the quick start opens for players who haven't played yet, and the cities that
 * have a room of their own.
 */
const START_ROOM_ROW = 1;
const CITY_ROOMS_ROW = 5;

/**
 * Whether the player's next hand is in the same room, a lower or a higher one. If no room fits, the lowest one is
 * returned with `NONE_FITS`.
 */
export const RoomChange = { NONE_FITS: -1, SAME: 0, LOWER: 2, HIGHER: 3 } as const;
export type NextRoom = [change: (typeof RoomChange)[keyof typeof RoomChange], room: number];

/** Whether the coin room is open and the player's balance is within its limits. */
export const isCanJoinByRoomId = (room: number): boolean => isRoomSuitable(room, ({ mincoins }) => mincoins);

/** Whether the player may play another hand in the room. A lower balance may be enough than for entering. */
const isCanAgainJoinByRoomId = (room: number): boolean =>
  isRoomSuitable(room, ({ leavecoins, mincoins }) => leavecoins || mincoins);

/** Whether the room is open and suits the player's balance. `minimumOf` returns the lowest balance that is allowed. */
function isRoomSuitable(room: number, minimumOf: (row: RoomRow) => number): boolean {
  const row = roomRow(room);
  if (!row) return false;

  const isOpen = !row.Opentime?.length || inHours(row.Opentime);
  const balance = balanceIn(room);
  const hasEnough = balance >= minimumOf(row);
  const isBelowLimit = row.maxcoins === -1 || balance <= row.maxcoins;

  return isOpen && hasEnough && isBelowLimit;
}

/**
 * Whether the player may be moved to the room automatically. Rooms that aren't always shown and rooms of level 9 are
 * left to the player's choice.
 */
export function isAutoSelectable(room: number): boolean {
  const row = roomRow(room);
  return isCanJoinByRoomId(room) && !globalData.isTimeLlimitRoom(row?.Showduration) && !globalData.isLevel9Room(row);
}

// ---- after a hand

/**
 * Chooses the room for the player's next hand: the same one if they may stay, or else the highest that fits their
 * balance.
 */
export function againCheckNextSessions(room = currentRoom()): NextRoom {
  if (isCanAgainJoinByRoomId(room)) return [RoomChange.SAME, room];
  const rooms = roomsOfSameRule(room);
  return nextRoom(room, rooms, rooms.findLast(isAutoSelectable));
}

/** Chooses a room for the next hand as if the player had just arrived: the lowest one that they may enter. */
export function againCheckNextSessions_noLeavecoins(room = currentRoom()): NextRoom {
  const rooms = roomsOfSameRule(room);
  const lowestRoom = rooms.find(isCanJoinByRoomId);
  return lowestRoom === room ? [RoomChange.SAME, room] : nextRoom(room, rooms, lowestRoom);
}

const roomsOfSameRule = (room: number): number[] => ruleRow(roomRow(room)?.playId ?? 0)?.roomid ?? [];

/** Describes the move to the chosen room, or to the lowest one if none was chosen. */
function nextRoom(currentId: number, rooms: number[], chosenId: number | undefined): NextRoom {
  if (chosenId === undefined) return [RoomChange.NONE_FITS, rooms[0] ?? currentId];
  return [chosenId > currentId ? RoomChange.HIGHER : RoomChange.LOWER, chosenId];
}

// ---- quick start

/**
 * Returns the lowest room of the rule set that fits the player's balance, or its first room if none fits. Returns -1 if
 * the rule set can't be played.
 */
export function getFastEnterRoomIdByRuleId(ruleId: number): number {
  return chooseInRule(ruleId, (rooms) => rooms.find(isAutoSelectable));
}

/** Like `getFastEnterRoomIdByRuleId`, but returns the highest room that fits. */
export function getFastEnterRoomByFlashback(ruleId: number): number {
  return chooseInRule(ruleId, (rooms) => rooms.findLast(isAutoSelectable));
}

function chooseInRule(ruleId: number, choose: (rooms: number[]) => number | undefined): number {
  const rooms = playableRules().find(({ ruleid }) => ruleid === Number(ruleId))?.roomid ?? [];
  return choose(rooms) ?? rooms[0] ?? -1;
}

const FastGameisCanAgainJoinByRoomId = isCanJoinByRoomId;

function FastGameAgainCheckNextSessions(room = currentRoom()): NextRoom {
  if (FastGameisCanAgainJoinByRoomId(room)) return [RoomChange.SAME, room];
  const rooms = playableRules().find(({ roomid }) => roomid.includes(room))?.roomid ?? [];
  return nextRoom(room, rooms, rooms.findLast(isAutoSelectable));
}

/**
 * Players who have played fewer hands than this start in the lowest room that fits, however many coins they were given.
 */
const NEWCOMER_HANDS = 10;
export const isNewcomer = (): boolean => me().all_ju < NEWCOMER_HANDS;

/** Returns the room that the hall's quick start opens. */
export function gethallFastGame(): number {
  const startRoom = findStartRoom();
  const [change, suitableRoom] = FastGameAgainCheckNextSessions(startRoom);
  const hasSuitableRoom = change !== RoomChange.NONE_FITS;

  // The lowest room of the same rule set, or -1 if no rule set that can be played here contains the room.
  const lowestRoom = getFastEnterRoomIdByRuleId(roomRow(startRoom)?.playId ?? 0);
  const shouldStartLow = isNewcomer() && lowestRoom !== -1;

  return hasSuitableRoom && !shouldStartLow ? suitableRoom : lowestRoom;
}

/**
 * Returns the room where the quick start begins to look: the last one played, or else the one for the player's city,
 * the one chosen by the operator, or the first one whose game this client can show.
 */
function findStartRoom(): number {
  const roomOfOperator = D.Client_Config[START_ROOM_ROW]?.globalInt32 ?? 0;
  const preferredRoom = [deskRecord.last_roomid, roomOfCity(), roomOfOperator].find(roomRow);
  if (preferredRoom !== undefined) return preferredRoom;

  const allRooms = rowsOf(D.roomRule);
  return allRooms.find(({ gameid }) => GameScence[gameid])?.roomid ?? 0;
}

/** Returns the room for players from the player's city, or 0 if there is none. */
function roomOfCity(): number {
  const city = hub.httpHelper.ipData?.city;
  const row = D.Client_Config[CITY_ROOMS_ROW];
  const cities = row?.globalString?.split(',') ?? [];
  return city ? (row?.globalArry?.[cities.indexOf(city)] ?? 0) : 0;
}
