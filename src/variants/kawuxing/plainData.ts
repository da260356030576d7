import { globalData } from '../../core/state/GlobalData.ts';
import { handOf, type SeatTiles, suitOf, type Tile } from '../../table/board/Board.ts';
import { withPerHandFields } from '../../table/client/mjDataBase.ts';
import type { Option } from '../../table/client/offer.ts';
import { coveredLast, kwxData } from './kwxData.ts';

const [BAMBOO, DOTS] = [1, 3];

function sortTypeOf(seat: SeatTiles): number {
  const suits = [...handOf(seat), ...seat.melds.flatMap(({ tiles }) => tiles)].map(({ value }) => suitOf(value));
  const count = (suit: number) => suits.filter((other) => other === suit).length;
  return Number(count(DOTS) >= count(BAMBOO));
}

/** Sort order, from right to left, if bamboo is on the left: honours, dots, characters, bamboo. */
const sortRankOf = ({ value }: Tile): number => [0, 3, 2, 1][suitOf(value)]!;

/** `zhang` is more than 0 if too few tiles are left for the kong. */
export type Kong = Option & { zhang?: number };

/** Data of the table with six tiles of each kind. */
export class plainData extends withPerHandFields(
  {
    /** Kongs that can no longer be made. The server sends them separately from the offer. */
    cannotGang_data: [] as Kong[],
    /** Whether no kong has been made yet. */
    isFirstGang: true,
  },
  kwxData,
) {
  /**
   * 1 if the player was dealt at least as many dots as bamboo, otherwise 0. The server doesn't send it when a table is
   * restored, so it is derived from the current tiles.
   */
  handSortType: number | null = null;

  /** Sorts the suit of which the player was dealt more to the left, for the whole hand. */
  override sortTiles(seat: SeatTiles): Tile[] {
    const tiles = super.sortTiles(seat);
    if (seat !== this.board.seats[globalData.mySite] || !tiles.length) return tiles;
    this.handSortType ??= sortTypeOf(seat);
    return this.handSortType ? tiles : coveredLast([...tiles].sort((a, b) => sortRankOf(a) - sortRankOf(b)));
  }

  override sortLikeHand<Of extends { value: number }>(items: Of[]): Of[] {
    const isDots = ({ value }: Of) => suitOf(value) === DOTS;
    const ascending = items.toSorted((a, b) => a.value - b.value);
    const [dots, others] = [ascending.filter(isDots), ascending.filter((item) => !isDots(item))];
    return this.handSortType ? [...dots, ...others] : [...others, ...dots];
  }
}
