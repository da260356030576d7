import { globalData } from '../../core/state/GlobalData.ts';
import { handOf, type SeatTiles, suitOf, type Tile } from '../../table/board/Board.ts';
import { withPerHandFields } from '../../table/client/mjDataBase.ts';
import type { Option } from '../../table/client/offer.ts';
import { coveredLast, kwxData } from './kwxData.ts';

const [BAMBOO, DOTS] = [1, 3];

/** Returns 1 if the hand and its melds contain at least as many dots as bamboo, otherwise 0. */
function sortTypeOf(seat: SeatTiles): number {
  const tiles = [...handOf(seat), ...seat.melds.flatMap((meld) => meld.tiles)];
  const countSuit = (suit: number) => tiles.filter(({ value }) => suitOf(value) === suit).length;
  return countSuit(DOTS) >= countSuit(BAMBOO) ? 1 : 0;
}

/**
 * Sort order of the suits if bamboo is on the left. From right to left, the hand then contains honors, dots, characters
 * and bamboo.
 */
const RANKS_WITH_BAMBOO_LEFT = [0, 3, 2, 1];
const compareWithBambooLeft = (a: Tile, b: Tile): number =>
  RANKS_WITH_BAMBOO_LEFT[suitOf(a.value)]! - RANKS_WITH_BAMBOO_LEFT[suitOf(b.value)]!;

/** A kong in an offer. `zhang` is more than 0 if too few tiles are left in the wall for it. */
export type Kong = Option & { zhang?: number };

/** Data of the game with six copies of each tile. */
export class plainData extends withPerHandFields(
  {
    /** Kongs that can no longer be made. The server sends them separately from the offer. */
    cannotGang_data: [] as Kong[],
    /** True until the player has made a kong. */
    isFirstGang: true,
  },
  kwxData,
) {
  /**
   * 1 if the hand contained at least as many dots as bamboo when it was first sorted, otherwise 0. Null before that.
   */
  handSortType: number | null = null;

  /**
   * Places dots or bamboo on the left of the player's hand, depending on which of the two suits they were dealt more
   * of.
   */
  override sortTiles(seat: SeatTiles): Tile[] {
    const tiles = super.sortTiles(seat);
    if (seat !== this.board.seats[globalData.mySite] || !tiles.length) return tiles;
    this.handSortType ??= sortTypeOf(seat);
    const areDotsLeft = this.handSortType === 1;
    return areDotsLeft ? tiles : coveredLast(tiles.toSorted(compareWithBambooLeft));
  }

  override sortLikeHand<Of extends { value: number }>(items: Of[]): Of[] {
    const ascending = items.toSorted((a, b) => a.value - b.value);
    const dots = ascending.filter(({ value }) => suitOf(value) === DOTS);
    const others = ascending.filter(({ value }) => suitOf(value) !== DOTS);
    return this.handSortType === 1 ? [...dots, ...others] : [...others, ...dots];
  }
}
