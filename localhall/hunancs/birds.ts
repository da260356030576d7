import type { Seat } from '../../src/table/protocol/seats.ts';
import type { Outcome } from '../mahjong/Hand.ts';

const SEATS: readonly Seat[] = [0, 1, 2, 3];

/**
 * A bonus tile that is drawn after a win. If the win was before the first discard, each of two dice counts as a bird.
 * Each bird doubles the payments from and to the seat that it hits.
 */
export interface Bird {
  /** The value of the tile, or the number on the die. */
  value: number;
  /** The seat that the bird hits, or null if that player neither wins nor pays. */
  seat: Seat | null;
}

/**
 * Returns the seat that a bird with this number hits, counted from the winner: 1, 5 and 9 hit the winner. If the
 * winning tile was discarded, only the winner and the discarder `from` can be hit, because the others don't pay.
 */
export function seatHitBy(number: number, winner: Seat, from: Seat | null = null): Seat | null {
  const seat = (winner + number - 1) % SEATS.length;
  const isInvolved = from === null || seat === from || seat === winner;
  return isInvolved ? seat : null;
}

/** Returns how many birds hit each seat. */
export const countHits = (birds: readonly Bird[]): number[] =>
  SEATS.map((seat) => birds.filter((bird) => bird.seat === seat).length);

/** What a seat has won or lost: for the hand itself, for raises of the stake, and for birds (bonus tiles). */
export interface Parts {
  hand: number;
  raises: number;
  birds: number;
}

export const noParts = (): Parts => ({ hand: 0, raises: 0, birds: 0 });

export const totalOf = ({ hand, raises, birds }: Parts): number => hand + raises + birds;

/**
 * The parts of a seat's result as text, such as "胡+6、鸟-2". `early` is what wins before the first discard have
 * contributed to them. It is listed as a single amount, which includes the birds for these wins.
 */
export function partsText({ hand, raises, birds }: Parts, early = noParts()): string {
  const amounts = {
    起手胡: totalOf(early),
    胡: hand - early.hand,
    漂: raises - early.raises,
    鸟: birds - early.birds,
  };
  return Object.entries(amounts)
    .filter(([, points]) => points)
    .map(([name, points]) => `${name}${points > 0 ? '+' : ''}${points}`)
    .join('、');
}

/**
 * Computes what a win brings each seat. Each bird (bonus tile) that hits the winner or the payer doubles the payment.
 * By how much the winner and the payer have raised the stake is added.
 */
export function partsOf(
  { winner, from, times }: Pick<Outcome, 'from' | 'times'> & { winner: Seat },
  birds: readonly Bird[],
  raises: readonly number[] = [],
): Parts[] {
  const parts = SEATS.map(noParts);
  const losers = SEATS.filter((seat) => seat !== winner);
  const payers = from === null ? losers : [from];
  const hitCounts = countHits(birds);

  for (const payer of payers) {
    const hits = hitCounts[payer]! + hitCounts[winner]!;
    const price: Parts = {
      hand: times,
      raises: (raises[payer] ?? 0) + (raises[winner] ?? 0),
      birds: times * 2 ** hits - times,
    };
    for (const part of ['hand', 'raises', 'birds'] as const) {
      parts[payer]![part] -= price[part];
      parts[winner]![part] += price[part];
    }
  }

  return parts;
}
