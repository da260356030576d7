import { type Board, COVERED_FLAG, handOf, type Tile } from '../../table/board/Board.ts';
import { declareWithDiscard, defineChanges, seatOf } from '../../table/board/changes.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { CHICKEN } from './chickens.ts';
import { messages } from './messages.ts';

const declare = declareWithDiscard();

/** Tile values that count as chickens in this hand. */
export const chickensIn = ({ jipaiArr }: Pick<MessageOf<typeof messages.CHICKEN_RESULT>, 'jipaiArr'>): number[] =>
  jipaiArr.filter(({ paiflg }) => paiflg === CHICKEN).map(({ paiVal }) => paiVal);

/** Marks the chickens in the open hands and melds, and in some rooms also among the discards. */
export function markChickens(
  { seats }: Board,
  message: MessageOf<typeof messages.CHICKEN_RESULT>,
  withDiscards: boolean,
): void {
  const chickens = chickensIn(message);
  const tiles = seats.flatMap((seat): Tile[] => [
    ...handOf(seat),
    ...seat.melds.flatMap((meld) => meld.tiles),
    ...(withDiscards ? seat.discards : []),
  ]);
  for (const tile of tiles) if (chickens.includes(tile.value) && tile.flag !== COVERED_FLAG) tile.flag = CHICKEN;
}

/** Board changes for messages that only this table has. */
export const ownChanges = defineChanges(messages, {
  /** If a player declares without discarding, no tile moves: the player is only bound by the declaration. */
  OPT_BAOTING: (board: Board, message: MessageOf<typeof messages.OPT_BAOTING>): void => {
    if (message.paiArr.length) declare(board, message);
    else seatOf(board, message.pSite).declared = 0;
  },

  Reconect_SELF: ({ seats }: Board, { playerData }: MessageOf<typeof messages.Reconect_SELF>): void => {
    for (const [site, { baoting }] of playerData.entries()) if (baoting) seats[site]!.declared = 0;
  },
});
