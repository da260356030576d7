import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { withoutTile } from '../../src/table/rules/hand.ts';
import { type Choice, Hand } from './Hand.ts';

const { OPT_CHU_PAI, OPT_HU } = Opt_Enum_MJ;

/** Bots only pass up a win if at least this many kinds of tiles would then win. */
const MIN_WAITS = 9;

/** Referee for the rule `wildDiscardBinds`. */
export class BindingHand extends Hand {
  /**
   * Recommends passing up a win and discarding a wild tile, if the hand is then likely to win with the next draw: that
   * win is worth twice as much, and meanwhile the others have to discard what they draw.
   */
  override findBestMove(seat: Seat): Choice | undefined {
    const [wildValue] = this.board.wild as [number];
    const discard = this.openChoices
      .get(seat)!
      .find(({ code, tiles }) => code === OPT_CHU_PAI && tiles[0] === wildValue);
    const drawsAgain = this.tilesLeft - this.rules.undrawnTiles >= this.board.seats.length;
    if (!discard || !drawsAgain || !this.winOf(seat)) return undefined;

    const waits = this.waitsOf(seat, withoutTile(this.valuesOf(seat), wildValue));
    return waits.length >= MIN_WAITS ? discard : undefined;
  }

  /** Players who are away never pass up a win. */
  override requiredChoice(seat: Seat): Choice | undefined {
    return this.winOf(seat);
  }

  private winOf(seat: Seat): Choice | undefined {
    return this.openChoices.get(seat)!.find(({ code }) => code === OPT_HU);
  }
}
