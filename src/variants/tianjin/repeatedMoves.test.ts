import { expect, test } from 'vitest';
import { emptyBoard } from '../../table/board/Board.ts';
import { isRepeated } from '../../table/board/isRepeated.ts';
import { tiles, tileValues } from '../../table/board/notation.ts';
import { boardFromSnapshot, seatSnapshot } from '../../table/board/snapshot.ts';
import { tg } from './messages.ts';

const [DISCARD] = tileValues('9万') as [number];
const LEVEL = 2;

/** Returns the board of a player who reconnects after the player at `seat` has declared a ready hand at a level. */
function restoredBoard(seat: number) {
  const { seats } = emptyBoard();
  seats[seat]!.hand = tiles('123万 456万 789筒 55条 东东');
  seats[seat]!.discards = tiles('北 9万');

  const message = {
    operCode: tg.SHANG_DA_TAI,
    pSite: seat,
    // Some servers send everything that the declaration contained.
    operPaiArr: [{ paiVal: DISCARD }, { paiVal: LEVEL }],
    playerData: seats.map((tilesOfSeat, site) => seatSnapshot(tilesOfSeat, site, 0)),
  };
  return boardFromSnapshot(tg.DecodeMsg(tg.OPT_RECONECT, tg.encode(tg.OPT_RECONECT, message))!);
}

test.each([0, 2])(
  'after a reconnect, a ready hand that seat %i has declared at a level is not declared again',
  (pSite) => {
    const board = restoredBoard(pSite);
    const paiArr = [DISCARD, LEVEL].map((paiVal) => ({ paiVal, paiflg: 0, paiOwner: pSite }));
    expect(isRepeated(board, tg.SHANG_DA_TAI, { pSite, paiArr, flgReconn: 1 })).toBe(true);
    // The other players can still claim the discard.
    expect(board.latest?.tiles.map(({ value }) => value)).toEqual([DISCARD]);
  },
);
