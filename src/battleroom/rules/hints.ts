import { type Board, COPIED_FLAG, handOf, mayDiscard, wonTilesOf } from '../../table/board/Board.ts';
import type { ReadyOption } from '../../table/client/mjDataBase.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { otherSuit } from '../net/cards.ts';
import { RED } from '../net/moves.ts';
import { codeOf, faceOfCode, JOKER } from './codes.ts';
import type { Meld } from './WinHandInfo.ts';
import { CheckPlayOutCardToTing, getHuTingList } from './waits.ts';
import { GetMulByClient } from './worth.ts';

const { OPT_PENG, OPT_AGANG } = Opt_Enum_MJ;

/** Number of copies of each suited tile, and of red dragons. */
const [COPIES, DRAGONS] = [8, 12];
/** Factor shown for a win whose score can't be computed. */
const DEFAULT_FACTOR = 2;

/** A seat's melds, with tile codes. */
export function meldsOf({ seats }: Board, seat: Seat): Meld[] {
  return seats[seat]!.melds.map(({ code, tiles }) => ({
    kind: code === OPT_PENG ? 'triplet' : 'kong',
    code: codeOf(tiles.find(({ value }) => value !== RED)!.value),
    isConcealed: code === OPT_AGANG,
  }));
}

/** Returns a function that counts how many tiles of a value can still come, judging by the tiles that a seat sees. */
export function leftFor({ seats }: Board, seat: Seat): (face: number) => number {
  const seen = new Map<number, number>();
  const visibleTiles = seats.flatMap((own) => [
    ...own.discards,
    ...own.melds.flatMap(({ tiles }) => tiles),
    ...wonTilesOf(own),
  ]);
  for (const { value, flag } of [...handOf(seats[seat]!), ...visibleTiles]) {
    if (flag !== COPIED_FLAG) seen.set(value, (seen.get(value) ?? 0) + 1);
  }
  return (face) => Math.max(0, (face === RED ? DRAGONS : COPIES) - (seen.get(face) ?? 0));
}

/** For each possible discard, the tiles that a seat's hand then waits for. Discard 0 stands for the hand as it is. */
export function readyOptions(board: Board, seat: Seat): ReadyOption[] {
  const own = board.seats[seat]!;
  const hand = handOf(own).map(({ value }) => codeOf(value));
  const lack = otherSuit(own.givenUpSuit);
  const melds = meldsOf(board, seat);
  const leftOf = leftFor(board, seat);
  const optionOf = (chuPai: number, waits: readonly number[]): ReadyOption => {
    const rest = chuPai ? hand.toSpliced(hand.indexOf(codeOf(chuPai)), 1) : hand;
    const paiArr = waits.map((code) => {
      const paiVal = faceOfCode(code);
      const paiBeiShu = GetMulByClient({ hand: [...rest, code], tile: code, melds })?.multiple ?? DEFAULT_FACTOR;
      return { paiVal, leavenum: leftOf(paiVal), paiflg: Number(code === JOKER), paiBeiShu };
    });
    return { chuPai, tingcnt: paiArr.length, paiArr };
  };
  if (mayDiscard(own)) {
    return [...CheckPlayOutCardToTing(hand, lack)].map(([code, waits]) => optionOf(faceOfCode(code), waits));
  }
  const waits = getHuTingList(hand, lack);
  return waits.length ? [optionOf(0, waits)] : [];
}

/**
 * Returns the discard with the best prospects: the sum of tiles left times their factor. The first one wins a tie; 0 if
 * there is none.
 */
export function bestDiscard(options: readonly ReadyOption[]): number {
  const prospectsOf = ({ paiArr }: ReadyOption) =>
    paiArr.reduce((sum, tile) => sum + tile.leavenum * tile.paiBeiShu, 0);
  const plain = options.filter(({ chuPai }) => chuPai && chuPai !== RED);
  return (
    plain.reduce((best, option) => (!best || prospectsOf(option) > prospectsOf(best) ? option : best), plain[0])
      ?.chuPai ?? 0
  );
}
