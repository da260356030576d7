import { D } from '../../core/config/D.ts';
import type { BtnEntryRow } from '../../core/tools/navigation.ts';
import type { RuleRow } from '../../services/rooms/roomRows.ts';

declare module '../../core/tools/navigation.ts' {
  interface BtnEntryRow {
    /** Ids of the rule sets that the game's button can open directly. */
    lastruleid?: number[] | null;
    /** The `FunctionType` that has to be unlocked before the game's button works; 0 if it always works. */
    systemid?: number;
    /** Text on the flag of the game's button. */
    tipsname?: string;
  }
}

declare module '../../services/rooms/roomRows.ts' {
  interface RuleRow extends Pick<BtnEntryRow, 'effurl' | 'effpos' | 'effscale'> {
    /** Address of the picture on the game's button. */
    bigIcon?: string;
  }
}

declare module '../../core/state/rooms.ts' {
  interface RoomRuleRow {
    /** Id of the room's rule set in the table `gameRule`. */
    playId?: number;
    rulename?: string;
    roomname?: string;
  }
}

/**
 * Returns the rule set that a game's button opens: the one played last if it is one of the button's own, otherwise the
 * first of these.
 */
export function lastRuleOf(entry: BtnEntryRow | undefined, lastRoom: number): RuleRow | null {
  const ownRuleIds = entry?.lastruleid ?? [];
  const lastPlayedId = D.roomRule[lastRoom]?.playId ?? 0;
  const ruleId = ownRuleIds.includes(lastPlayedId) ? lastPlayedId : (ownRuleIds[0] ?? 0);
  return D.gameRule[ruleId] ?? null;
}

/**
 * Returns the rule sets that a game's button leads to. The button shows how many players they have. Empty if it doesn't
 * lead to coin rooms.
 */
export function countedRules(entry: BtnEntryRow, lastRoom: number): number[] {
  const firstRule = D.gameRule[entry.lastruleid?.[0] ?? 0];
  const possibleTargets = [entry.goto, lastRuleOf(entry, lastRoom)?.goto, firstRule?.goto];
  const target = possibleTargets.find((id) => id && D.systemUI[id]);
  const ruleIds: number[] = D.systemUI[target ?? 0]?.args?.[0]?.rule_ids ?? [];
  return ruleIds.filter((id) => D.gameRule[id]);
}
