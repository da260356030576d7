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
/**
 * Values of `CountedChicken.flag`, for the plain and for the black chicken (bonus tiles). The first two mean that
 * nobody has claimed the seat's first discard of that chicken, the last two that another player has.
 */
const [CHARGED, BLACK_CHARGED, CLAIMED, BLACK_CLAIMED] = [4, 6, 8, 10];

/**
 * Counts a seat's tiles of each chicken (bonus tile) value. Values without any are left out, unless the seat was the
 * first to discard one and another player has taken it.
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

/** A chicken (bonus tile) is worth a point. The first one to be discarded counts once more, unless it was claimed. */
const pointsFor = ({ count, flag }: CountedChicken): number =>
  flag === CHARGED || flag === BLACK_CHARGED ? count + 1 : count;

/** Lists what the players owe each other at the end of a hand. */
export function debtsOf(hand: GuiyangHand, isReady: readonly boolean[], chickens: readonly CountedChicken[][]): Debt[] {
  const { raises, shown, board } = hand;
  const seats = [...board.seats.keys()];
  const othersThan = (seat: Seat) => seats.filter((other) => other !== seat);
  const debts: Debt[] = [];

  for (const seat of seats) {
    if (isReady[seat]) {
      // All others pay a player with a ready hand for their chickens (bonus tiles) and kongs.
      const chickenPoints = sum(chickens[seat]!.map(pointsFor));
      const kongCount = board.seats[seat]!.melds.filter(({ tiles }) => tiles.length === 4).length;
      for (const from of othersThan(seat)) {
        debts.push({ part: 'chickens', from, to: seat, points: chickenPoints });
        debts.push({ part: 'kongs', from, to: seat, points: KONG_POINTS * kongCount });
      }
    } else {
      // A player without one pays all others for each kind of chicken that they were the first to discard.
      const penalty = sum(Object.values(shown[seat]!));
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
