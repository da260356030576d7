import { type Board, COVERED_FLAG, handOf, type Tile } from '../../table/board/Board.ts';
import {
  changes,
  defineChanges,
  drawSeveral,
  hasFlag,
  setAsideSeveral,
  setAsideTiles,
} from '../../table/board/changes.ts';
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
 * Returns the part of a flag that describes how the tile lies, for example face down. The bits from 32 on describe the
 * tile itself (32: it has a bounty, 64: it is a red five).
 */
export const placementOf = (flag: number): number => flag & 31;

/**
 * Reveals a hand. The server may leave out the values of triplets that stay face down. These tiles keep the values that
 * the board already knows.
 */
export function revealHand(board: Board, { pSite, liangDaopaiArr }: RevealedHand): void {
  const seat = board.seats[pSite]!;
  const sentTiles = liangDaopaiArr.filter(({ paiflg }) => placementOf(paiflg) !== DRAWN_FLAG);

  // First turns the tiles whose values are both on the board and in the message.
  let remainingTiles = [...seat.hand];
  const unmatchedEntries: typeof sentTiles = [];
  for (const sent of sentTiles) {
    const equalTiles = remainingTiles.filter(({ value }) => value === sent.paiVal);
    const tile = equalTiles.find(hasFlag(sent.paiflg - placementOf(sent.paiflg))) ?? equalTiles[0];
    if (!tile) {
      unmatchedEntries.push(sent);
      continue;
    }

    turnTile(tile, sent);
    remainingTiles = remainingTiles.filter((other) => other !== tile);
  }

  // For the others, the value is hidden on one of the two sides, so they are matched in their order. If the player has
  // drawn a tile since, the server may send one tile more than the revealed hand has.
  for (const [index, tile] of remainingTiles.entries()) {
    const sent = unmatchedEntries[index];
    if (sent) turnTile(tile, sent);
  }

  seat.declared = 0;
}

/** Turns a tile of a revealed hand up or down, and stores its value if the server has sent it. */
function turnTile(tile: Tile, { paiVal, paiflg }: RevealedHand['liangDaopaiArr'][number]): void {
  const isValueSent = paiVal !== 0;
  if (!isValueSent) {
    tile.facing = 'down';
    return;
  }

  const placement = placementOf(paiflg);
  tile.value = paiVal;
  tile.flag = paiflg - placement;
  tile.facing = placement === 0 ? 'up' : 'down';
}

/** A player who reveals their hand also discards a tile. Returns that discard as a message of its own. */
export function discardOf({
  pSite,
  daChupaiVal: paiVal,
  daChupaiflg: paiflg,
}: RevealMessage): MessageOf<typeof common.OPT_CHU_PAI> {
  return { pSite, paiNum: 1, paiArr: [{ paiVal, paiflg, paiOwner: pSite }], flgReconn: 0 };
}

/** Changes a draw so that the new tiles stay hidden even if the hand was already revealed. */
const drawHidden =
  (draw: typeof drawSeveral) =>
  (board: Board, message: Parameters<typeof drawSeveral>[1]): void => {
    draw(board, message);
    const drawnTiles = handOf(board.seats[message.pSite]!).slice(-message.paiArr.length);
    for (const tile of drawnTiles) delete tile.facing;
  };

/**
 * Adds a kong. If one of its tiles was drawn after an earlier kong, that tile is shown face up or face down like the
 * other tiles of the new kong.
 */
const kongChange =
  (code: number) =>
  (board: Board, message: MessageOf<typeof common.OPT_MGANG>): void => {
    const isKongCovered = message.paiArr[0]!.paiflg === COVERED_FLAG;
    const kongFlag = isKongCovered ? COVERED_FLAG : 0;

    const paiArr = message.paiArr.map((tile) => {
      const wasDrawnForKong = tile.paiflg === KONG_DRAW_FLAG;
      return wasDrawnForKong ? { ...tile, paiflg: kongFlag } : tile;
    });

    changes[code]!(board, { ...message, paiArr });
  };

/** Board changes of these games, used by both the client and the server. */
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
