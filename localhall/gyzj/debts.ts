import { sum } from '../../src/core/tools/sum.ts';
import { handOf } from '../../src/table/board/Board.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { BLACK, GOLDEN_FLAG, PLAIN } from '../../src/variants/gyzj/chickens.ts';
import type { GuiyangHand } from './GuiyangHand.ts';

type Part = 'win' | 'kongs' | 'chickens' | 'raises';

/** What one seat owes another, and what for. */
export interface Debt {
  part: Part;
  from: Seat;
  to: Seat;
  points: number;
}

/** A seat's chickens (bonus tiles) of one value. */
interface CountedChicken {
  value: number;
  count: number;
  /** Set if they are golden, or if the seat was the first to discard one of them, see `FIRST_FLAGS`. */
  flag: number;
  /** What each other player pays for them if the seat's hand is ready. */
  points: number;
}

/** What each other player pays for a kong. */
const KONG_POINTS = 3;
/**
 * Flags for the first chicken (bonus tile) of each value that was discarded. Another player may have claimed it. The
 * second flag of each pair stands for a golden one.
 */
const FIRST_FLAGS: Record<number, Record<'unclaimed' | 'claimed', [ordinary: number, golden: number]> | undefined> = {
  [PLAIN]: { unclaimed: [4, 5], claimed: [8, 9] },
  [BLACK]: { unclaimed: [6, 7], claimed: [10, 12] },
};

/**
 * Counts a seat's tiles of each chicken (bonus tile) value. Values without any are left out, unless the seat was the
 * first to discard one and another player has taken it. Chickens of the value `golden` count twice.
 */
export function chickensOf(
  hand: GuiyangHand,
  seat: Seat,
  chickenValues: readonly number[],
  golden?: number,
): CountedChicken[] {
  const { discards, melds } = hand.board.seats[seat]!;
  const tiles = [...handOf(hand.board.seats[seat]!), ...discards, ...melds.flatMap((meld) => meld.tiles)];

  return chickenValues.flatMap((value): CountedChicken[] => {
    const count = tiles.filter((tile) => tile.value === value).length;
    const first = hand.firstChickens.find((chicken) => chicken.seat === seat && chicken.tile.value === value);
    if (!count && !first) return [];

    const firstFlags = first && FIRST_FLAGS[value]![first.isClaimed ? 'claimed' : 'unclaimed'];
    const [ordinaryFlag, goldenFlag] = firstFlags ?? [0, GOLDEN_FLAG];
    // The first chicken counts once more, unless it was claimed.
    const counted = first && !first.isClaimed ? count + 1 : count;

    const isGolden = value === golden;
    return [{ value, count, flag: isGolden ? goldenFlag : ordinaryFlag, points: isGolden ? 2 * counted : counted }];
  });
}

/** Lists what the players owe each other at the end of a hand. */
export function debtsOf(hand: GuiyangHand, isReady: readonly boolean[], chickens: readonly CountedChicken[][]): Debt[] {
  const { raises, firstChickens, board } = hand;
  const seats = [...board.seats.keys()];
  const othersThan = (seat: Seat) => seats.filter((other) => other !== seat);
  const debts: Debt[] = [];

  for (const seat of seats) {
    if (isReady[seat]) {
      // All others pay a player with a ready hand for their chickens (bonus tiles) and kongs.
      const chickenPoints = sum(chickens[seat]!.map(({ points }) => points));
      const kongCount = board.seats[seat]!.melds.filter(({ tiles }) => tiles.length === 4).length;
      for (const from of othersThan(seat)) {
        debts.push({ part: 'chickens', from, to: seat, points: chickenPoints });
        debts.push({ part: 'kongs', from, to: seat, points: KONG_POINTS * kongCount });
      }
    } else {
      // A player without one pays all others for each kind of chicken that they were the first to discard.
      const penalty = firstChickens.filter((chicken) => chicken.seat === seat).length;
      for (const to of othersThan(seat)) debts.push({ part: 'chickens', from: seat, to, points: penalty });
    }
  }

  const { winner, from: discarder, times } = hand.outcome!;
  if (winner === null) return debts;

  // A win on a discard is paid by the player who discarded it, any other win by all players.
  const payers = discarder === null ? othersThan(winner) : [discarder];
  for (const from of payers) {
    debts.push({ part: 'win', from, to: winner, points: times });
    debts.push({ part: 'raises', from, to: winner, points: (raises[from] ?? 0) + (raises[winner] ?? 0) });
  }

  return debts;
}

/** What a seat has won or lost in one part of the score, or in all parts together. */
export function balanceOf(debts: readonly Debt[], seat: Seat, part?: Part): number {
  let balance = 0;
  for (const debt of debts) {
    if (part && debt.part !== part) continue;
    if (debt.to === seat) balance += debt.points;
    if (debt.from === seat) balance -= debt.points;
  }

  return balance;
}
