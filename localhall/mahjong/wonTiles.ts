import { type Board, COVERED_FLAG, handOf, type Tile, WILD_FLAG } from '../../src/table/board/Board.ts';
import { sortHand } from '../../src/table/board/order.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';

/**
 * Returns all tiles of a won hand, including the winning tile, in the format that streamers share with their fans. The
 * fourth tile of a concealed kong lies face up, because it shows what the kong consists of.
 */
export function wonTiles({ wild, seats }: Board, winner: Seat) {
  const seat = seats[winner]!;

  const toSentTile = ({ value, flag }: Tile) => ({ paiVal: value, paiflg: wild.includes(value) ? WILD_FLAG : flag });
  const toSentMeldTile = (tile: Tile, index: number) => {
    const isOpenKongTile = tile.flag === COVERED_FLAG && index === 3;
    return toSentTile(isOpenKongTile ? { ...tile, flag: 0 } : tile);
  };

  return {
    hand_Arr: sortHand(handOf(seat), wild).reverse().map(toSentTile),
    cpg_Arr: seat.melds.map(({ code, tiles }) => ({ operCode: code, gangpai_arr: tiles.map(toSentMeldTile) })),
  };
}
