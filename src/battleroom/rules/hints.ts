import { type Board, COPIED_FLAG, handOf, mayDiscard, wonTilesOf } from '../../table/board/Board.ts';
import type { ReadyOption } from '../../table/client/mjDataBase.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { convertSuit } from '../net/cards.ts';
import { RED_DRAGON } from '../net/moves.ts';
import { codeOf, faceOfCode, JOKER } from './codes.ts';
import type { Meld } from './WinHandInfo.ts';
import { CheckPlayOutCardToTing, getHuTingList } from './waits.ts';
import { GetMulByClient } from './worth.ts';

const { OPT_PENG, OPT_AGANG } = Opt_Enum_MJ;

/** Number of copies of each suited tile, and of red dragons. */
const [TILE_COPIES, DRAGON_COPIES] = [8, 12];
/** Factor shown for a win whose score can't be computed. */
const DEFAULT_FACTOR = 2;

/** A seat's melds, with tile codes. */
export function meldsOf({ seats }: Board, seat: Seat): Meld[] {
  return seats[seat]!.melds.map(({ code, tiles }) => ({
    kind: code === OPT_PENG ? 'triplet' : 'kong',
    code: codeOf(tiles.find(({ value }) => value !== RED_DRAGON)!.value),
    isConcealed: code === OPT_AGANG,
  }));
}

/** Returns a function that counts how many tiles of a value can still come, judging by the tiles that a seat sees. */
export function remainingCounter({ seats }: Board, seat: Seat): (face: number) => number {
  const seenCounts = new Map<number, number>();
  const visibleTiles = seats.flatMap((boardSeat) => [
    ...boardSeat.discards,
    ...boardSeat.melds.flatMap(({ tiles }) => tiles),
    ...wonTilesOf(boardSeat),
  ]);
  for (const { value, flag } of [...handOf(seats[seat]!), ...visibleTiles]) {
    if (flag !== COPIED_FLAG) seenCounts.set(value, (seenCounts.get(value) ?? 0) + 1);
  }
  return (face) => Math.max(0, (face === RED_DRAGON ? DRAGON_COPIES : TILE_COPIES) - (seenCounts.get(face) ?? 0));
}

/** For each possible discard, the tiles that a seat's hand then waits for. Discard 0 stands for the hand as it is. */
export function readyOptions(board: Board, seat: Seat): ReadyOption[] {
  const boardSeat = board.seats[seat]!;
  const hand = handOf(boardSeat).map(({ value }) => codeOf(value));
  const missingSuit = convertSuit(boardSeat.givenUpSuit);
  const melds = meldsOf(board, seat);
  const countRemaining = remainingCounter(board, seat);
  const toReadyOption = (chuPai: number, waits: readonly number[]): ReadyOption => {
    const rest = chuPai ? hand.toSpliced(hand.indexOf(codeOf(chuPai)), 1) : hand;
    const paiArr = waits.map((code) => {
      const paiVal = faceOfCode(code);
      const paiBeiShu = GetMulByClient({ hand: [...rest, code], tile: code, melds })?.multiple ?? DEFAULT_FACTOR;
      return { paiVal, leavenum: countRemaining(paiVal), paiflg: Number(code === JOKER), paiBeiShu };
    });
    return { chuPai, tingcnt: paiArr.length, paiArr };
  };
  if (mayDiscard(boardSeat)) {
    return [...CheckPlayOutCardToTing(hand, missingSuit)].map(([code, waits]) =>
      toReadyOption(faceOfCode(code), waits),
    );
  }
  const waits = getHuTingList(hand, missingSuit);
  return waits.length ? [toReadyOption(0, waits)] : [];
}

/**
 * Returns the discard with the best prospects: the sum of tiles left times their factor. The first one wins a tie; 0 if
 * there is none.
 */
export function bestDiscard(options: readonly ReadyOption[]): number {
  const prospectsOf = ({ paiArr }: ReadyOption) =>
    paiArr.reduce((sum, tile) => sum + tile.leavenum * tile.paiBeiShu, 0);
  const normalOptions = options.filter(({ chuPai }) => chuPai && chuPai !== RED_DRAGON);
  return (
    normalOptions.reduce(
      (best, option) => (!best || prospectsOf(option) > prospectsOf(best) ? option : best),
      normalOptions[0],
    )?.chuPai ?? 0
  );
}
