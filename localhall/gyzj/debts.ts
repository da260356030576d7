import { sum } from '../../src/core/tools/sum.ts';
import { handOf } from '../../src/table/board/Board.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { BLACK, PLAIN } from '../../src/variants/gyzj/chickens.ts';
import type { GuiyangHand } from './GuiyangHand.ts';

type Part = 'win' | 'kongs' | 'chickens' | 'raises';

/** What one seat owes another, and what for. */
export interface Debt {
  part: Part;
  from: Seat;
  to: Seat;
  points: number;
}

/** A seat's chickens (bonus tiles) of one value. `flag` is set if the seat was the first to discard one of them. */
interface CountedChicken {
  value: number;
  count: number;
  flag: number;
}

/** What each other player pays for a kong. */
const KONG_POINTS = 3;
/** Flags of the chickens (bonus tiles) that a seat was the first to discard, and that others may have claimed. */
const [CHARGED, BLACK_CHARGED, CLAIMED, BLACK_CLAIMED] = [4, 6, 8, 10];

/**
 * Counts a seat's tiles of each chicken (bonus tile) value. Values without any are left out, unless the seat's first
 * discard of one was claimed.
 */
export function chickensOf(hand: GuiyangHand, seat: Seat, chickenValues: readonly number[]): CountedChicken[] {
  const { discards, melds } = hand.board.seats[seat]!;
  const tiles = [...handOf(hand.board.seats[seat]!), ...discards, ...melds.flatMap((meld) => meld.tiles)];
  const chickens = chickenValues.map((value) => ({
    value,
    count: tiles.filter((tile) => tile.value === value).length,
    flag: firstDiscardFlag(hand, seat, value),
  }));

  return chickens.filter(({ count, flag }) => count > 0 || flag > 0);
}

function firstDiscardFlag({ shown }: GuiyangHand, seat: Seat, value: number): number {
  const { charged, claimed, blackCharged, blackClaimed } = shown[seat]!;
  if (value === PLAIN) {
    if (claimed) return CLAIMED;
    return charged ? CHARGED : 0;
  }
  if (value === BLACK) {
    if (blackClaimed) return BLACK_CLAIMED;
    return blackCharged ? BLACK_CHARGED : 0;
  }

  return 0;
}

/**
 * Players with a ready hand are paid for their chickens (bonus tiles) and kongs. Players without one pay for the
 * chickens that they were the first to discard.
 */
export function debtsOf(hand: GuiyangHand, isReady: readonly boolean[], chickens: readonly CountedChicken[][]): Debt[] {
  const { raises, shown, board } = hand;
  const { winner, from: discarder, times } = hand.outcome!;
  const seats = [...board.seats.keys()];
  const debts: Debt[] = [];
  for (const to of seats) {
    // The first discard of a chicken counts once more, unless another player has claimed it.
    const isCharged = (flag: number) => flag === CHARGED || flag === BLACK_CHARGED;
    const chickenPoints = sum(chickens[to]!.map(({ count, flag }) => (isCharged(flag) ? count + 1 : count)));
    const kongCount = board.seats[to]!.melds.filter(({ tiles }) => tiles.length === 4).length;
    const earnedForChickens = isReady[to] ? chickenPoints : 0;
    const earnedForKongs = isReady[to] ? KONG_POINTS * kongCount : 0;

    for (const from of seats.filter((seat) => seat !== to)) {
      const penalty = isReady[from] ? 0 : sum(Object.values(shown[from]!));
      debts.push({ part: 'chickens', from, to, points: earnedForChickens + penalty });
      debts.push({ part: 'kongs', from, to, points: earnedForKongs });

      const owesWin = winner === to && (discarder === null || discarder === from);
      if (owesWin) {
        debts.push({ part: 'win', from, to, points: times });
        debts.push({ part: 'raises', from, to, points: (raises[from] ?? 0) + (raises[to] ?? 0) });
      }
    }
  }

  return debts.filter(({ points }) => points > 0);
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
