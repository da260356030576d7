import { type Board, COVERED, handOf, type Tile } from '../../table/board/Board.ts';
import { changes, drawSeveral, laidAside, severalAside } from '../../table/board/changes.ts';
import type { common } from '../../table/protocol/common.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';

/** A hand that lies open, as the server tells of it. */
export interface Shown {
  pSite: Seat;
  liangDaopaiArr: { paiVal: number; paiflg: number }[];
}

interface Showing extends Shown {
  daChupaiVal: number;
  daChupaiflg: number;
}

/** Flag of a tile that was drawn since the hand was shown. */
export const DRAWN = 12;
/** Flag of the last tile of a kong that was made with what another kong has brought. */
export const ON_KONG = 100;
/** From 32 on flags say what a tile is: 32 that a bounty stands on it, 64 a red five. What is below, says how it lies. */
export const howItLies = (flag: number): number => flag & 31;

/** Lays a hand open. Triplets that stay covered keep their values where those are known. */
export function layOpen(board: Board, { pSite, liangDaopaiArr }: Shown): void {
  const seat = board.seats[pSite]!;
  const left = [...seat.hand];
  const take = (fits: (tile: Tile) => boolean) => {
    const at = left.findIndex(fits);
    return at < 0 ? undefined : left.splice(at, 1)[0];
  };
  // Known tiles first, so that hidden ones are left for the others.
  const known = liangDaopaiArr
    .filter(({ paiflg }) => howItLies(paiflg) !== DRAWN)
    .map((told) => ({ told, tile: take(({ value }) => value === told.paiVal) }));
  for (const { told, tile = take(() => true) } of known) {
    if (!tile) throw new Error(`no tile ${told.paiVal} in the hand that is shown`);
    const lies = howItLies(told.paiflg);
    if (told.paiVal) Object.assign(tile, { value: told.paiVal, flag: told.paiflg - lies });
    tile.lies = told.paiVal && !lies ? 'up' : 'down';
  }
  seat.declared = 0;
}

/** Who shows his hand has discarded first: that tile, as a message of its own. */
export function discardOf({ pSite, daChupaiVal: paiVal, daChupaiflg: paiflg }: Showing): MessageOf<typeof common, 200> {
  return { pSite, paiNum: 1, paiArr: [{ paiVal, paiflg, paiOwner: pSite }], flgReconn: 0 };
}

/** What a shown hand draws, doesn't lie open. */
const drawUnseen =
  (draw: typeof drawSeveral) =>
  (board: Board, message: Parameters<typeof drawSeveral>[1]): void => {
    draw(board, message);
    for (const tile of handOf(board.seats[message.pSite]!).slice(-message.paiArr.length)) delete tile.lies;
  };

/** What another kong has brought lies as the other tiles. */
const kong =
  (code: 203 | 204 | 205) =>
  (board: Board, message: MessageOf<typeof common, 203>): void => {
    const { paiArr } = message;
    const paiflg = paiArr[0]!.paiflg === COVERED ? COVERED : 0;
    const told = paiArr.map((tile) => (tile.paiflg === ON_KONG ? { ...tile, paiflg } : tile));
    changes[code]!(board, { ...message, paiArr: told });
  };

/** What only these tables do with the tiles; both sides do it. */
export const kwxChanges = {
  111: drawUnseen(changes[111]!),
  203: kong(203),
  204: kong(204),
  205: kong(205),
  263: (board: Board, message: Showing): void => {
    changes[200]!(board, discardOf(message));
    layOpen(board, message);
  },
  265: laidAside(),
  272: severalAside,
  315: drawUnseen(drawSeveral),
};
