import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { distance, without } from '../../src/table/rules/hand.ts';
import {
  CARD_TILE,
  cardChanges,
  DEALT,
  DRAWN,
  FIRE,
  FOREST,
  KINDS,
  MOUNTAIN,
  SUMMONED,
  WIND,
} from '../../src/variants/flhs/cards.ts';
import { draw, drawFrom } from '../draw.ts';
import { FlowHand } from '../mahjong/FlowHand.ts';
import { TABLE } from '../mahjong/Wall.ts';

const { OPT_MO_PAI } = Opt_Enum_MJ;
const AT_FIRST = 2;
/** Cards that a player can summon in a hand, and how many of them for nothing. */
const [CALLS, FREE] = [3, 1];
/** Who holds more of each kind gets no further one. */
const FULL = 2;
/** Of a player's draws this one brings a card. */
const EVERY = 4;
/** Among so many tiles a card chooses the next one; two of them add up. The client knows them by the same numbers. */
const SIGHT: Record<number, number | undefined> = { [WIND]: 2, [FOREST]: 4 };

/** A blood battle in which elements take part. */
export class ElementHand extends FlowHand {
  /** By seat and kind. */
  readonly cards = this.board.seats.map(() => KINDS.map(() => 0));
  private readonly calls = this.board.seats.map(() => 0);
  private readonly draws = this.board.seats.map(() => 0);
  areCardsDealt = false;
  /** What cards have done for the next draw. */
  private help = 0;

  /** Everybody begins with a few, the banker first. */
  dealCards(): void {
    this.areCardsDealt = true;
    for (const seat of this.seatsFrom(this.banker)) {
      for (let k = 0; k < AT_FIRST; k++) this.cards[seat]![this.nextCard()]!++;
    }
    this.tellCards(this.cards, { elementCardType: DEALT, elementCardPai: 0 });
  }

  /** By chance, unless a first hand says which. */
  private nextCard(): number {
    const told = this.wall.draws?.[TABLE]?.shift();
    return told ? told - CARD_TILE : draw(KINDS.length);
  }

  private tellCards(change: number[][], kind: { elementCardType: number; elementCardPai: number }): void {
    const playerArr = this.cards.map((own, seat) => ({ changeTimes: [...change[seat]!], finalTimes: [...own] }));
    for (const seat of this.cards.keys()) {
      this.tell(320, { ...kind, playerArr, free_getSkillCount: this.freeOf(seat) }, seat);
    }
  }

  /** One card for one player. */
  private gain(seat: Seat, card: number, kind: { elementCardType: number; elementCardPai: number }): void {
    this.cards[seat]![card]!++;
    const change = this.cards.map((_, other) => KINDS.map((one) => Number(other === seat && one === card)));
    this.tellCards(change, kind);
  }

  freeOf(seat: Seat): number {
    return Math.max(0, FREE - this.calls[seat]!);
  }

  hasCalls(seat: Seat): boolean {
    return this.calls[seat]! < CALLS;
  }

  hasRoom(seat: Seat): boolean {
    return this.cards[seat]!.some((count) => count <= FULL);
  }

  /** Brings a card of a kind that he doesn't hold too many of. */
  summon(seat: Seat): void {
    this.calls[seat]!++;
    const kinds = KINDS.filter((kind) => this.cards[seat]![kind]! <= FULL);
    const card = drawFrom(kinds);
    this.gain(seat, card, { elementCardType: SUMMONED, elementCardPai: 0 });
  }

  /** Before a seat draws, cards may come and help; the last move stays what it was. */
  protected override take(seat: Seat) {
    const isDealt = seat !== TABLE && this.valuesOf(seat).length > 0;
    if (isDealt) this.prepare(seat);
    return super.take(seat);
  }

  private prepare(seat: Seat): void {
    this.help = 0;
    // What was just won, and the coins for it, come first.
    if (this.hasWon(seat) || this.payments.length) return;
    if (++this.draws[seat]! % EVERY === 0) this.drawCard(seat);
    this.useCards(seat);
  }

  private drawCard(pSite: Seat): void {
    const card = this.nextCard();
    const elementCardPai = CARD_TILE + card;
    const drawn = (paiVal: number) => ({ pSite, paiArr: [{ paiVal, paiIndex: 0, paiflg: 0 }], showAni: 0 });
    this.changes[OPT_MO_PAI]!(this.board, drawn(elementCardPai) as any);
    for (const seat of this.cards.keys()) this.tell(OPT_MO_PAI, drawn(seat === pSite ? elementCardPai : 0), seat);
    cardChanges[320](this.board, { elementCardPai });
    this.gain(pSite, card, { elementCardType: DRAWN, elementCardPai });
  }

  /** Wind looks for a useful tile, forest for one that the hand waits for. */
  private useCards(site: Seat): void {
    const held = this.cards[site]!;
    const values = this.valuesOf(site);
    const isReady = this.waitsOf(site, values).some((value) => this.canWin(site, [...values, value]));
    if (!held[isReady ? FOREST : WIND]) return;
    const used: readonly number[] = (isReady ? [FOREST, WIND] : [WIND]).filter((card) => held[card]);
    this.help = used.reduce((sum, card) => sum + SIGHT[card]!, 0);
    for (const card of used) held[card]!--;
    const playerArr = held.map((finalTimes, card) => ({ changeTimes: Number(used.includes(card)), finalTimes }));
    for (const seat of this.cards.keys()) this.tell(322, { site, playerArr }, seat);
    this.bringBest(site, values);
  }

  /** Puts the most useful of the next tiles on top. */
  private bringBest(seat: Seat, values: readonly number[]): void {
    const { tiles } = this.wall;
    const away = (value: number) => {
      const hand = [...values, value];
      if (this.canWin(seat, hand)) return -1;
      return Math.min(...[...new Set(hand)].map((out) => distance(without(hand, out), this.winRules)));
    };
    const seen = tiles.slice(-this.help).reverse();
    const rated = new Map(seen.map((value) => [value, away(value)]));
    const best = seen.reduce((a, b) => (rated.get(b)! < rated.get(a)! ? b : a));
    tiles.push(...tiles.splice(tiles.lastIndexOf(best), 1));
  }

  protected override do(id: number, message: any): void {
    super.do(id, id === OPT_MO_PAI && this.help ? { ...message, showAni: this.help } : message);
  }

  /** The card that changes what a seat wins or loses, as the client is told; 0 for none. */
  cardFor(seat: Seat, score: number): number {
    const card = score > 0 ? FIRE : MOUNTAIN;
    return score && this.cards[seat]![card] ? card : 0;
  }
}
