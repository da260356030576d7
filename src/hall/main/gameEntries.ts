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
  const played = D.roomRule?.[lastRoom]?.playId ?? 0;
  return D.gameRule[rules.includes(played) ? played : (rules[0] ?? 0)] ?? null;
}

/** The rules whose players an entry counts. */
export function countedRules(row: BtnEntryRow, lastRoom: number): number[] {
  const target = row.goto || lastRuleOf(row, lastRoom)?.goto;
  return D.systemUI[target]?.args?.[0]?.rule_ids ?? [];
}

/** Where a part of the way between two account levels lies, and its text. */
export function levelProgress(level: number, exp: number): number {
  const [now, next] = [D.accountLevel[level] as any, D.accountLevel[level + 1] as any];
  return next ? (exp - (now?.exp ?? 0)) / (next.exp - (now?.exp ?? 0)) : 1;
}

/** Features that this level opens and the one before did not. */
export function newlyUnlocked(level: number): number[] {
  const [now, before] = [D.accountLevel[level] as any, D.accountLevel[level - 1] as any];
  if (!now?.unlockDes || !before) return [];
  return (now.funcUnlock ?? []).filter((id: number) => !before.funcUnlock?.includes(id));
}
