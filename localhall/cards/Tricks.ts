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
import { type CardId, COVERED, cardValue, without } from '../../src/cards/rules/cardIds.ts';
import type { pokerPlay } from '../../src/cards/rules/patterns.ts';

/** A play, or a pass if there are no cards. */
interface Played {
  res: number;
  cards: SentCard[];
}

/** Plays a hand: keeps track of whose turn it is and what has to be beaten, and checks plays. */
export class Tricks {
  last: PlayToBeat | null = null;
  /** The last play of each seat that still lies on the table. */
  readonly shown: (Played | null)[];
  /** Seats without cards, in the order in which they finished. */
  readonly out: number[] = [];
  readonly playCounts: number[];

  constructor(
    readonly game: CardGame,
    readonly ranks: Ranks,
    readonly hands: CardId[][],
    public turn: number,
    /** Returns the seat that takes over the lead of a seat without cards. */
    private readonly heir: (seat: number) => number = (seat) => seat,
  ) {
    this.shown = hands.map(() => null);
    this.playCounts = hands.map(() => 0);
  }

  /** The hand of the seat whose turn it is. */
  records() {
    return recordsOf(this.game, this.ranks, this.hands[this.turn]!);
  }

  /**
   * Returns the play that the player's message describes, or null if it isn't allowed or the cards aren't in their
   * hand.
   */
  read(res: number, cards: readonly SentCard[]): pokerPlay | null {
    const rest = [...this.hands[this.turn]!];
    const ids = cards.map(({ paiVal }) => {
      const index = rest.findIndex((id) => cardValue(id) === paiVal);
      return index < 0 ? COVERED : rest.splice(index, 1)[0]!;
    });
    if (!ids.length || ids.includes(COVERED)) return null;
    const key = (list: readonly SentCard[]) =>
      list
        .map(({ paiVal, paifrom }) => `${paiVal}:${paifrom}`)
        .sort()
        .join();
    const options = possiblePlays(this.game, recordsOf(this.game, this.ranks, ids), this.last);
    return (
      options.find((option) => option.res === res && key(toSentCards(this.game, this.ranks, option)) === key(cards)) ??
      null
    );
  }

  play(play: pokerPlay): SentCard[] {
    const { turn } = this;
    const cards = toSentCards(this.game, this.ranks, play);
    this.last = playToBeat(this.game, this.ranks, play.res, cards, turn);
    this.shown[turn] = { res: play.res, cards };
    this.playCounts[turn]!++;
    this.hands[turn] = without(
      this.hands[turn]!,
      cards.map(({ paiVal }) => paiVal),
    );
    if (!this.hands[turn].length) this.out.push(turn);
    this.next();
    return cards;
  }

  pass(res: number): void {
    this.shown[this.turn] = { res, cards: [] };
    this.next();
  }

  /** Moves on to the next seat, and clears its last play from the table. */
  private next(): void {
    const { length } = this.hands;
    do {
      this.turn = (this.turn + 1) % length;
      if (this.turn !== this.last?.site) continue;
      // Nobody has beaten the last play, so this seat leads again.
      this.last = null;
      if (!this.hands[this.turn]!.length) this.turn = this.heir(this.turn);
    } while (!this.hands[this.turn]!.length && this.out.length < length);
    this.shown[this.turn] = null;
    // Seats without cards have no further turn that would clear their last play. It only stays until it is beaten.
    for (const seat of this.out) if (seat !== this.last?.site) this.shown[seat] = null;
  }
}
