import type { Seat } from '../../src/table/protocol/seats.ts';
import type { Outcome } from '../mahjong/Hand.ts';

const SEATS: readonly Seat[] = [0, 1, 2, 3];

/** The birds that hit each seat, by seat. */
export type Birds = readonly (readonly number[])[];

/** A bird hits the seat that its number reaches, counted from the winner. 1, 5 and 9 hit the winner. */
export const birdsOf = (numbers: readonly number[], winner: Seat): Birds =>
  SEATS.map((seat) => numbers.filter((number) => (winner + number - 1) % SEATS.length === seat));

/** The parts of a seat's result: for the hand itself, from raises, and from birds. */
export type Parts = [won: number, raised: number, birds: number];

export const totalOf = ([won, raised, birds]: Parts): number => won + raised + birds;

const NAMES = ['胡', '漂', '鸟'];

/** The parts of a seat's result as text. */
export const partsText = (parts: Parts): string =>
  parts.flatMap((part, index) => (part ? `${NAMES[index]}${part > 0 ? '+' : ''}${part}` : [])).join('、');

/**
 * Computes what a win brings each seat. Each bird on the winner or the payer doubles the payment, and the raises of
 * both are added.
 */
export function partsOf(
  { winner, from, times }: Pick<Outcome, 'from' | 'times'> & { winner: Seat },
  birds: Birds,
  raises: readonly number[] = [],
): Parts[] {
  const raisedBy = (seat: Seat) => raises[seat] ?? 0;
  const parts = SEATS.map((seat): Parts => {
    if (seat === winner || (from !== null && seat !== from)) return [0, 0, 0];
    const hits = birds[seat]!.length + birds[winner]!.length;
    return [-times, 0 - raisedBy(seat) - raisedBy(winner), times - times * 2 ** hits];
  });
  const gain = (part: 0 | 1 | 2) => parts.reduce((sum, lost) => sum - lost[part], 0);
  return parts.with(winner, [gain(0), gain(1), gain(2)]);
}
