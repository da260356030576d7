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
    // Some servers let players claim red dragons, so a meld may contain nothing else.
    code: codeOf(tiles.find(({ value }) => value !== RED_DRAGON)?.value ?? RED_DRAGON),
    isConcealed: code === OPT_AGANG,
  }));
}

/**
 * Returns a function that counts how many tiles of a value may still be drawn or discarded, judging by the tiles that a
 * seat sees.
 */
export function remainingCounter({ seats }: Board, seat: Seat): (face: number) => number {
  const tilesOnTable = seats.flatMap((boardSeat) => [
    ...boardSeat.discards,
    ...boardSeat.melds.flatMap(({ tiles }) => tiles),
    ...wonTilesOf(boardSeat),
  ]);

  // If several players win on the same tile, all but the first one are shown a copy of it, which doesn't count.
  const seenTiles = [...handOf(seats[seat]!), ...tilesOnTable].filter(({ flag }) => flag !== COPIED_FLAG);
  const seenCounts = new Map<number, number>();
  for (const { value } of seenTiles) seenCounts.set(value, (seenCounts.get(value) ?? 0) + 1);

  return (face) => {
    const copies = face === RED_DRAGON ? DRAGON_COPIES : TILE_COPIES;
    return Math.max(0, copies - (seenCounts.get(face) ?? 0));
  };
}

/**
 * Returns the discards that leave a seat's hand waiting, with the tiles that it then waits for. If the seat can't
 * discard now, the only possible option is the hand as it is, with discard 0. Wins pay at most `highestFactor`.
 */
export function readyOptions(board: Board, seat: Seat, highestFactor = Number.POSITIVE_INFINITY): ReadyOption[] {
  const boardSeat = board.seats[seat]!;
  const hand = handOf(boardSeat).map(({ value }) => codeOf(value));
  const missingSuit = convertSuit(boardSeat.givenUpSuit);
  const melds = meldsOf(board, seat);
  const countRemaining = remainingCounter(board, seat);

  // Describes a tile (`code`) that completes the hand: how many of it are left, and the factor of the win.
  const describeWait = (code: number, waitingHand: readonly number[]) => {
    const face = faceOfCode(code);
    const worth = GetMulByClient({ hand: [...waitingHand, code], tile: code, melds });
    return {
      paiVal: face,
      leavenum: countRemaining(face),
      paiflg: Number(code === JOKER),
      paiBeiShu: Math.min(worth?.multiple ?? DEFAULT_FACTOR, highestFactor),
    };
  };

  const createOption = (discardFace: number, waitingHand: readonly number[], waits: readonly number[]): ReadyOption => {
    const paiArr = waits.map((code) => describeWait(code, waitingHand));
    return { chuPai: discardFace, tingcnt: paiArr.length, paiArr };
  };

  if (!mayDiscard(boardSeat)) {
    const waits = getHuTingList(hand, missingSuit);
    return waits.length ? [createOption(0, hand, waits)] : [];
  }

  const waitsByDiscard = CheckPlayOutCardToTing(hand, missingSuit);

  return [...waitsByDiscard].map(([discard, waits]) => {
    const waitingHand = hand.toSpliced(hand.indexOf(discard), 1);
    return createOption(faceOfCode(discard), waitingHand, waits);
  });
}

/**
 * Returns the discard that leaves the most winning tiles, each weighted with the score factor of its win. Returns 0 if
 * there is none.
 */
export function bestDiscard(options: readonly ReadyOption[]): number {
  let best = { discard: 0, prospects: -1 };
  for (const { chuPai: discard, paiArr: waits } of options) {
    const prospects = waits.reduce((sum, { leavenum, paiBeiShu }) => sum + leavenum * paiBeiShu, 0);
    if (prospects > best.prospects) best = { discard, prospects };
  }

  return best.discard;
}
