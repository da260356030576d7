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
export function roomOf(room = globalData.goldSiteID): TableRoom | null {
  const { room: own, stakeColumn = 'golddeposit' } = globalData.gameData ?? {};
  const row = roomRow(room) as Row | undefined;
  if (own || !row) return own ?? null;
  const { rulename = '', roomname = '', [stakeColumn]: stake = 0, ceilingcoins = 0, playId = 0 } = row;
  const { roomid = [], specialrule } = ruleRow(playId) ?? {};
  const special = specialrule?.[roomid.indexOf(room)];
  return { name: `${rulename} ${roomname}`.trim(), stake, cap: ceilingcoins, special };
}

/** A number from the room's rules; friend rooms and tournaments have their own. Missing numbers are 0. */
export function ruleValue(index: number): number {
  const { matchID, goldSiteID, gameData, entergame } = globalData;
  const own = globalData.isAmongFriends() ? gameData!.bfdata?.rule : roomRow(goldSiteID)?.roomrule;
  const rule = matchID > 0 ? entergame?.rule : own;
  return (rule as number[] | undefined)?.[index] ?? 0;
}
