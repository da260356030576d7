import { D, rowsOf, type Table } from '../../../core/config/D.ts';
import { ABTESTTYPE } from '../../../core/constants/ABTESTTYPE.ts';
import type { VipLevelRow } from '../../../services/player/vipLevels.ts';
import type { RuleRow } from '../../../services/rooms/roomRows.ts';

declare module '../../../services/player/vipLevels.ts' {
  interface VipLevelRow {
    id?: number;
    /** The test group that the row is for. */
    ABgroup?: number;
  }
}
declare module '../../../core/state/rooms.ts' {
  interface RoomRuleRow {
    /** The test group that the room is for. */
    ab_group_id?: number | null;
  }
}

/** A test group of the player, from second to second. Its place in the list is its kind. */
export interface GroupEntry {
  char_group_id: number;
  start_time: number;
  end_time: number;
}

export type Groups = Record<ABTESTTYPE, number>;

/** The player's group of each kind; 0 for one whose time is not now. */
export function groupsAt(list: readonly GroupEntry[], seconds: number): Groups {
  const [gold = 0, activity = 0, suibei = 0, vip = 0] = list.map(({ char_group_id, start_time, end_time }) =>
    start_time <= seconds && seconds <= end_time ? char_group_id : 0,
  );
  return [gold, activity, suibei, vip];
}

/** The VIP levels of a group by their number from 0; null when it has none of its own. */
export function vipLevelsOf(rows: Table<VipLevelRow>, group: number): Table<VipLevelRow> | null {
  const own = rowsOf(rows).filter((row) => row.ABgroup === group);
  // The first level of group 0 has the id 1, that of group 1 the id 201, of group 2 301.
  const levels = own.map((row) => [((row.id ?? 0) % (100 * (group + 1))) - 1, row]);
  return own.length ? Object.fromEntries(levels) : null;
}

/** The rooms of a rule that are for the player's group; none, when the rule makes no difference between groups. */
export function roomsFor({ roomid }: RuleRow, groups: Groups): number[] {
  const isSecondCurrency = D.roomRule[roomid[0] ?? 0]?.ruletype === 1;
  const group = groups[isSecondCurrency ? ABTESTTYPE.GROUP_SUIBEI : ABTESTTYPE.GROUP_GOLD];
  return roomid.filter((room) => D.roomRule[room]?.ab_group_id === group);
}
