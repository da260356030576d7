import { D, rowsOf } from '../../core/config/D.ts';
import { GameScence } from '../../core/constants/GameScence.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { inHours } from '../../core/tools/times.ts';
import { hub } from '../../hub.ts';
import { me } from '../player/me.ts';
import { deskRecord } from './deskRecord.ts';
import { currencyOf, currentRoom, playableRules, type RoomRow, roomRow, ruleRow } from './roomRows.ts';

/** Where the player goes on: 0 where he is, 3 higher, 2 lower; with -1 no room fits, and the room is the lowest. */
export type NextRoom = [code: 0 | 2 | 3 | -1, room: number];

export const isCanJoinByRoomId = (room: number): boolean => fits(room, ({ mincoins }) => mincoins);

/** After a hand less is enough to stay. */
const isCanAgainJoinByRoomId = (room: number): boolean =>
  fits(room, ({ leavecoins, mincoins }) => leavecoins || mincoins);

function fits(room: number, least: (row: RoomRow) => number): boolean {
  const row = roomRow(room);
  if (!row) return false;
  const { balance } = currencyOf(room);
  const isOpen = !row.Opentime?.length || inHours(row.Opentime);
  return isOpen && balance >= least(row) && (row.maxcoins === -1 || balance <= row.maxcoins);
}

/** Rooms that are not always there, and those of level 9, the player chooses himself. */
export function mayBeChosen(room: number): boolean {
  const row = roomRow(room);
  return isCanJoinByRoomId(room) && !globalData.isTimeLlimitRoom(row?.Showduration) && !globalData.isLevel9Room(row);
}

// ---- after a hand

export function againCheckNextSessions(room = currentRoom()): NextRoom {
  if (isCanAgainJoinByRoomId(room)) return [0, room];
  const rooms = roomsBeside(room);
  return move(room, rooms, rooms.findLast(mayBeChosen));
}

/** As if the player came anew: the lowest room that he may enter. */
export function againCheckNextSessions_noLeavecoins(room = currentRoom()): NextRoom {
  const rooms = roomsBeside(room);
  const to = rooms.find(isCanJoinByRoomId);
  return to === room ? [0, room] : move(room, rooms, to);
}

const roomsBeside = (room: number): number[] => ruleRow(roomRow(room)?.playId ?? 0)?.roomid ?? [];

function move(from: number, rooms: number[], to: number | undefined): NextRoom {
  if (to === undefined) return [-1, rooms[0] ?? from];
  return [to > from ? 3 : 2, to];
}

// ---- fast start

/** The lowest room of the rule that fits, else its first; -1 without such a rule. */
export function getFastEnterRoomIdByRuleId(ruleId: number): number {
  return chooseInRule(ruleId, (rooms) => rooms.find(mayBeChosen));
}

/** The highest that fits. */
export function getFastEnterRoomByFlashback(ruleId: number): number {
  return chooseInRule(ruleId, (rooms) => rooms.findLast(mayBeChosen));
}

function chooseInRule(ruleId: number, choose: (rooms: number[]) => number | undefined): number {
  const rooms = playableRules().find(({ ruleid }) => ruleid === Number(ruleId))?.roomid;
  return rooms ? (choose(rooms) ?? rooms[0]) : -1;
}

const FastGameisCanAgainJoinByRoomId = isCanJoinByRoomId;

function FastGameAgainCheckNextSessions(room = currentRoom()): NextRoom {
  if (FastGameisCanAgainJoinByRoomId(room)) return [0, room];
  const rooms = playableRules().find(({ roomid }) => roomid.includes(room))?.roomid ?? [];
  return move(room, rooms, rooms.findLast(mayBeChosen));
}

/** Who has played fewer hands begins low, however many coins he was given. */
const NEWCOMER = 10;
export const isNewcomer = (): boolean => me().all_ju < NEWCOMER;

/** The room that the hall's fast start leads to. */
export function gethallFastGame(): number {
  const start = startRoom();
  const [code, room] = FastGameAgainCheckNextSessions(start);
  return code === -1 || isNewcomer() ? getFastEnterRoomIdByRuleId(roomRow(start)?.playId ?? 0) : room;
}

/** The last one played, what is played where the player lives, what the operator wants, or any. */
function startRoom(): number {
  const wanted = [deskRecord.last_roomid, roomOfCity(), D.Client_Config[1]?.globalInt32 ?? 0];
  const first = () => rowsOf(D.roomRule as Record<number, RoomRow>).find(({ gameid }) => GameScence[gameid])?.roomid;
  return wanted.find(roomRow) ?? first() ?? 0;
}

function roomOfCity(): number {
  const { globalString, globalArry } = D.Client_Config[5] ?? {};
  const city = hub.httpHelper.ipData?.city;
  const at = city ? (globalString?.split(',').indexOf(city) ?? -1) : -1;
  return globalArry?.[at] ?? 0;
}
