import {
  type CardGame,
  type PlayToBeat,
  playToBeat,
  possiblePlays,
  type Ranks,
  recordsOf,
  type SentCard,
  toSentCards,
} from '../../src/cards/rules/CardGame.ts';
import { type CardId, cardValue, without } from '../../src/cards/rules/cardIds.ts';
import type { pokerPlay } from '../../src/cards/rules/patterns.ts';

/** A play, or a pass if there are no cards. */
interface Played {
  res: number;
  cards: SentCard[];
}

/** Values of `opt` in `TURN`: the player leads, or has to beat the last play or pass. */
export const [LEAD, FOLLOW] = [1, 2];

/** Compares cards in any order. A wild card also has to stand for the same card. */
function areSameCards(cards: readonly SentCard[], others: readonly SentCard[]): boolean {
  const keyOf = (list: readonly SentCard[]) => {
    const keys = list.map(({ paiVal, paifrom }) => `${paiVal}:${paifrom}`);
    return keys.sort().join();
  };
  return keyOf(cards) === keyOf(others);
}

/** Plays a hand: keeps track of whose turn it is and what has to be beaten, and checks plays. */
export class Tricks {
  last: PlayToBeat | null = null;
  /** The last play of each seat that still lies on the table. */
  readonly shown: (Played | null)[];
  /** Seats of players who have no cards left, in the order in which they finished. */
  readonly out: number[] = [];
  readonly playCounts: number[];

  constructor(
    readonly game: CardGame,
    readonly ranks: Ranks,
    readonly hands: CardId[][],
    public turn: number,
    /** Returns the seat that leads in place of a player who has no cards left. */
    private readonly heirOf: (seat: number) => number = (seat) => seat,
  ) {
    this.shown = hands.map(() => null);
    this.playCounts = hands.map(() => 0);
  }

  /** The hand of the seat whose turn it is. */
  currentHand() {
    return recordsOf(this.game, this.ranks, this.hands[this.turn]!);
  }

  /**
   * Returns the play that the player's message describes, or null if it isn't allowed or the cards aren't in their
   * hand.
   */
  findPlay(code: number, sentCards: readonly SentCard[]): pokerPlay | null {
    const ids = this.findInHand(sentCards);
    if (!ids?.length) return null;
    const options = possiblePlays(this.game, recordsOf(this.game, this.ranks, ids), this.last);
    const isChosen = (option: pokerPlay) =>
      option.res === code && areSameCards(toSentCards(this.game, this.ranks, option), sentCards);
    return options.find(isChosen) ?? null;
  }

  /** Returns the ids of cards that the player holds, or null if one of them isn't in their hand. */
  private findInHand(sentCards: readonly SentCard[]): CardId[] | null {
    const remaining = [...this.hands[this.turn]!];
    const ids: CardId[] = [];
    for (const { paiVal } of sentCards) {
      const index = remaining.findIndex((id) => cardValue(id) === paiVal);
      if (index < 0) return null;
      ids.push(...remaining.splice(index, 1));
    }

    return ids;
  }

  play(play: pokerPlay): SentCard[] {
    const { turn } = this;
    const cards = toSentCards(this.game, this.ranks, play);

    this.last = playToBeat(this.game, this.ranks, play.res, cards, turn);
    this.shown[turn] = { res: play.res, cards };
    this.playCounts[turn]!++;

    const playedValues = cards.map(({ paiVal }) => paiVal);
    this.hands[turn] = without(this.hands[turn]!, playedValues);
    if (!this.hands[turn].length) this.out.push(turn);
    this.moveToNextSeat();

    return cards;
  }

  /** Returns an empty list, because no cards are played. */
  pass(res: number): SentCard[] {
    this.shown[this.turn] = { res, cards: [] };
    this.moveToNextSeat();
    return [];
  }

  /** Gives the turn to the next player who has cards. */
  private moveToNextSeat(): void {
    const { length: seatCount } = this.hands;
    const hasCards = (seat: number) => this.hands[seat]!.length > 0;
    const hasAnyoneCards = this.out.length < seatCount;
    do {
      this.turn = (this.turn + 1) % seatCount;

      // If nobody has beaten the last play, its player leads, or their heir if they have no cards left.
      const isUnbeaten = this.turn === this.last?.site;
      if (isUnbeaten) {
        this.last = null;
        if (!hasCards(this.turn)) this.turn = this.heirOf(this.turn);
      }
    } while (hasAnyoneCards && !hasCards(this.turn));

    this.clearOldPlays();
  }

  /** Removes the last play of the player whose turn begins, and those of players without cards. */
  private clearOldPlays(): void {
    this.shown[this.turn] = null;

    // Players without cards never get another turn, in which their last play would be removed. So it is removed here
    // once it no longer has to be beaten.
    for (const seat of this.out) {
      const hasToBeBeaten = seat === this.last?.site;
      if (!hasToBeBeaten) this.shown[seat] = null;
    }
  }
}
