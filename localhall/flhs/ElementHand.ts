import type { Seat } from '../../src/table/protocol/seats.ts';
import type { MessageId } from '../../src/table/protocol/TableMessages.ts';
import { missingToWin, withoutTile } from '../../src/table/rules/hand.ts';
import type { Kind } from '../../src/table/rules/kinds.ts';
import {
  CARD_KINDS,
  CARD_TILE,
  cardChanges,
  DEALT,
  DRAWN,
  FIRE,
  FOREST,
  MOUNTAIN,
  SUMMONED,
  WIND,
} from '../../src/variants/flhs/cards.ts';
import { messages } from '../../src/variants/flhs/messages.ts';
import { OTHER_NAMES } from '../../src/variants/flhs/winKinds.ts';
import { withCombinedNames } from '../mahjong/bloodRules.ts';
import { FlowHand } from '../mahjong/FlowHand.ts';
import { TABLE } from '../mahjong/Wall.ts';
import { randomBelow, randomItem } from '../random.ts';

const FIRST_CARDS = 2;
/**
 * How many element cards a player can summon (request in addition to those drawn) per hand, and how many of these are
 * free.
 */
const [MAX_SUMMONS, FREE_SUMMONS] = [3, 1];
/** Players can't summon another element card of a kind if they hold more than this many of it. */
const MAX_CARDS_HELD = 2;
/** A player gets an element card once in this many draws. */
const DRAWS_PER_CARD = 4;
/**
 * How many of the next tiles an element card searches for the best one, which is then drawn. If two cards are used
 * together, the numbers are added. The client identifies the used cards by the sum.
 */
const TILES_SEARCHED: Record<number, number | undefined> = { [WIND]: 2, [FOREST]: 4 };

/** The hand of a mahjong game with element cards, which help players draw better tiles, win more or pay less. */
export class ElementHand extends FlowHand {
  /** The number of element cards, by seat and kind. */
  readonly cards = this.board.seats.map(() => CARD_KINDS.map(() => 0));
  private readonly summons = this.board.seats.map(() => 0);
  private readonly draws = this.board.seats.map(() => 0);
  areCardsDealt = false;
  /** How many of the next tiles were searched for the best one by means of element cards; 0 if no card was used. */
  private searchDepth = 0;

  /**
   * Deals each player their first element cards (cards that help a player draw, win more or pay less), starting with
   * the banker.
   */
  dealCards(): void {
    this.areCardsDealt = true;
    for (const seat of this.seatsFrom(this.banker)) {
      for (let count = 0; count < FIRST_CARDS; count++) this.cards[seat]![this.takeCard()]!++;
    }
    this.sendCards(this.cards, { elementCardType: DEALT, elementCardPai: 0 });
  }

  /** Whether this is a player's first hand, whose tiles and element cards were chosen in advance. */
  get isArranged(): boolean {
    return !!this.wall.draws;
  }

  /** Draws a random element card, unless it was preset for a player's first hand. */
  private takeCard(): number {
    const preset = this.wall.draws?.[TABLE]?.shift();
    return preset ? preset - CARD_TILE : randomBelow(CARD_KINDS.length);
  }

  /** Reports new element cards. `newCards` is how many of each kind every seat has just got. */
  private sendCards(newCards: number[][], reason: { elementCardType: number; elementCardPai: number }): void {
    const playerArr = this.cards.map((own, seat) => ({ changeTimes: [...newCards[seat]!], finalTimes: [...own] }));
    for (const seat of this.cards.keys()) {
      const message = { ...reason, playerArr, free_getSkillCount: this.freeSummonsLeft(seat) };
      this.report(messages.CARDS_RECEIVED, message, seat);
    }
  }

  /** Adds one element card to those of a player and announces it. */
  private addCard(seat: Seat, card: number, kind: { elementCardType: number; elementCardPai: number }): void {
    this.cards[seat]![card]!++;
    const change = this.cards.map((_, other) =>
      CARD_KINDS.map((element) => Number(other === seat && element === card)),
    );
    this.sendCards(change, kind);
  }

  freeSummonsLeft(seat: Seat): number {
    return Math.max(0, FREE_SUMMONS - this.summons[seat]!);
  }

  hasSummonsLeft(seat: Seat): boolean {
    return this.summons[seat]! < MAX_SUMMONS;
  }

  hasRoomForCard(seat: Seat): boolean {
    return this.summonableKinds(seat).length > 0;
  }

  /**
   * The kinds of element cards that the player can summon: those that they don't hold too many of. Players who have
   * already won only get cards that change payments, because they no longer use the others.
   */
  private summonableKinds(seat: Seat): number[] {
    const usefulKinds = this.hasWon(seat) ? [FIRE, MOUNTAIN] : CARD_KINDS;
    return usefulKinds.filter((kind) => this.cards[seat]![kind]! <= MAX_CARDS_HELD);
  }

  /** Gives the player a random element card of a kind that they can summon. */
  summon(seat: Seat): void {
    this.summons[seat]!++;
    const card = randomItem(this.summonableKinds(seat));
    this.addCard(seat, card, { elementCardType: SUMMONED, elementCardPai: 0 });
  }

