import { D, rowsOf, type Table } from '../../../core/config/D.ts';
import { ABTESTTYPE } from '../../../core/constants/ABTESTTYPE.ts';
import type { TestGroup } from '../../../core/wire/hall/login.ts';
import type { VipLevelRow } from '../../../services/player/vipLevels.ts';
import type { RuleRow } from '../../../services/rooms/roomRows.ts';

declare module '../../../services/player/vipLevels.ts' {
  interface VipLevelRow {
    id?: number;
    /** The A/B test group whose players get the VIP level of this row. */
    ABgroup?: number;
  }
}
declare module '../../../core/state/rooms.ts' {
  interface RoomRuleRow {
    /** The A/B test group whose players see this room. */
    ab_group_id?: number | null;
  }
}

type Groups = Record<ABTESTTYPE, number>;

/** Returns the player's A/B test group of each kind. Outside the period of its test, a group counts as 0. */
export function activeGroups(list: readonly TestGroup[], nowInSeconds: number): Groups {
  const currentGroupOf = ({ char_group_id, start_time, end_time }: TestGroup) => {
    const isActive = start_time <= nowInSeconds && nowInSeconds <= end_time;
    return isActive ? char_group_id : 0;
  };

  // The list has one entry for each `ABTESTTYPE`, in this order. The last ones may be missing.
  const [gold = 0, activity = 0, suibei = 0, vip = 0] = list.map(currentGroupOf);
  return [gold, activity, suibei, vip];
}

/**
 * Returns the VIP levels of an A/B test group by their number, starting at 0. Returns null if the group has none of its
 * own.
 */
export function vipLevelsOf(rows: Table<VipLevelRow>, group: number): Table<VipLevelRow> | null {
  const groupRows = rowsOf(rows).filter((row) => row.ABgroup === group);
  if (!groupRows.length) return null;

  // The ids of VIP levels start at 1 for group 0, at 201 for group 1, and at 301 for group 2. Divided by this number,
  // they leave a remainder that counts from 1 in each group.
  const divisor = 100 * (group + 1);
  const levels: Table<VipLevelRow> = {};
  for (const row of groupRows) {
    const { id = 0 } = row;
    const level = (id % divisor) - 1;
    levels[level] = row;
  }

  return levels;
}

/**
 * Returns the rooms of a rule set for the player's A/B test group. Empty if the rule set has no rooms for that group.
 */
export function roomsFor({ roomid }: RuleRow, groups: Groups): number[] {
  const firstRoom = D.roomRule[roomid[0] ?? 0];
  const isSecondCurrency = firstRoom?.ruletype === 1;
  const group = groups[isSecondCurrency ? ABTESTTYPE.GROUP_SUIBEI : ABTESTTYPE.GROUP_GOLD];
  return roomid.filter((room) => D.roomRule[room]?.ab_group_id === group);
}
