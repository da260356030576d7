import { type Tile, wonTilesOf } from '../../src/table/board/Board.ts';
import { changes } from '../../src/table/board/changes.ts';
import { wonTileChanges } from '../../src/table/flow/wonTiles.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { BloodHand } from './BloodHand.ts';
import type { Changes, Choice } from './Hand.ts';

const { OPT_CHU_PAI, OPT_HU } = Opt_Enum_MJ;

/**
 * Referee for a blood battle in which winners play on until the wall is empty: they keep their hand, discard what they
 * draw, and can win again.
 */
export class FlowHand extends BloodHand {
  hasWon(seat: Seat): boolean {
    return wonTilesOf(this.board.seats[seat]!).length > 0;
  }

  /** Returns the tile of the winner's best hand. Here, winning tiles aren't kept in the hand. */
  override winningTileOf(seat: Seat): Tile | undefined {
    const winningValue = this.bestWinOf(seat)?.tile;
    return wonTilesOf(this.board.seats[seat]!).findLast(({ value }) => value === winningValue);
  }

  protected override get changes(): Changes {
    return { ...changes, ...wonTileChanges };
  }

  override isActive(seat: Seat): boolean {
    return !this.eliminatedSeats.has(seat);
  }

  /** Players who have won can only win again, lay tiles aside, or discard the tile that they have drawn. */
  protected override offerOwnMoves(): void {
    super.offerOwnMoves();

    const { turn } = this;
    if (!this.hasWon(turn)) return;

    const drawn = this.board.seats[turn]!.drawn[0]!.value;
    const isAllowed = (choice: Choice) =>
      choice.code === OPT_HU ||
      (choice.code === OPT_CHU_PAI && choice.tiles[0] === drawn) ||
      this.isLayAsideChoice(turn, choice);
    this.openChoices.set(turn, this.openChoices.get(turn)!.filter(isAllowed));
  }

  protected override claimsOf(seat: Seat, value: number, isKong: boolean): Choice[] {
    const choices = super.claimsOf(seat, value, isKong);
    return this.hasWon(seat) ? choices.filter(({ code }) => code === OPT_HU) : choices;
  }
}
