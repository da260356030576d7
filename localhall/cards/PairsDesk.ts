import { handFactor, partnerOf } from '../../src/cards/guandan/places.ts';
import { guandanMsg } from '../../src/cards/messages/guandanMsg.ts';
import { CardDesk } from './CardDesk.ts';

/** A game between two pairs of partners, in which the players try to get rid of their cards first. */
export abstract class PairsDesk extends CardDesk {
  /** How many of the players who have finished were already announced. */
  private announcedCount = 0;

  protected override isFriend(seat: number, other: number): boolean {
    return partnerOf(seat) === other;
  }

  protected override afterPlay(): void {
    const { out } = this.tricks!;
    while (this.announcedCount < out.length) {
      this.sendAll(guandanMsg.PLAYER_FINISHED, { pSite: out[this.announcedCount], rank: this.announcedCount + 1 });
      this.announcedCount++;
    }
  }

  protected override hasEnded(): boolean {
    const { out } = this.tricks!;
    return out.length === 3 || (out.length === 2 && partnerOf(out[0]!) === out[1]);
  }

  protected override end(): void {
    const { out } = this.tricks!;
    const winner = out[0]!;
    const ranks = this.seats.map((seat) => out.indexOf(seat) + 1);
    const price = this.desk.stake * this.multiple * handFactor(ranks);
    const hasWon = (seat: number) => seat === winner || seat === partnerOf(winner);
    this.pay(this.seats.map((seat) => (hasWon(seat) ? price : -price)));
  }
}
