import { handOf, type Tile } from '../../src/table/board/Board.ts';
import { sortHand } from '../../src/table/board/order.ts';
import { encodePaiData } from '../../src/table/players/bestHand.ts';
import type { Desk } from '../Desk.ts';
import type { Hand, Wins } from './Hand.ts';
import { openFourthTile, withCommonFlag } from './wonTiles.ts';

/** Stores the winners' tiles at the desk, for their personal records. */
export function rememberWins(desk: Desk, hand: Hand, wins: Wins): void {
  const toRecordedTile = (tile: Tile) => ({ val: hand.faceOf(tile), flg: withCommonFlag(tile, hand.board).flag });

  for (const [seat, win] of wins) {
    // Factors such as "星宿×12", and birds (bonus tiles) such as "中3鸟", only explain the multiplier. The player's
    // profile has no room for them.
    const names = win.names.filter((name) => !/[×鸟]/.test(name));

    const seatTiles = hand.board.seats[seat]!;
    const heldTiles = handOf(seatTiles);
    const winningTile = hand.winningTileOf(seat);
    // In games where winners play on, the winning tile isn't part of the hand.
    const wholeHand = winningTile && !heldTiles.includes(winningTile) ? [...heldTiles, winningTile] : heldTiles;

    const recordedWinningTile = winningTile && toRecordedTile(winningTile);
    const encodedTiles = encodePaiData({
      handspaiArr: sortHand(wholeHand, hand.board.wild).reverse().map(toRecordedTile),
      lpaiVal: recordedWinningTile?.val,
      lpaiflg: recordedWinningTile?.flg,
      cpgArr: seatTiles.melds.map(({ code, tiles }) => ({
        operCode: code,
        paiArr: openFourthTile(tiles).map(toRecordedTile),
      })),
      txt: names.join(' '),
    });
    desk.wins.set(seat, {
      times: win.times,
      tiles: encodedTiles,
      names,
      winningTile: winningTile?.value,
    });
  }
}
