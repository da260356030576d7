import { type Board, COVERED_FLAG, handOf, type Tile, WILD_FLAG } from '../../src/table/board/Board.ts';
import { sortHand } from '../../src/table/board/order.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';

/** Returns the tile with `WILD_FLAG` if it is wild. At some tables, wild tiles have other flags. */
export const withCommonFlag = ({ value, flag }: Tile, { wild }: Board): Tile => ({
  value,
  flag: wild.includes(value) ? WILD_FLAG : flag,
});

/** Turns the fourth tile of a concealed kong face up, because it shows what the kong consists of. */
export const openFourthTile = (meldTiles: readonly Tile[]): Tile[] =>
  meldTiles.map((tile, index) => (tile.flag === COVERED_FLAG && index === 3 ? { ...tile, flag: 0 } : tile));

/** Returns all tiles of a won hand, including the winning tile, in the format that streamers share with their fans. */
export function wonTiles(board: Board, winner: Seat) {
  const seat = board.seats[winner]!;

  const toSentTile = (tile: Tile) => {
    const { value, flag } = withCommonFlag(tile, board);
    return { paiVal: value, paiflg: flag };
  };

  return {
    hand_Arr: sortHand(handOf(seat), board.wild).reverse().map(toSentTile),
    cpg_Arr: seat.melds.map(({ code, tiles }) => ({
      operCode: code,
      gangpai_arr: openFourthTile(tiles).map(toSentTile),
    })),
  };
}
