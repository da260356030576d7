import { handFactor, partnerOf } from '../../src/cards/guandan/places.ts';
import { guandanMsg } from '../../src/cards/messages/guandanMsg.ts';
import { CardDesk } from './CardDesk.ts';

/** A game between two pairs of partners, in which the players try to get rid of their cards first. */
export abstract class PairsDesk extends CardDesk {
  /** How many of the players who have finished were already announced. */
  private announced = 0;

  protected override isFriend(seat: number, other: number): boolean {
    return partnerOf(seat) === other;
  }

  protected override afterPlay(): void {
    const { out } = this.tricks!;
    for (; this.announced < out.length; this.announced++)
      this.sendAll(guandanMsg.PLAYER_FINISHED, { pSite: out[this.announced], rank: this.announced + 1 });
  }

  protected override hasEnded(): boolean {
    const { out } = this.tricks!;
    return out.length === 3 || (out.length === 2 && partnerOf(out[0]!) === out[1]);
  }

  protected override end(): void {
    const { out } = this.tricks!;
    const winner = out[0]!;
    const sum = this.desk.stake * this.multiple * handFactor(this.seats.map((seat) => out.indexOf(seat) + 1));
    this.pay(this.seats.map((seat) => (seat === winner || partnerOf(winner) === seat ? sum : -sum)));
  }
}
