import { type Board, COVERED, handOf, type Tile } from '../../table/board/Board.ts';
import { declares, seatOf } from '../../table/board/changes.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { CHICKEN } from './chickens.ts';
import type { messages } from './messages.ts';

type Message<Id> = MessageOf<typeof messages, Id>;

const declare = declares();

/** All that lies open when the hands are laid down. */
export const tilesOf = ({ seats }: Board): Tile[] =>
  seats.flatMap((seat) => [...handOf(seat), ...seat.discards, ...seat.melds.flatMap(({ tiles }) => tiles)]);

/** What only this table's messages change about the tiles. */
export const ownChanges = {
  /** Without a discard it only binds. */
  208: (board: Board, message: Message<208>): void => {
    if (message.paiArr.length) declare(board, message);
    else seatOf(board, message.pSite).declared = 0;
  },

  300: ({ seats }: Board, { playerData }: Message<300>): void => {
    for (const [site, { baoting }] of playerData.entries()) if (baoting) seats[site]!.declared = 0;
  },

  310: (board: Board, { jipaiArr }: Message<310>): void => {
    const chickens = jipaiArr.filter(({ paiflg }) => paiflg === CHICKEN).map(({ paiVal }) => paiVal);
    for (const tile of tilesOf(board)) {
      if (chickens.includes(tile.value) && tile.flag !== COVERED) tile.flag = CHICKEN;
    }
  },
};
