import { D } from '../../core/config/D.ts';
import type { BtnEntryRow } from '../../core/tools/navigation.ts';

declare module '../../core/tools/navigation.ts' {
  interface BtnEntryRow {
    /** Rule sets that the button can open directly. */
    lastruleid?: number[] | null;
    /** The `FunctionType` that unlocks the button; 0 if it is always available. */
    systemid?: number;
    /** Text on its flag. */
    tipsname?: string;
  }
}

declare module '../../core/state/rooms.ts' {
  interface RoomRuleRow {
    /** The id of a row in `gameRule`. */
    playId?: number;
    rulename?: string;
    roomname?: string;
  }
}

/**
 * Returns the rule set that a button opens: the one played last if it is one of the button's own, otherwise the first
 * of these.
 */
export function lastRuleOf(row: BtnEntryRow | undefined, lastRoom: number): any {
  const rules = row?.lastruleid ?? [];
  const lastPlayedRule = D.roomRule[lastRoom]?.playId ?? 0;
  return D.gameRule[rules.includes(lastPlayedRule) ? lastPlayedRule : (rules[0] ?? 0)] ?? null;
}

/** Returns the rule sets whose players a button counts. Empty if it doesn't lead to coin rooms. */
export function countedRules(row: BtnEntryRow, lastRoom: number): number[] {
  const firstRule = D.gameRule[row.lastruleid?.[0] ?? 0];
  const target = [row.goto, lastRuleOf(row, lastRoom)?.goto, firstRule?.goto].find((id) => id && D.systemUI[id]);
  const rules: number[] = D.systemUI[target]?.args?.[0]?.rule_ids ?? [];
  return rules.filter((rule) => D.gameRule[rule]);
}
