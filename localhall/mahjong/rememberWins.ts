import { handOf, type Tile, wonTilesOf } from '../../src/table/board/Board.ts';
import { encodePaiData } from '../../src/table/players/bestHand.ts';
import type { Desk } from '../Desk.ts';
import type { Hand } from './Hand.ts';

const toRecordedTile = ({ value, flag }: Tile) => ({ val: value, flg: flag });

/**
 * Stores the winners' tiles at the desk, for their personal records. `texts` contains their patterns and multiplier by
 * seat.
 */
export function rememberWins(desk: Desk, { board }: Hand, texts: readonly string[]): void {
  for (const [seat, text] of texts.entries()) {
    const [txt, times] = text.split(':');
    if (!times) continue;
    const seatTiles = board.seats[seat]!;
    const last = seatTiles.drawn[0] ?? wonTilesOf(seatTiles).at(-1);
    const hand = handOf(seatTiles);
    const tiles = encodePaiData({
      handspaiArr: (last && !hand.includes(last) ? [...hand, last] : hand).map(toRecordedTile),
      lpaiVal: last?.value,
      lpaiflg: 0,
      cpgArr: seatTiles.melds.map(({ code, tiles }) => ({ operCode: code, paiArr: tiles.map(toRecordedTile) })),
      txt,
    });
    desk.wins.set(seat, { times: Number.parseInt(times, 10), tiles, names: txt!.split(' '), winningTile: last?.value });
  }
}
