import { D } from '../../core/config/D.ts';
import type { BtnEntryRow } from '../../core/tools/navigation.ts';

declare module '../../core/tools/navigation.ts' {
  interface BtnEntryRow {
    /** Rules that it may go on with. */
    lastruleid?: number[] | null;
    /** What gates it, as a number of `FunctionType`; 0 for nothing. */
    systemid?: number;
    /** A word on its flag. */
    tipsname?: string;
  }
}

declare module '../../core/state/rooms.ts' {
  interface RoomRuleRow {
    /** Row of `gameRule`. */
    playId?: number;
    rulename?: string;
    roomname?: string;
  }
}

/** The rule that an entry goes on with: the one played last when it is one of its own, else its first. */
export function lastRuleOf(row: BtnEntryRow | undefined, lastRoom: number): any {
  const rules = row?.lastruleid ?? [];
  const played = D.roomRule[lastRoom]?.playId ?? 0;
  return D.gameRule[rules.includes(played) ? played : (rules[0] ?? 0)] ?? null;
}

/** The rules whose players an entry counts; none where it leads to no coin rooms. */
export function countedRules(row: BtnEntryRow, lastRoom: number): number[] {
  const first = D.gameRule[row.lastruleid?.[0] ?? 0];
  const target = [row.goto, lastRuleOf(row, lastRoom)?.goto, first?.goto].find((id) => id && D.systemUI[id]);
  const rules: number[] = D.systemUI[target]?.args?.[0]?.rule_ids ?? [];
  return rules.filter((rule) => D.gameRule[rule]);
}
