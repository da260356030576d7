import { D, rowsOf } from '../../../core/config/D.ts';
import type { Played } from '../../../core/wire/hall/users.ts';

/** Returns the number of hands and the win rate for all rule sets together, weighted by the number of hands. */
export function overallStats(played: readonly Played[]): { hands: number; rate: string } {
  let hands = 0;
  let weightedRates = 0;
  for (const { total_count, win_rate = 0 } of played) {
    hands += total_count;
    weightedRates += total_count * win_rate;
  }

  // The server's rates are in hundredths of a percent. Round the average to two decimals, because these rates are
  // rounded, too. Otherwise, one win in four hands could appear as 24.9975% instead of 25%.
  const percentage = hands ? Math.round(weightedRates / hands) / 100 : 0;
  return { hands, rate: `${percentage}%` };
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
