import { globalData } from '../../core/state/GlobalData.ts';
import { roomRow, ruleRow } from '../../services/rooms/roomRows.ts';
import type { mjDataBase } from './mjDataBase.ts';

/** What a table says of its room. */
export interface TableRoom {
  name: string;
  stake: number;
  /** What else is told of it. */
  special?: string;
  /** Nobody loses more at once; 0 for any sum. */
  cap: number;
}

interface Row {
  rulename?: string;
  roomname?: string;
  golddeposit?: number;
  roomticket?: number;
  ceilingcoins?: number;
  playId?: number;
}

/** What the running game says itself, else the row of the room; null without one. */
export function roomOf(room = globalData.goldSiteID): TableRoom | null {
  const { room: own, stakeColumn = 'golddeposit' } = (globalData.gameData ?? {}) as Partial<mjDataBase>;
  const row = roomRow(room) as Row | undefined;
  if (own || !row) return own ?? null;
  const { rulename = '', roomname = '', [stakeColumn]: stake = 0, ceilingcoins = 0, playId = 0 } = row;
  const { roomid = [], specialrule } = ruleRow(playId) ?? {};
  const special = specialrule?.[roomid.indexOf(room)];
  return { name: `${rulename} ${roomname}`.trim(), stake, cap: ceilingcoins, special };
}

/** A number of the rule by which the room plays; friends and tournaments have their own. What is missing is 0. */
export function ruleOf(at: number): number {
  const { matchID, goldSiteID, gameData, entergame } = globalData;
  const own = globalData.isAmongFriends() ? (gameData as mjDataBase).bfdata?.rule : roomRow(goldSiteID)?.roomrule;
  const rule = matchID > 0 ? entergame?.rule : own;
  return (rule as number[] | undefined)?.[at] ?? 0;
}
