import { D, rowsOf } from '../../../core/config/D.ts';
import { dovTools } from '../../../core/tools/DovTools.ts';
import type { HallReply } from '../../../core/wire/hallMessages.ts';

type Played = HallReply<117035>['data'][number];

/** In words, from a percentage. */
const percent = (rate: number) => `${dovTools.toDecimal(rate)}%`;

/** Of all rules together; each counts as often as it was played. */
export function totalOf(played: readonly Played[]): { hands: number; rate: string } {
  const hands = played.reduce((sum, { total_count }) => sum + total_count, 0);
  const won = played.reduce((sum, { total_count, win_rate = 0 }) => sum + (total_count * win_rate) / 100, 0);
  return { hands, rate: percent(hands ? won / hands : 0) };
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
