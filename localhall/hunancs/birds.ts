import type { Seat } from '../../src/table/protocol/seats.ts';
import type { Outcome } from '../mahjong/Hand.ts';

const SEATS: readonly Seat[] = [0, 1, 2, 3];

/** What has hit each seat, by seat. */
export type Birds = readonly (readonly number[])[];

/** Birds hit by their number, counted from the winner: 1, 5 and 9 himself. */
export const birdsOf = (numbers: readonly number[], winner: Seat): Birds =>
  SEATS.map((seat) => numbers.filter((number) => (winner + number - 1) % SEATS.length === seat));

/** Each bird on the winner or on who pays doubles; what the two have raised is added. */
export function resultOf(
  { winner, from, times }: Pick<Outcome, 'from' | 'times'> & { winner: Seat },
  birds: Birds,
  raises: readonly number[] = [],
): number[] {
  const scores = SEATS.map((seat) => {
    if (seat === winner || (from !== null && seat !== from)) return 0;
    const hits = birds[seat]!.length + birds[winner]!.length;
    return -(times * 2 ** hits + (raises[seat] ?? 0) + (raises[winner] ?? 0));
  });
  return scores.with(winner, -scores.reduce((sum, score) => sum + score, 0));
}
