import { type Board, handOf, mayDiscard } from '../../table/board/Board.ts';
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

/** How this table's own messages change the board, in addition to the common ones. */
export const duelChanges = defineChanges(messages, {
  OPT_BUHUA: setAsideTiles(),
  OPT_BAOTING: declareWithDiscard(),
  OPT_BUHUA_DUO: setAsideSeveral,

  OPT_HANDPAI_ERRENMJ: (
    board: Board,
    { pSite, handpaiArr, lastpai: paiVal, lastpaiflg: paiflg }: MessageOf<typeof messages.OPT_HANDPAI_ERRENMJ>,
  ): void => {
    const seat = seatOf(board, pSite);
    const hand = handOf(seat);
    const sentTiles = [...handpaiArr];
    const hasDrawnTile = paiVal > 0 && mayDiscard(seat);
    if (hasDrawnTile) {
      // The drawn tile comes last in the hand. Some servers also list it among the other tiles.
      const isListed = sentTiles.length === hand.length;
      const index = sentTiles.findLastIndex((tile) => tile.paiVal === paiVal);
      if (isListed && index >= 0) sentTiles.splice(index, 1);
      sentTiles.push({ paiVal, paiflg });
    }

    for (const [index, tile] of hand.entries()) {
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

  OPT_FAPAI_BUHUA: (board: Board, message: MessageOf<typeof messages.OPT_FAPAI_BUHUA>): void => {
    drawSeveral(board, message);
    const seat = seatOf(board, message.pSite);
    if (!mayDiscard(seat)) seat.hand.push(...seat.drawn.splice(0));
  },
});
