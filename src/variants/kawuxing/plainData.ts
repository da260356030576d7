import { globalData } from '../../core/state/GlobalData.ts';
import { handOf, type SeatTiles, suitOf, type Tile } from '../../table/board/Board.ts';
import { perHand } from '../../table/client/mjDataBase.ts';
import type { Option } from '../../table/client/offer.ts';
import { coveredLast, kwxData } from './kwxData.ts';

const [BAMBOO, DOTS] = [1, 3];

function sortTypeOf(seat: SeatTiles): number {
  const suits = [...handOf(seat), ...seat.melds.flatMap(({ tiles }) => tiles)].map(({ value }) => suitOf(value));
  const count = (suit: number) => suits.filter((other) => other === suit).length;
  return Number(count(DOTS) >= count(BAMBOO));
}

/** From the right on, where the bamboo begins on the left: honours, dots, characters, bamboo. */
const placeOf = ({ value }: Tile): number => [0, 3, 2, 1][suitOf(value)]!;

/** `zhang`: more than 0 where too few tiles are left for it. */
export type Kong = Option & { zhang?: number };

/** Of the table with six tiles of each kind. */
export class plainData extends perHand(
  {
    /** Kongs that are told beside the offer. */
    cannotGang_data: [] as Kong[],
    /** None was made yet. */
    isFirstGang: true,
  },
  kwxData,
) {
  /** 1 where the player was dealt no fewer dots than bamboo; a restored table doesn't tell. */
  handSortType: number | null = null;

  /** The suit of which he was dealt more begins on the left, for the whole hand. */
  override sorted(seat: SeatTiles): Tile[] {
    const tiles = super.sorted(seat);
    if (seat !== this.board.seats[globalData.mySite] || !tiles.length) return tiles;
    this.handSortType ??= sortTypeOf(seat);
    return this.handSortType ? tiles : coveredLast([...tiles].sort((a, b) => placeOf(a) - placeOf(b)));
  }

  override inOrder<Of extends { value: number }>(all: Of[]): Of[] {
    const isDots = ({ value }: Of) => suitOf(value) === DOTS;
    const rising = all.toSorted((a, b) => a.value - b.value);
    const [dots, others] = [rising.filter(isDots), rising.filter((one) => !isDots(one))];
    return this.handSortType ? [...dots, ...others] : [...others, ...dots];
  }
}
