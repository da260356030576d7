/*
 * Adds declaring a ready hand to the moves of `Hand`. On a player's turn, discards that leave the
 * hand waiting for a tile are offered as `OPT_BAOTING` choices in `openChoices`, and the methods
 * that pick a move read them back from there. Making that move lays the tile face down, and
 * `canWin` rejects seats that haven't declared.
 */
import { COVERED_FLAG, hasDeclared } from '../../src/table/board/Board.ts';
import { changes, declareWithDiscard } from '../../src/table/board/changes.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { moveMessage } from '../../src/table/protocol/common.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { withoutTile } from '../../src/table/rules/hand.ts';
import { chooseDiscard } from './ComputerPlayer.ts';
import { type Changes, type Choice, Hand } from './Hand.ts';

const { OPT_BAOTING } = Opt_Enum_MJ;

/**
 * Rules in which only a hand that was declared ready can win. The tile discarded with the declaration lies face down,
 * and can't be claimed.
 */
export class DeclaringHand extends Hand {
  protected override get changes(): Changes {
    return { ...changes, [OPT_BAOTING]: declareWithDiscard({ isCovered: true }) };
  }

  protected override canWin(seat: Seat, values: number[]): boolean {
    return hasDeclared(this.board.seats[seat]!) && super.canWin(seat, values);
  }

  private declarations(seat: Seat): number[] {
    const choices = this.openChoices.get(seat) ?? [];
    return choices.flatMap(({ code, tiles }) => (code === OPT_BAOTING ? tiles : []));
  }

  override canSelectTiles(seat: Seat): boolean {
    return this.declarations(seat).length > 0;
  }

  /** Declares a ready hand whenever possible. */
  override findBestMove(seat: Seat): Choice | undefined {
    const discards = this.declarations(seat);
    if (!discards.length) return undefined;
    return { code: OPT_BAOTING, tiles: [chooseDiscard(this, seat, this.valuesOf(seat), discards)] };
  }

  /**
   * `chooseForAbsent` asks for this before it hides the risky moves, `OPT_BAOTING` among them, so
   * auto-play declares too.
   */
  override requiredChoice(seat: Seat): Choice | undefined {
    return this.findBestMove(seat);
  }

  protected override offerOwnMoves(): void {
    // Goes first, because the declarations are appended to this seat's list of choices, which has
    // to exist by then.
    super.offerOwnMoves();

    const { turn } = this;
    if (hasDeclared(this.board.seats[turn]!)) return;

    const values = this.valuesOf(turn);
    const isReadyWithout = (value: number) => this.waitsOf(turn, withoutTile(values, value)).length > 0;
    // Discarding either of two equal tiles leaves the same hand, so each value is tried and
    // offered once.
    const discards = [...new Set(values)].filter(isReadyWithout);
    this.openChoices.get(turn)!.push(...discards.map((value) => ({ code: OPT_BAOTING, tiles: [value] })));
  }

  protected override makeOwnMove(choice: Choice): void {
    if (choice.code !== OPT_BAOTING) {
      super.makeOwnMove(choice);
      return;
    }

    const [paiVal] = choice.tiles;
    this.applyAndReport(moveMessage(OPT_BAOTING), {
      pSite: this.turn,
      paiArr: [{ paiVal, paiflg: COVERED_FLAG, paiOwner: this.turn }],
    });

    // This branch bypasses the base class, so it has to record the discarder itself before play
    // goes on.
    this.discarders.push(this.turn);
    this.continueUnclaimed();
  }
}
