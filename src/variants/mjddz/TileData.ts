import { areFriends } from '../../cards/board/CardBoard.ts';
import { CardData } from '../../cards/client/CardData.ts';
import type { SeatMarks } from '../../table/client/mjDataBase.ts';

/** What the windows ask that all tables share. */
export class TileData extends CardData {
  /** Opposite sits the partner, unless somebody plays alone. */
  override seatMarks(site: number): SeatMarks {
    const { table } = this;
    if (site === table.landlord) return { won: 'art://tiles/op-hou' };
    if (site === table.own || !table.seats[site]?.count) return {};
    return { won: `art://tiles/mark-${areFriends(table, table.own, site) ? 'teammate' : 'opponent'}` };
  }
}
