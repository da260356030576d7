import { D, rowsOf } from '../../../core/config/D.ts';
import type { Played } from '../../../core/wire/hall/users.ts';

/** Returns the number of hands and the win rate for all rule sets together, weighted by the number of hands. */
export function overallStats(played: readonly Played[]): { hands: number; rate: string } {
  const hands = played.reduce((sum, { total_count }) => sum + total_count, 0);
  const weightedWins = played.reduce((sum, { total_count, win_rate = 0 }) => sum + total_count * win_rate, 0);
  // Rounded to two decimals because the server's rates are rounded, too. Otherwise, one win in four hands could appear
  // as 24.9975% instead of 25%.
  return { hands, rate: `${hands ? Math.round(weightedWins / hands) / 100 : 0}%` };
}

/** Sorts the rule sets by id, with those that have been played first. */
export const sortPlayed = (played: readonly Played[]): Played[] =>
  [...played].sort((a, b) => Number(b.total_count > 0) - Number(a.total_count > 0) || a.rule_id - b.rule_id);

/** Row of `Client_Config` that lists the rule sets shown in the profile. */
const LISTED_RULES_ROW = 2;

/** Returns the rule sets that the profile lists. */
export function listedRules(): number[] {
  const listedKeys: number[] | undefined = D.Client_Config[LISTED_RULES_ROW]?.globalArry;
  const rows = listedKeys ? listedKeys.flatMap((key) => D.gameRule[key] ?? []) : rowsOf(D.gameRule);
  return rows.map(({ ruleid }) => ruleid);
}
