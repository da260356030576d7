import { globalData } from '../../core/state/GlobalData.ts';
import { bloodData } from '../blood/bloodData.ts';
import { type SeatTiles, type Tile, wonTilesOf } from '../board/Board.ts';
import { withPerHandFields } from '../client/mjDataBase.ts';
import { autoPlayOption, type Option } from '../client/offer.ts';
import type { ResultWords } from '../protocol/resultWords.ts';
import type { Seat } from '../protocol/seats.ts';
import { sumByReason } from './flow.ts';
import { describeSum } from './paymentWords.ts';
import { WIN_KINDS, type WinKinds } from './winKinds.ts';

/** Data of a hand in which winners play on. */
export class flowData extends withPerHandFields(
  {
    /** The tile that each seat has won with, sent at the end of the hand. */
    wonWith: [] as Tile[],
  },
  bloodData,
) {
  readonly winKinds: WinKinds = WIN_KINDS;
  /**
   * Number that the server gave the win that is being shown. The client sends it back to confirm that the win has been
   * shown. It is kept after a reconnect, because the server may still wait for the confirmation.
   */
  data_318 = 0;
  /** Whether winners still make choices in this game. If so, auto-play stays on for winners who are away. */
  readonly asksWinners: boolean = false;

  protected hasWon(seat: Seat): boolean {
    const tiles = this.board.seats[seat];
    return !!tiles && wonTilesOf(tiles).length > 0;
  }

  /**
   * Returns the tiles of a seat for the settlement. The server sends a winner's last tile separately, so it is added to
   * their hand here.
   */
  override tilesOf(seat: Seat): SeatTiles | undefined {
    const tiles = super.tilesOf(seat);
    const winningTile = this.wonWith[seat];
    if (!tiles || !winningTile?.value) return tiles;

    const isAlreadyIncluded = tiles.drawn.length > 0;
    return isAlreadyIncluded ? tiles : { ...tiles, drawn: [winningTile] };
  }

  /**
   * The settlement shows the patterns of a player's last win and then sums, because there are too many wins in a hand to
   * list each.
   */
  override resultWords(seat: Seat): ResultWords {
    return this.addSums(super.resultWords(seat), seat);
  }

  /**
   * Adds the sums of a seat's payments to its words for the settlement. They replace the value of the last win and the
   * factors in it, such as 宝牌×2.
   */
  protected addSums(words: ResultWords, seat: Seat): ResultWords {
    const payments = this.Score_details[seat] ?? [];
    if (!payments.length) return words;

    const patterns = words.patterns.filter((word) => !word.includes('×'));
    const sums = sumByReason(payments).map(describeSum);
    return { patterns: [...patterns, ...sums], details: [] };
  }

  override autoAnswer(options: readonly Option[]): Option | undefined {
    return this.hasWon(globalData.mySite) ? autoPlayOption(options) : super.autoAnswer(options);
  }

  override isHandFixed(seat: Seat): boolean {
    return super.isHandFixed(seat) || this.hasWon(seat);
  }
}
