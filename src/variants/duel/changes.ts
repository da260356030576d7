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
    const shownTiles = [...handpaiArr];
    // The last drawn tile is set apart, wherever the list contains it and even if it doesn't.
    if (paiVal && mayDiscard(seat)) {
      const index = shownTiles.findLastIndex((tile) => tile.paiVal === paiVal);
      if (index >= 0 && shownTiles.length === handOf(seat).length) shownTiles.splice(index, 1);
      shownTiles.push({ paiVal, paiflg });
    }
    for (const [index, tile] of handOf(seat).entries()) {
      if (shownTiles[index]) Object.assign(tile, tileOf(shownTiles[index]), { facing: 'up' });
    }
  },

  OPT_RECONECT_ERRENMJ: (board: Board, { tingstateArr }: MessageOf<typeof messages.OPT_RECONECT_ERRENMJ>): void => {
    for (const [site, state] of tingstateArr.entries()) if (state > 0) seatOf(board, site).declared = 0;
  },

  OPT_FAPAI_BUHUA: (board: Board, message: MessageOf<typeof messages.OPT_FAPAI_BUHUA>): void => {
    drawSeveral(board, message);
    const seat = seatOf(board, message.pSite);
    if (!mayDiscard(seat)) seat.hand.push(...seat.drawn.splice(0));
  },
});
