import { type Board, handOf, mayDiscard, type SeatTiles } from '../../table/board/Board.ts';
import {
  declareWithDiscard,
  defineChanges,
  drawSeveral,
  seatOf,
  setAsideSeveral,
  setAsideTiles,
  tileOf,
} from '../../table/board/changes.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { messages } from './messages.ts';

type SentTile = Parameters<typeof tileOf>[0];

/**
 * Returns the tiles of a revealed hand in the order in which the board holds them: the drawn tile comes last. Some
 * servers also list that tile among the other ones.
 */
function sortRevealedTiles(seat: SeatTiles, message: MessageOf<typeof messages.OPT_HANDPAI_ERRENMJ>): SentTile[] {
  const { handpaiArr: listedTiles, lastpai: drawnValue, lastpaiflg: drawnFlag } = message;
  const hasDrawnTile = drawnValue > 0 && mayDiscard(seat);
  if (!hasDrawnTile) return listedTiles;

  const drawnTile = { paiVal: drawnValue, paiflg: drawnFlag };
  const isDrawnTileListed = listedTiles.length === handOf(seat).length;
  if (!isDrawnTileListed) return [...listedTiles, drawnTile];

  const drawnIndex = listedTiles.findLastIndex(({ paiVal }) => paiVal === drawnValue);
  const otherTiles = listedTiles.filter((_tile, index) => index !== drawnIndex);
  return [...otherTiles, drawnTile];
}

/** How this table's own messages change the board, in addition to the common ones. */
export const duelChanges = defineChanges(messages, {
  OPT_BUHUA: setAsideTiles(),
  OPT_BAOTING: declareWithDiscard(),
  OPT_BUHUA_DUO: setAsideSeveral,

  /** Reveals a hand. */
  OPT_HANDPAI_ERRENMJ: (board: Board, message: MessageOf<typeof messages.OPT_HANDPAI_ERRENMJ>): void => {
    const seat = seatOf(board, message.pSite);
    const sentTiles = sortRevealedTiles(seat, message);

    for (const [index, tile] of handOf(seat).entries()) {
      const sentTile = sentTiles[index];
      if (sentTile) Object.assign(tile, tileOf(sentTile), { facing: 'up' });
    }
  },

  OPT_RECONECT_ERRENMJ: (board: Board, { tingstateArr }: MessageOf<typeof messages.OPT_RECONECT_ERRENMJ>): void => {
    for (const [site, state] of tingstateArr.entries()) {
      const hasDeclared = state > 0;
      if (hasDeclared) seatOf(board, site).declared = 0;
    }
  },

  /** Deals tiles. They stay apart from the hand only if the player has to discard next. */
  OPT_FAPAI_BUHUA: (board: Board, message: MessageOf<typeof messages.OPT_FAPAI_BUHUA>): void => {
    drawSeveral(board, message);

    const seat = seatOf(board, message.pSite);
    if (!mayDiscard(seat)) seat.hand.push(...seat.drawn.splice(0));
  },
});