  /** Before each draw, the player may get an element card, and cards that improve the draw are used automatically. */
  protected override takeFromWall(seat: Seat) {
    const isDealt = seat !== TABLE && this.valuesOf(seat).length > 0;
    if (isDealt) this.prepareDraw(seat);
    return super.takeFromWall(seat);
  }

  private prepareDraw(seat: Seat): void {
    this.searchDepth = 0;
    // Players who have already won neither get nor use element cards. The same is true while a win or a kong still has
    // to be paid.
    if (this.hasWon(seat) || this.payments.length) return;

    this.draws[seat]!++;
    if (this.draws[seat]! % DRAWS_PER_CARD === 0) this.drawCard(seat);
    this.useCards(seat);
  }

  private drawCard(pSite: Seat): void {
    const card = this.takeCard();
    // The element card is drawn like a tile, and then taken out of the hand again.
    const elementCardPai = CARD_TILE + card;
    const drawMessage = (paiVal: number) => ({ pSite, paiArr: [{ paiVal, paiIndex: 0, paiflg: 0 }], showAni: 0 });
    this.changes[messages.OPT_MO_PAI]!(this.board, drawMessage(elementCardPai));

    // The other players only see which card it is when `addCard` reports it.
    for (const seat of this.cards.keys()) {
      this.report(messages.OPT_MO_PAI, drawMessage(seat === pSite ? elementCardPai : 0), seat);
    }

    cardChanges[messages.CARDS_RECEIVED]!(this.board, { elementCardPai });
    this.addCard(pSite, card, { elementCardType: DRAWN, elementCardPai });
  }

  /**
   * Uses the element cards that improve the next draw. `WIND` searches for a useful tile. Once the hand is ready,
   * `FOREST` searches for a tile that completes it.
   */
  private useCards(site: Seat): void {
    const heldCards = this.cards[site]!;
    const values = this.valuesOf(site);
    const isReady = this.waitsOf(site, values).length > 0;
    const neededCard = isReady ? FOREST : WIND;
    if (!heldCards[neededCard]) return;

    const usedCards: number[] = [neededCard];
    // Once the hand is ready, a wind card makes the forest card search more tiles.
    if (isReady && heldCards[WIND]) usedCards.push(WIND);
    this.searchDepth = usedCards.reduce((sum, card) => sum + TILES_SEARCHED[card]!, 0);
    this.spendCards(site, usedCards);
    this.moveBestToTop(site, values);
  }

  /** Takes one card of each of these kinds from the player, and announces it to everybody. */
  private spendCards(site: Seat, usedCards: readonly number[]): void {
    const heldCards = this.cards[site]!;
    for (const card of usedCards) heldCards[card]!--;

    const playerArr = heldCards.map((finalTimes, card) => ({
      changeTimes: Number(usedCards.includes(card)),
      finalTimes,
    }));
    for (const seat of this.cards.keys()) this.report(messages.CARDS_USED, { site, playerArr }, seat);
  }

  /**
   * Moves the most useful of the next `searchDepth` tiles to the top of the wall. Tiles of the suit that the player has
   * given up are useless.
   */
  private moveBestToTop(seat: Seat, values: readonly number[]): void {
    // The top of the wall is the end of the list.
    const { tiles } = this.wall;
    const nextTiles = tiles.slice(-this.searchDepth).reverse();
    const distances = nextTiles.map((value) =>
      this.isOfGivenUpSuit(seat, value) ? Number.POSITIVE_INFINITY : this.distanceAfterDraw(seat, [...values, value]),
    );
    const bestValue = nextTiles[distances.indexOf(Math.min(...distances))]!;

    const movedTiles = tiles.splice(tiles.lastIndexOf(bestValue), 1);
    tiles.push(...movedTiles);
  }

  /** Returns how many tiles a hand still lacks to win after its best discard, or -1 if it has already won. */
  private distanceAfterDraw(seat: Seat, hand: number[]): number {
    if (this.canWin(seat, hand)) return -1;
    const distances = [...new Set(hand)].map((discard) => missingToWin(withoutTile(hand, discard), this.winRules));
    return Math.min(...distances);
  }

  protected override applyAndReport(id: MessageId, message: any): void {
    const isFoundByCards = id === messages.OPT_MO_PAI && this.searchDepth > 0;
    super.applyAndReport(id, isFoundByCards ? { ...message, showAni: this.searchDepth } : message);
  }

  /** Names the win in the payments and in the settlement as the client announces it. */
  protected override namesOf(kinds: readonly Kind[]): readonly string[] {
    return withCombinedNames(super.namesOf(kinds)).map((name) => OTHER_NAMES[name] ?? name);
  }

  /**
   * Returns the kind of element card that changes what a seat wins (`FIRE`) or loses (`MOUNTAIN`); 0 if the player has
   * no such card.
   */
  cardFor(seat: Seat, score: number): number {
    if (!score) return 0;
    const card = score > 0 ? FIRE : MOUNTAIN;
    return this.cards[seat]![card] ? card : 0;
  }
}
