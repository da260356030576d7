import { type Board, COVERED, handOf, type Tile } from '../../table/board/Board.ts';
import { declares, seatOf } from '../../table/board/changes.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { CHICKEN } from './chickens.ts';
import type { messages } from './messages.ts';

type Message<Id> = MessageOf<typeof messages, Id>;

const declare = declares();

/** The values that are chickens in this hand. */
export const chickensIn = ({ jipaiArr }: Pick<Message<310>, 'jipaiArr'>): number[] =>
  jipaiArr.filter(({ paiflg }) => paiflg === CHICKEN).map(({ paiVal }) => paiVal);

/** The hands as they are laid down, and in some rooms also the discards, show which of their tiles are chickens. */
export function markChickens({ seats }: Board, message: Message<310>, withDiscards: boolean): void {
  const chickens = chickensIn(message);
  const tiles = seats.flatMap((seat): Tile[] => [
    ...handOf(seat),
    ...seat.melds.flatMap((meld) => meld.tiles),
    ...(withDiscards ? seat.discards : []),
  ]);
  for (const tile of tiles) if (chickens.includes(tile.value) && tile.flag !== COVERED) tile.flag = CHICKEN;
}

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
};
