import { type Board, COVERED_FLAG, handOf, type Tile } from '../../table/board/Board.ts';
import { changes, defineChanges, drawSeveral, setAsideSeveral, setAsideTiles } from '../../table/board/changes.ts';
import type { common } from '../../table/protocol/common.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { plain } from './messages.ts';

/** A revealed hand, as sent by the server. */
interface RevealedHand {
  pSite: Seat;
  liangDaopaiArr: { paiVal: number; paiflg: number }[];
}

interface RevealMessage extends RevealedHand {
  daChupaiVal: number;
  daChupaiflg: number;
}

/** Flag of a tile that was drawn after the hand was revealed. */
export const DRAWN_FLAG = 12;
/** Flag of the last tile of a kong, if that tile was drawn for another kong. */
export const KONG_DRAW_FLAG = 100;
/**
 * Flags from 32 on describe the tile itself (32: it has a bounty, 64: it is a red five). The lower bits describe how it
 * lies, and are returned here.
 */
export const placementOf = (flag: number): number => flag & 31;

/** Reveals a hand. Triplets that stay covered keep their values if those are known. */
export function revealHand(board: Board, { pSite, liangDaopaiArr }: RevealedHand): void {
  const seat = board.seats[pSite]!;
  const remaining = [...seat.hand];
  const takeTile = (fits: (tile: Tile) => boolean) => {
    const index = remaining.findIndex(fits);
    return index < 0 ? undefined : remaining.splice(index, 1)[0];
  };
  // First matches the tiles whose values are known, so that the hidden tiles remain for the others.
  const matches = liangDaopaiArr
    .filter(({ paiflg }) => placementOf(paiflg) !== DRAWN_FLAG)
    .map((told) => ({ told, tile: takeTile(({ value }) => value === told.paiVal) }));
  for (const { told, tile = takeTile(() => true) } of matches) {
    if (!tile) throw new Error(`no tile ${told.paiVal} in the hand that is shown`);
    const placement = placementOf(told.paiflg);
    if (told.paiVal) Object.assign(tile, { value: told.paiVal, flag: told.paiflg - placement });
    tile.facing = told.paiVal && !placement ? 'up' : 'down';
  }
  seat.declared = 0;
}

/** Players discard a tile when they reveal their hand. Returns that discard as a message of its own. */
export function discardOf({
  pSite,
  daChupaiVal: paiVal,
  daChupaiflg: paiflg,
}: RevealMessage): MessageOf<typeof common.OPT_CHU_PAI> {
  return { pSite, paiNum: 1, paiArr: [{ paiVal, paiflg, paiOwner: pSite }], flgReconn: 0 };
}

/** Tiles drawn after the hand was revealed stay hidden. */
const drawHidden =
  (draw: typeof drawSeveral) =>
  (board: Board, message: Parameters<typeof drawSeveral>[1]): void => {
    draw(board, message);
    for (const tile of handOf(board.seats[message.pSite]!).slice(-message.paiArr.length)) delete tile.facing;
  };

/** A tile that was drawn for another kong lies face up or down like the rest of its kong. */
const kongChange =
  (code: number) =>
  (board: Board, message: MessageOf<typeof common.OPT_MGANG>): void => {
    const { paiArr } = message;
    const paiflg = paiArr[0]!.paiflg === COVERED_FLAG ? COVERED_FLAG : 0;
    const told = paiArr.map((tile) => (tile.paiflg === KONG_DRAW_FLAG ? { ...tile, paiflg } : tile));
    changes[code]!(board, { ...message, paiArr: told });
  };

/** Board changes of these tables, used by both the client and the server. */
export const kwxChanges = defineChanges(plain, {
  OPT_MO_PAI: drawHidden(changes[plain.OPT_MO_PAI]!),
  OPT_MGANG: kongChange(plain.OPT_MGANG),
  OPT_AGANG: kongChange(plain.OPT_AGANG),
  OPT_BGANG: kongChange(plain.OPT_BGANG),
  REVEALED_HAND: (board: Board, message: RevealMessage): void => {
    changes[plain.OPT_CHU_PAI]!(board, discardOf(message));
    revealHand(board, message);
  },
  BU_PAI: setAsideTiles(),
  OPT_BUHUA_DUO: setAsideSeveral,
  OPT_FAPAI_BUHUA: drawHidden(drawSeveral),
});
