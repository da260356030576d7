import { sum } from '../../src/core/tools/sum.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import type { Outcome } from '../mahjong/Hand.ts';
import type { TianjinHand } from './TianjinHand.ts';

/**
 * The most that a player pays for a win, as a multiple of the room's stake. Stakes that the players have added
 * themselves (下炮) are paid on top of it.
 */
const MAX_PRICE = 32;

/** The outcome while the hand is still being played. */
const NO_WIN = { winner: null, times: 0 };

/** What a player gains and loses in a hand, as multiples of the room's stake. */
interface Bill {
  /** For the win itself. */
  win: number;
  kongs: number;
  /** Additional payments for kongs of winds or dragons. */
  honours: number;
  /** Additional payment if the winner had declared a ready hand without a level (独暴). */
  alone: number;
  /**
   * Additional payment if the winner had declared a ready hand with a level (上台), which is the number of their wild
   * tiles.
   */
  levels: number;
}

/** Returns what another player pays for a win with this multiplier, as a multiple of the room's stake. */
function priceOf({ banker, raises, stakes }: TianjinHand, winner: Seat, from: Seat, times: number): number {
  if (from === winner) return 0;
  const isBankerInvolved = from === banker || winner === banker;
  const doublings = isBankerInvolved ? raises[from]! + raises[winner]! : 0;
  const chosenStakes = (stakes[from] ?? 0) + (stakes[winner] ?? 0);
  return Math.min(MAX_PRICE, times * 2 ** doublings) + chosenStakes;
}

/**
 * The gains and losses by seat if the hand ends with this outcome. The other players pay for each kong, even if nobody
 * has won.
 */
export function billsOf(
  hand: TianjinHand,
  { winner, times }: Pick<Outcome, 'winner' | 'times'> = hand.outcome ?? NO_WIN,
): Bill[] {
  const bills = hand.board.seats.map((): Bill => ({ win: 0, kongs: 0, honours: 0, alone: 0, levels: 0 }));
  // Adds what all other players pay to a seat. `part` is the part of the bills that lists it.
  const pay = (part: keyof Bill, to: Seat, priceFor: (from: Seat) => number) => {
    for (const [from, bill] of bills.entries()) {
      if (from === to) continue;
      const price = priceFor(from);
      bill[part] -= price;
      bills[to]![part] += price;
    }
  };

  for (const to of bills.keys()) {
    const { stakes, honours } = hand.kongsOf(to);
    pay('kongs', to, () => stakes);
    pay('honours', to, () => honours);
  }

  if (winner === null) return bills;

  const timesWithoutDeclaration = times / hand.declaredTimes(winner);
  const basePrice = (from: Seat) => priceOf(hand, winner, from, timesWithoutDeclaration);
  pay('win', winner, basePrice);

  // What the declaration of a ready hand adds to the price is listed on its own.
  const declarationPrice = (from: Seat) => priceOf(hand, winner, from, times) - basePrice(from);
  const { declared: level } = hand.board.seats[winner]!;
  pay(level ? 'levels' : 'alone', winner, declarationPrice);

  return bills;
}

export const sumOf = (bill: Bill): number => sum(Object.values(bill));
