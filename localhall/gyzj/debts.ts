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

/** A seat's chickens of one value. `flag` is set if the seat was the first to discard one of them. */
interface CountedChicken {
  value: number;
  count: number;
  flag: number;
}

const KONG = 3;
const [CHARGED, BLACK_CHARGED, CLAIMED, BLACK_CLAIMED] = [4, 6, 8, 10];

export function chickensOf({ board, shown }: GuiyangHand, seat: Seat, chickens: readonly number[]): CountedChicken[] {
  const seatTiles = board.seats[seat]!;
  const tiles = [...handOf(seatTiles), ...seatTiles.discards, ...seatTiles.melds.flatMap((meld) => meld.tiles)];
  const { charged, claimed, blackCharged, blackClaimed } = shown[seat]!;
  const flags: Record<number, number | undefined> = {
    [PLAIN]: (claimed && CLAIMED) || (charged && CHARGED),
    [BLACK]: (blackClaimed && BLACK_CLAIMED) || (blackCharged && BLACK_CHARGED),
  };
  return chickens
    .map((value) => ({ value, count: tiles.filter((tile) => tile.value === value).length, flag: flags[value] ?? 0 }))
    .filter(({ count, flag }) => count || flag);
}

/**
 * Players with a ready hand are paid for their chickens and kongs. All others pay for the chickens that they were the
 * first to discard.
 */
export function debtsOf(hand: GuiyangHand, isReady: readonly boolean[], chickens: readonly CountedChicken[][]): Debt[] {
  const { winner, from: loser, times } = hand.outcome!;
  const { raises, shown, board } = hand;
  const seats = [...board.seats.keys()];
  const debts = seats.flatMap((to) =>
    seats
      .filter((from) => from !== to)
      .flatMap((from): Debt[] => {
        const chickenPoints = chickens[to]!.reduce((sum, { count, flag }) => sum + count + Number(flag > 0), 0);
        const kongs = board.seats[to]!.melds.filter(({ tiles }) => tiles.length === 4).length;
        const discarded = Object.values(shown[from]!).reduce((sum, count) => sum + count, 0);
        const owesWin = winner === to && (loser === null || loser === from);
        return [
          { part: 'chickens', from, to, points: (isReady[to] ? chickenPoints : 0) + (isReady[from] ? 0 : discarded) },
          { part: 'kongs', from, to, points: isReady[to] ? KONG * kongs : 0 },
          { part: 'win', from, to, points: owesWin ? times : 0 },
          { part: 'raises', from, to, points: owesWin ? (raises[from] ?? 0) + (raises[to] ?? 0) : 0 },
        ];
      }),
  );
  return debts.filter(({ points }) => points > 0);
}

/** What a seat has won or lost in one part of the score, or in all parts together. */
export const sumOf = (debts: readonly Debt[], seat: Seat, part?: Part): number =>
  debts
    .filter((debt) => !part || debt.part === part)
    .reduce((sum, { from, to, points }) => sum + (to === seat ? points : from === seat ? -points : 0), 0);
