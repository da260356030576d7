import { type Board, COVERED_FLAG, handOf, type Tile } from '../../table/board/Board.ts';
import { declareWithDiscard, defineChanges, seatOf } from '../../table/board/changes.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { CHICKEN } from './chickens.ts';
import { messages } from './messages.ts';

const declare = declareWithDiscard();

/** Tile values that count as chickens (bonus tiles) in this hand. */
export const chickensIn = ({ jipaiArr }: Pick<MessageOf<typeof messages.CHICKEN_RESULT>, 'jipaiArr'>): number[] =>
  jipaiArr.filter(({ paiflg }) => paiflg === CHICKEN).map(({ paiVal }) => paiVal);

/** Marks the chickens (bonus tiles) in the open hands and melds and, if they count as well, among the discards. */
export function markChickens(
  { seats }: Board,
  message: MessageOf<typeof messages.CHICKEN_RESULT>,
  { countsDiscards }: { countsDiscards: boolean },
): void {
  const chickenValues = chickensIn(message);

  for (const seat of seats) {
    const tiles: Tile[] = [...handOf(seat), ...seat.melds.flatMap((meld) => meld.tiles)];
    if (countsDiscards) tiles.push(...seat.discards);

    for (const tile of tiles) {
      const isCovered = tile.flag === COVERED_FLAG;
      if (!isCovered && chickenValues.includes(tile.value)) tile.flag = CHICKEN;
    }
  }
}

/** Messages that change the board in a different way than in other games. */
export const ownChanges = defineChanges(messages, {
  /**
   * Players can also declare a ready hand without discarding. Then no tile moves, but they can't change their hand any
   * more.
   */
  OPT_BAOTING: (board: Board, message: MessageOf<typeof messages.OPT_BAOTING>): void => {
    if (message.paiArr.length) declare(board, message);
    else seatOf(board, message.pSite).declared = 0;
  },

  Reconect_SELF: ({ seats }: Board, { playerData }: MessageOf<typeof messages.Reconect_SELF>): void => {
    for (const [site, { baoting }] of playerData.entries()) if (baoting) seats[site]!.declared = 0;
  },
});
