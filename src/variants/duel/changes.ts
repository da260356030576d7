import { type Board, handOf, mayDiscard } from '../../table/board/Board.ts';
import { declares, drawSeveral, laidAside, seatOf, tileOf } from '../../table/board/changes.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import type { messages } from './messages.ts';

type Message<Id> = MessageOf<typeof messages, Id>;

const toFlowers = laidAside();

/** What the messages of this table change beside the common ones. */
export const duelChanges = {
  207: toFlowers,
  208: declares(),
  272: (board: Board, message: Message<272>): void =>
    toFlowers(board, { ...message, paiArr: message.paiArr.filter(({ paiOwner }) => paiOwner === message.pSite) }),

  311: (board: Board, { pSite, handpaiArr }: Message<311>): void => {
    for (const [at, tile] of handOf(seatOf(board, pSite)).entries()) {
      if (handpaiArr[at]) Object.assign(tile, tileOf(handpaiArr[at]), { lies: 'up' });
    }
  },

  313: (board: Board, { tingstateArr }: Message<313>): void => {
    for (const [site, hasDeclared] of tingstateArr.entries()) if (hasDeclared) seatOf(board, site).declared = 0;
  },

  315: (board: Board, message: Message<315>): void => {
    drawSeveral(board, message);
    const seat = seatOf(board, message.pSite);
    if (!mayDiscard(seat)) seat.hand.push(...seat.drawn.splice(0));
  },
};
