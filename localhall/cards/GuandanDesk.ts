import { partnerOf, timesFor } from '../../src/cards/guandan/places.ts';
import { guandanMsg } from '../../src/cards/messages/guandanMsg.ts';
import { guandan } from '../../src/cards/rules/CardGame.ts';
import { type CardId, cardValue, heartOf, idsOf } from '../../src/cards/rules/cardIds.ts';
import type { Desk } from '../Desk.ts';
import { draw } from '../draw.ts';
import { CardDesk } from './CardDesk.ts';
import { shuffledDeck } from './deck.ts';

/** A hand of Guandan: two pairs, who want to be rid of their cards first. */
export class GuandanDesk extends CardDesk {
  protected readonly landlord = -1;
  protected readonly ranks: { level: number; wild: CardId[] };
  private told = 0;

  constructor(desk: Desk, deck = () => shuffledDeck(guandan), level = 2 + draw(13)) {
    super(desk, guandan, guandanMsg, deck);
    const heart = heartOf(level === 2 ? 15 : level);
    this.ranks = { level, wild: idsOf([heart, heart]) };
  }

  protected override afterDeal(): void {
    this.tellLevel(this.sendAll.bind(this));
    this.await(309, () => this.begin(draw(4), partnerOf));
  }

  private tellLevel(send: (id: number, draft: object) => void): void {
    const { level, wild } = this.ranks;
    send(313, { one_jipai: level, two_jipao: level, curr_jipai: level });
    send(309, { laiziArr: wild.map((id) => ({ laizi: cardValue(id) })) });
  }

  protected override isFriend(seat: number, other: number): boolean {
    return partnerOf(seat) === other;
  }

  protected override hearPlay(): void {
    const { out } = this.tricks!;
    for (; this.told < out.length; this.told++) this.sendAll(312, { pSite: out[this.told], rank: this.told + 1 });
  }

  protected override hasEnded(): boolean {
    const { out } = this.tricks!;
    return out.length === 3 || (out.length === 2 && partnerOf(out[0]!) === out[1]);
  }

  protected override end(): void {
    const { out } = this.tricks!;
    const winner = out[0]!;
    const sum = this.desk.stake * this.multiple * timesFor(this.seats.map((seat) => out.indexOf(seat) + 1));
    this.pay(this.seats.map((seat) => (seat === winner || partnerOf(winner) === seat ? sum : -sum)));
  }

  protected override restoreMore(seat: number): void {
    if (!this.hands.length) return;
    this.tellLevel((id, draft) => this.sendTo(seat, id, draft));
    for (const [at, pSite] of (this.tricks?.out ?? []).entries()) this.sendTo(seat, 312, { pSite, rank: at + 1 });
  }
}
