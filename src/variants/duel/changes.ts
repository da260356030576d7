import { type Board, handOf, mayDiscard } from '../../table/board/Board.ts';
import {
  declareWithDiscard,
  drawSeveral,
  seatOf,
  setAsideSeveral,
  setAsideTiles,
  tileOf,
} from '../../table/board/changes.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import type { messages } from './messages.ts';

type Message<Id> = MessageOf<typeof messages, Id>;

/** How this table's own messages change the board, in addition to the common ones. */
export const duelChanges = {
  207: setAsideTiles(),
  208: declareWithDiscard(),
  272: setAsideSeveral,

  311: (board: Board, { pSite, handpaiArr, lastpai: paiVal, lastpaiflg: paiflg }: Message<311>): void => {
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

  313: (board: Board, { tingstateArr }: Message<313>): void => {
    for (const [site, state] of tingstateArr.entries()) if (state > 0) seatOf(board, site).declared = 0;
  },

  315: (board: Board, message: Message<315>): void => {
    drawSeveral(board, message);
    const seat = seatOf(board, message.pSite);
    if (!mayDiscard(seat)) seat.hand.push(...seat.drawn.splice(0));
  },
};
