import { globalData } from '../../core/state/GlobalData.ts';
import { bloodData } from '../blood/bloodData.ts';
import { type SeatTiles, type Tile, wonBy } from '../board/Board.ts';
import { perHand } from '../client/mjDataBase.ts';
import { automatic, type Option } from '../client/offer.ts';
import type { Seat } from '../protocol/seats.ts';
import { WIN_KINDS, type WinKinds } from './winKinds.ts';

/** A hand in which winners play on by themselves. */
export class flowData extends perHand(
  {
    /** The tile that each seat has won with, as it is told at last. */
    wonWith: [] as Tile[],
  },
  bloodData,
) {
  readonly winKinds: WinKinds = WIN_KINDS;
  /** The number of the win that is being shown. The server may wait for it also after a lost line. */
  data_318 = 0;
  /** Who has won is still asked: if he is away, the table must go on playing for him. */
  readonly asksWinners: boolean = false;

  protected hasWon(seat: Seat): boolean {
    const tiles = this.board.seats[seat];
    return !!tiles && wonBy(tiles).length > 0;
  }

  /** The tiles that are won lie apart: without one of them a winner's hand would look as if it still waited. */
  override tilesOf(seat: Seat): SeatTiles | undefined {
    const tiles = super.tilesOf(seat);
    const won = this.wonWith[seat];
    return tiles && won?.value && !tiles.drawn.length ? { ...tiles, drawn: [won] } : tiles;
  }

  override autoAnswer(options: readonly Option[]): Option | undefined {
    return this.hasWon(globalData.mySite) ? automatic(options) : super.autoAnswer(options);
  }

  override locked(seat: Seat): boolean {
    return super.locked(seat) || this.hasWon(seat);
  }
}
