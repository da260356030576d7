import { globalData } from '../../core/state/GlobalData.ts';
import { roomRow, ruleRow } from '../../services/rooms/roomRows.ts';

/** What a table shows about its room. */
export interface TableRoom {
  name: string;
  stake: number;
  /** The special rule of the room. */
  special?: string;
  /** The room's payout cap: the most that a player can lose at once. 0 means no limit. */
  cap: number;
}

declare module '../../core/state/tableRecords.ts' {
  interface TableData {
    room?: TableRoom | null;
    stakeColumn?: 'golddeposit' | 'roomticket';
    /** Details of the friend room. */
    bfdata?: any;
  }
}

interface Row {
  rulename?: string;
  roomname?: string;
  golddeposit?: number;
  roomticket?: number;
  ceilingcoins?: number;
  playId?: number;
}

/** Data from the running game, or else from the room's row. Null if there is none. */
export function roomOf(roomId = globalData.goldSiteID): TableRoom | null {
  const { gameData } = globalData;
  if (gameData?.room) return gameData.room;
  const row = roomRow(roomId) as Row | undefined;
  if (!row) return null;
  const { rulename = '', roomname = '', ceilingcoins = 0, playId = 0 } = row;
  const { roomid: roomsOfRule = [], specialrule: specialRules } = ruleRow(playId) ?? {};
  return {
    name: `${rulename} ${roomname}`.trim(),
    stake: row[gameData?.stakeColumn ?? 'golddeposit'] ?? 0,
    cap: ceilingcoins,
    special: specialRules?.[roomsOfRule.indexOf(roomId)],
  };
}

/** A number from the room's rules; friend rooms and tournaments have their own. Missing numbers are 0. */
export function ruleValue(index: number): number {
  return currentRules()?.[index] ?? 0;
}

function currentRules(): number[] | undefined {
  const { matchID, goldSiteID, gameData, entergame } = globalData;
  if (matchID > 0) return entergame?.rule as number[] | undefined;
  if (globalData.isAmongFriends()) return gameData!.bfdata?.rule;
  return roomRow(goldSiteID)?.roomrule as number[] | undefined;
}
