import { areFriends } from '../../cards/board/CardBoard.ts';
import { CardData } from '../../cards/client/CardData.ts';
import type { Badge, SeatMarks } from '../../table/client/mjDataBase.ts';
import { emptyPart, type TileBoard } from './TileBoard.ts';

/** What the windows ask that all tables share. */
export class TileData extends CardData {
  constructor(seats: number) {
    super(seats);
    Object.assign(this.board, emptyPart());
  }

  /** Opposite sits the partner, unless somebody plays alone. */
  override seatMarks(site: number): SeatMarks {
    const board = this.board as TileBoard;
    const { landlord, own, seats, chosen, isOver } = board;
    const badges: Badge[] = [];
    if (site === landlord) badges.push({ words: '吼牌', color: 'gold' });
    else if (site !== own && seats[site]?.count) {
      badges.push(areFriends(board, own, site) ? { words: '队友', color: 'jade' } : { words: '对手', color: 'red' });
    }
    // The others' open hands are seen.
    if (site === own && seats[site]?.isOpen && !isOver) badges.push({ words: '明牌', color: 'jade' });
    return { badges, sign: chosen[site] === false && site !== own ? 'choosing' : undefined };
  }

  /** Bombs, calls and open hands together. */
  override get times(): number {
    return this.board.multiple;
  }
}
