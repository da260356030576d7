import type { Node } from '../../engine/Node.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import type { View } from '../../table/protocol/seats.ts';
import type { CardSeat } from '../board/CardBoard.ts';
import type { SentCard } from '../rules/CardGame.ts';
import { type CardId, faceOfValue, firstIdOf } from '../rules/cardIds.ts';
import { inTableOrder } from '../rules/patterns.ts';
import { addMark, cardNode, type pokerCardFlag, setMask, setPokerFlags } from './cardNode.ts';
import { PokerPaiXingAction } from './entries.ts';
import { getOutPokerPos, type Point } from './places.ts';

/** Pause between the first row of remaining cards and the others, in seconds. */
const ROW_PAUSE = 0.2;
/** How long cards that a bomb has hit are in the air, in seconds: on their way up, at the top, and falling back. */
const [RISE, HANG, FALL] = [0.12, 0.2, 0.25];
export const BLOW_UP_SECONDS = RISE + HANG + FALL;

/** A wild card is shown as the card that it stands for, or as itself if that card has the same face. */
export function shownId({ paiVal, paifrom: wildValue }: SentCard): CardId {
  const standsForOtherFace = wildValue > 0 && faceOfValue(wildValue) !== faceOfValue(paiVal);
  return firstIdOf(standsForOtherFace ? wildValue : paiVal);
}

/** The cards in front of a seat: its last play, or what was left in its hand. */
export class PlayedCards {
  private cards: readonly Node[] = [];

  constructor(
    private readonly node: Node,
    private readonly view: View,
  ) {}

  /** Shows a play. Wild cards are marked, because a bomb with one of them is weaker than one without. */
  lay({ cards, main }: NonNullable<CardSeat['played']>, flags: pokerCardFlag[]): void {
    const orderedCards = inTableOrder(cards, main);
    const nodes = this.placeCards(orderedCards.map(shownId), flags);

    for (const [index, { paifrom: wildValue }] of orderedCards.entries()) {
      if (wildValue > 0) addMark(nodes[index]!, 'played', 'lai');
    }
  }

  /** Shows what was left in the hand at the end. The cards slide to their places, those of the first row first. */
  showRemaining(ids: readonly CardId[], flags: pokerCardFlag[]): void {
    const sorted = [...ids].sort((a, b) => b - a);
    const cards = this.placeCards(sorted, flags);

    const pixelsPerSecond = ids.length > 10 ? 300 : 200;
    const slideSeconds = ({ x }: Node) => Math.abs(x) / pixelsPerSecond;
    const isInFirstRow = ({ y }: Node) => y === 0;
    const firstRowSeconds = Math.max(...cards.filter(isInFirstRow).map(slideSeconds));

    for (const card of cards) {
      const { x } = card;
      const seconds = slideSeconds(card);
      setMask(card, true);
      card.x = 0;

      const slide = tween(card);
      if (!isInFirstRow(card)) {
        card.opacity = 0;
        slide.delay(firstRowSeconds + ROW_PAUSE).set({ opacity: 255 });
      }
      slide.to(seconds, { x }).start();
    }
  }

  private placeCards(ids: readonly CardId[], flags: pokerCardFlag[]): readonly Node[] {
    this.cards = ids.map((id, index) =>
      cardNode(this.node, 'played', id, getOutPokerPos(ids.length, index, this.view)),
    );
    const last = this.cards.at(-1);
    if (last) setPokerFlags(last, 'played', flags);
    return this.cards;
  }

  /** The middle of the cards' first row, on the table. They may still be moving there. */
  get middle(): Point {
    const { node, cards, view } = this;
    const columns = cards.map((_, index) => getOutPokerPos(cards.length, index, view)[0]);
    return [node.x + (Math.min(...columns) + Math.max(...columns)) / 2, node.y];
  }

  /** Animates a new play. */
  enter(code: number): void {
    PokerPaiXingAction(this.node.children, code, this.view);
  }

  /** Animates cards that a bomb has hit, unless a text has replaced them before it arrived. */
  blowUp(): void {
    const cards = this.cards.filter(({ isValid }) => isValid);
    const middle = (cards.length - 1) / 2;

    for (const [index, card] of cards.entries()) {
      // The card may still be moving to its place.
      stopTweens(card);
      card.opacity = 255;
      card.setScale(1);

      // The cards are thrown upwards and, unless there are many, also apart. Then they fall back to their places.
      const [x, y] = getOutPokerPos(cards.length, index, this.view);
      const sideOffset = cards.length > 8 ? 0 : index - middle;
      tween(card)
        .to(RISE, { x: x + 5 * sideOffset, y: y + 50, angle: -4 * sideOffset }, { ease: 'cubicOut' })
        .delay(HANG)
        .to(FALL, { x, y, angle: 0 }, { ease: 'quadIn' })
        .start();
    }
  }
}
