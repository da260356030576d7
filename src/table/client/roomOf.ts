import { globalData } from '../../core/state/GlobalData.ts';
import { type GameWithOptions, optionsOf, type RoomOptions } from '../../services/rooms/roomOptions.ts';
import { roomRow, ruleRow } from '../../services/rooms/roomRows.ts';

/** What a table shows about its room. */
export interface TableRoom {
  name: string;
  stake: number;
  /** Text about a special rule of the room, shown after the stake. */
  special?: string;
  /** The room's payout cap for a single payment. 0 means no limit. */
  cap: number;
}

declare module '../../core/state/tableRecords.ts' {
  interface TableData {
    room?: TableRoom | null;
    stakeColumn?: 'golddeposit' | 'roomticket';
    /** What the stake is called at the table, including the space before the number. */
    stakeLabel?: string;
  }
}

/**
 * Returns the name, stake and payout cap of a room. They come from the running game if it sets its own, and otherwise
 * from the room's configuration row. Returns null if there is none.
 */
export function roomOf(roomId = globalData.goldSiteID): TableRoom | null {
  const { gameData } = globalData;
  if (gameData?.room) return gameData.room;

  const row = roomRow(roomId);
  if (!row) return null;

  const { rulename = '', roomname = '', ceilingcoins = 0, playId: ruleId = 0 } = row;
  const stakeColumn = gameData?.stakeColumn ?? 'golddeposit';

  // A rule set lists its rooms and, in the same order, the text about the special rule of each room.
  const { roomid: roomsOfRule = [], specialrule: specialRules } = ruleRow(ruleId) ?? {};
  const special = specialRules?.[roomsOfRule.indexOf(roomId)];

  return { name: `${rulename} ${roomname}`.trim(), stake: row[stakeColumn] ?? 0, cap: ceilingcoins, special };
}

/** Returns the options of the current coin room, friend room or tournament, which belongs to the given game. */
export function currentOptions<Game extends GameWithOptions>(game: Game): RoomOptions<Game> {
  return optionsOf(game, currentRules() ?? []);
}

function currentRules(): number[] | undefined {
  const { matchID, goldSiteID, bfData, entergame, IsReplaying } = globalData;
  const isAmongFriends = globalData.isAmongFriends();
  if (isAmongFriends && !IsReplaying) return bfData?.rule;
  // In tournaments and replays, only the rules are known, not the room.
  if (isAmongFriends || matchID > 0) return entergame?.rule as number[] | undefined;
  return roomRow(goldSiteID)?.roomrule;
}
