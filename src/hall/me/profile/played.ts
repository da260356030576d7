import { D, rowsOf } from '../../../core/config/D.ts';
import type { Played } from '../../../core/wire/hall/users.ts';

/** Of all rules together; each counts as often as it was played. */
export function totalOf(played: readonly Played[]): { hands: number; rate: string } {
  const hands = played.reduce((sum, { total_count }) => sum + total_count, 0);
  const won = played.reduce((sum, { total_count, win_rate = 0 }) => sum + total_count * win_rate, 0);
  // Rounded: one of three comes as 33.33%, and one of four would be told as 24.99%.
  return { hands, rate: `${hands ? Math.round(won / hands) / 100 : 0}%` };
}

/** What has been played comes first. */
export const inOrder = (played: readonly Played[]): Played[] =>
  [...played].sort((a, b) => Number(b.total_count > 0) - Number(a.total_count > 0) || a.rule_id - b.rule_id);

/** Row of `Client_Config`. */
const LISTED = 2;

/** The rules that the profile tells of. */
export function listedRules(): number[] {
  const listed: number[] | undefined = D.Client_Config[LISTED]?.globalArry;
  return listed?.flatMap((key) => D.gameRule[key]?.ruleid ?? []) ?? rowsOf(D.gameRule).map(({ ruleid }) => ruleid);
}
