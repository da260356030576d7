import { crazyChanges, type Draw, type Win } from '../../src/battleroom/table/crazyHours.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { FlowHand } from '../mahjong/FlowHand.ts';

/** With so few tiles left the crazy hours begin; so many are drawn in each of their rounds. */
const [LAST, ROUND] = [16, 8];

/** A flowing battle that ends with the crazy hours: nobody is asked any more, and who waits for a tile takes it. */
export class BattleHand extends FlowHand {
  isCrazy = false;

  protected override draw(seat: Seat, afterKong = false): void {
    const isLate = this.left <= LAST || this.board.seats.every((_, other) => this.hasWon(other));
    if (!isLate) {
      super.draw(seat, afterKong);
      return;
    }
    if (afterKong) this.payKong(seat);
    this.turn = seat;
    this.isCrazy = true;
  }

  /** Everybody draws and discards, then those tiles are won. Null when the wall is empty, and settled. */
  round(): { draws: Draw[]; wins: Win[] } | null {
    if (!this.left) {
      this.settleWall();
      return null;
    }
    const draws: Draw[] = [];
    for (let k = 0; k < ROUND && this.left; k++) {
      draws.push({ site: this.turn, value: this.take(this.turn).paiVal });
      this.turn = this.after(this.turn);
    }
    crazyChanges[653](this.board, { draws, left: this.left });
    const wins = draws.flatMap((draw) => this.winsOn(draw));
    crazyChanges[650](this.board, { wins });
    for (const win of wins) this.payWin(win);
    return { draws, wins };
  }

  /** Who draws a tile comes first, and then wins alone. */
  private winsOn({ site: from, value }: Draw): Win[] {
    const [first, ...others] = this.seatsFrom(from);
    const wins = (seat: Seat) => this.canWin(seat, [...this.valuesOf(seat), value]);
    const winners = wins(first!) ? [first!] : others.filter(wins);
    return winners.map((site, at) => ({ site, from, value, isCopy: at > 0 }));
  }

  private payWin({ site, from, value }: Win): void {
    const selfDrawn = site === from;
    const { kinds, times } = this.worthOf(site, [...this.valuesOf(site), value], { selfDrawn });
    const payers = selfDrawn ? this.seatsFrom(site).slice(1) : [from];
    this.pay(site, payers, times, Opt_Enum_MJ.OPT_HU, kinds.map(({ name }) => name).join(' '));
  }
}
