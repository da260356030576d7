import { shuffleArray } from '../../core/tools/random.ts';
import { app } from '../../engine/app.ts';
import type { Stop } from '../../engine/clock.ts';
import { Node } from '../../engine/Node.ts';
import { Signal } from '../../engine/Signal.ts';
import { covers } from '../../engine/touch/hits.ts';
import { listenTouch } from '../../engine/touch/listenTouch.ts';
import type { Touch } from '../../engine/touch/Touch.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { image } from '../../ui/kit/elements/basic.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { type CardId, COVERED, cardValue } from '../rules/cardIds.ts';
import { cardNode, type pokerCardFlag, setMask, setPokerFlags } from './cardNode.ts';
import { CARD_SIZES, type CardSize } from './cardPictures.ts';
import { lightBox } from './lightBox.ts';
import { CARD_FLIGHT, dealDelay, getHandPokerPos } from './places.ts';

export interface FanLook {
  size: CardSize;
  y: number;
  /** The largest distance from card to card. Many cards move closer together to fit the screen. */
  maxDistance: number;
}

const RAISED_HEIGHT = 20;
/** How long new cards wait above the hand before they slide into it. */
const NEW_CARD_SECONDS = 0.8;
/** Space next to the first and the last card. */
const EDGE_SPACE = 8;
/** By how much the box of light is larger than the cards in it. */
const GLOW_WIDTH = 14;

/** The player's cards side by side. They share one touch area, because a finger may slide over several. */
export class HandFan {
  readonly node: Node;
  /** The cards that the player has raised. */
  raised: ReadonlySet<CardId> = new Set();
  readonly changed = new Signal();
  /** Returns the cards to raise after a finger has slid over the `dragged` ones; null if the cards can't be touched. */
  choose: ((dragged: CardId[]) => ReadonlySet<CardId>) | null = null;
  private order: readonly CardId[] = [];
  private readonly cards = new Map<CardId, Node>();
  /** Contains the face-down cards that are still on their way to the hand. It has the same position as `node`. */
  private readonly dealtCards: Node;
  /** Contains the boxes of light around cards. It has the same position as `node`. */
  private readonly boxes: Node;
  /** For each finger on the cards, the indexes of the card where its drag began, and of the card under it now. */
  private readonly drags = new Map<Touch, { start: number; end: number }>();
  private isLocked = false;
  /** True during the deal. No card can be raised until all cards are in place. */
  private isDealing = false;
  private readonly stopListeners: Stop[];

  constructor(
    parent: Node,
    private readonly look: FanLook,
  ) {
    this.node = parent.add(new Node('hand').setPosition(0, look.y));
    this.dealtCards = parent.add(new Node('coming').setPosition(0, look.y));
    this.boxes = parent.add(new Node('boxes').setPosition(0, look.y));
    this.stopListeners = [
      app.resized.on(() => this.arrangeCards({ atOnce: true })),
      // Completes a deal that has stood still while the page was hidden.
      app.shown.on(() => this.arrangeCards({ atOnce: true })),
      listenTouch(this.node, {
        everyFinger: true,
        start: (touch) => this.startDrag(touch),
        move: (touch) => this.followDrag(touch),
        end: (touch) => this.endDrag(touch),
        cancel: (touch) => this.cancelDrag(touch),
      }),
    ];
  }

  stop(): void {
    for (const stop of this.stopListeners) stop();
  }

  /**
   * Shows the cards in this order. `flagsOf` returns the marks on a card, for example on the last one or on wild ones.
   */
  show(ids: readonly CardId[], flagsOf: (id: CardId, isLast: boolean) => pokerCardFlag[], isLocked: boolean): void {
    if (ids.join() !== this.order.join()) this.replaceCards(ids);
    this.isLocked = isLocked;

    for (const [at, id] of ids.entries()) {
      const card = this.cards.get(id)!;
      setPokerFlags(card, this.look.size, flagsOf(id, at === ids.length - 1));
    }

    this.updateMasks();
  }

  /** Removes the cards that are no longer in the hand, adds new ones, and moves all others to their new places. */
  private replaceCards(ids: readonly CardId[]): void {
    this.keepEqualCards(ids);
    for (const [id, card] of this.cards) {
      if (ids.includes(id)) continue;
      card.destroy();
      this.cards.delete(id);
    }

    // There are other cards under the fingers now, so the touches no longer count.
    this.drags.clear();

    const previousCount = this.order.length;
    const isNewHand = previousCount === 0;
    const hasGrown = ids.length > previousCount;
    this.order = ids;
    // New cards stand out because they appear above the others, so no other card stays raised.
    this.raise(hasGrown ? [] : [...this.raised].filter((id) => ids.includes(id)));

    this.arrangeCards({ atOnce: isNewHand });
  }

  /**
   * Keeps the cards whose ids have changed. When the server lists the hand again, the ids of equal cards are assigned
   * anew, so that the card left of a pair may get the id of the one that was played.
   */
  private keepEqualCards(ids: readonly CardId[]): void {
    for (const id of ids) {
      if (this.cards.has(id)) continue;
      const equalCard = [...this.cards].find(([oldId]) => cardValue(oldId) === cardValue(id) && !ids.includes(oldId));
      if (!equalCard) continue;

      const [oldId, card] = equalCard;
      this.cards.delete(oldId);
      this.cards.set(id, card);
    }
  }

  /** Places the cards side by side. */
  private arrangeCards({ atOnce }: { atOnce: boolean }): void {
    this.isDealing = false;
    this.dealtCards.removeChildren();
    // Boxes that are still shown would surround other cards now.
    this.boxes.removeChildren();
    for (const id of this.order) this.placeCard(id, atOnce ? 0 : 0.2);

    // The touch area also covers raised cards.
    const [cardWidth, cardHeight] = CARD_SIZES[this.look.size];
    const width = this.distance * (this.order.length - 1) + cardWidth;
    transformOf(this.node).setSize(width, cardHeight + 2 * RAISED_HEIGHT);
  }

  /** Turns the whole hand up again, because the player has received new cards. */
  animateNewCards(): void {
    for (const card of this.cards.values()) {
      card.scaleX = 0;
      tween(card).to(0.3, { scaleX: 1 }).start();
    }
  }

  /** The distance from card to card. */
  private get distance(): number {
    // Keeps the hand centered, however much space the notch takes on one side.
    const freeWidth = app.size.width - 2 * Math.max(app.notch.left, app.notch.right);
    const [cardWidth] = CARD_SIZES[this.look.size];
    const room = freeWidth - cardWidth - 2 * EDGE_SPACE;
    return Math.min(this.look.maxDistance, room / Math.max(1, this.order.length - 1));
  }

  private cardX(index: number): number {
    return getHandPokerPos(this.order.length, index, this.distance);
  }

  /**
   * Moves a card to its place and stops its earlier animation. With two animations at once, a card could end up looking
   * raised although it isn't, or the other way round.
   */
  private placeCard(id: CardId, seconds: number): void {
    const index = this.order.indexOf(id);
    const x = this.cardX(index);
    const y = this.raised.has(id) ? RAISED_HEIGHT : 0;

    // New cards appear above the others for a moment.
    const isNew = !this.cards.has(id);
    if (isNew) this.cards.set(id, cardNode(this.node, this.look.size, id, [x, 2 * RAISED_HEIGHT]));

    const card = this.cards.get(id)!;
    card.index = index;
    stopTweens(card);
    card.opacity = 255;
    card.scaleX = 1;

    if (seconds > 0) {
      const delay = isNew ? NEW_CARD_SECONDS : 0;
      tween(card).delay(delay).to(seconds, { x, y }).start();
    } else {
      card.setPosition(x, y);
    }
  }

  /**
   * Deals the hand: the cards come face down from the middle of the table, in random order and in three groups. Each is
   * turned up when it arrives, and at the end they are sorted.
   */
  deal(seconds: number, onCard: () => void): void {
    this.isDealing = true;
    const finish = () => {
      this.isDealing = false;
    };

    // If the cards are dealt again, some of the new ones may equal those that the player had raised.
    this.raise([]);

    const dealOrder = shuffleArray([...this.order]);
    for (const [dealIndex, id] of dealOrder.entries()) {
      const card = this.cards.get(id)!;
      // If the cards are dealt again, this one is already moving to its final place.
      stopTweens(card);
      card.opacity = 0;
      card.index = dealIndex;
      card.setPosition(this.cardX(dealIndex), 0);

      // Half a second before the end of the deal, all cards gather in the middle, and then spread out in their final
      // order.
      const start = dealDelay(this.order.length, dealIndex);
      const secondsInHand = seconds - 0.7 - start;
      const sortedX = this.cardX(this.order.indexOf(id));
      this.dealCovered(card.x, start, onCard);
      tween(card)
        .delay(start + CARD_FLIGHT)
        .set({ opacity: 255 })
        .delay(secondsInHand)
        .to(0.2, { x: 0 })
        .call(() => this.sortLayers())
        .to(0.25, { x: sortedX }, { ease: 'backOut' })
        .call(finish)
        .start();
    }
  }

  /** Moves a face-down card from the middle of the table to its place in the hand, where it disappears. */
  private dealCovered(x: number, delay: number, onCard: () => void): void {
    const card = cardNode(this.dealtCards, this.look.size, COVERED, [0, -this.look.y]);
    card.setScale(0.8);
    card.opacity = 0;
    tween(card)
      .delay(delay)
      .set({ opacity: 255 })
      .call(onCard)
      .to(CARD_FLIGHT, { x, y: 0 }, { ease: 'sineInOut' })
      .call(() => card.destroy())
      .start();
  }

  /** Puts each card on top of the one to its left. */
  private sortLayers(): void {
    for (const [at, id] of this.order.entries()) {
      const card = this.cards.get(id)!;
      if (card.index !== at) card.index = at;
    }
  }

  raise(ids: Iterable<CardId>): void {
    const raisedBefore = this.raised;
    this.raised = new Set(ids);

    for (const id of this.cards.keys()) {
      const hasChanged = this.raised.has(id) !== raisedBefore.has(id);
      if (hasChanged) this.placeCard(id, 0.08);
    }

    this.changed.emit();
  }

  /** Shows a blinking box of light around cards that are next to each other. */
  glow(ids: readonly CardId[], times: number): void {
    const indexes = ids.map((id) => this.order.indexOf(id));
    const areInHand = indexes.length > 0 && !indexes.includes(-1);
    if (!areInHand) return;

    const [cardWidth, cardHeight] = CARD_SIZES[this.look.size];
    const left = this.cardX(Math.min(...indexes)) - cardWidth / 2;
    const right = this.visibleRight(Math.max(...indexes));
    const middle = (left + right) / 2;
    const size = [right - left + GLOW_WIDTH, cardHeight + GLOW_WIDTH] as const;
    const box = buildNode(image(lightBox(), { at: [middle, 0], size, opacity: 0 }), 'lightBox', this.boxes);

    tween(box)
      .delay(0.3)
      .to(0.5, { opacity: 255 }, { ease: 'quadOut' })
      .delay(0.3)
      .to(0.5, { opacity: 0 }, { ease: 'quadIn' })
      .repeat(times)
      .call(() => box.destroy())
      .start();
  }

  /** Returns where the visible part of a card ends. The next card covers its right side. */
  private visibleRight(index: number): number {
    const [cardWidth] = CARD_SIZES[this.look.size];
    const isLast = index === this.order.length - 1;
    return isLast ? this.cardX(index) + cardWidth / 2 : this.cardX(index + 1) - cardWidth / 2;
  }

  // ---- touch

  /** The index of the card whose visible part is touched. */
  private indexUnder(touch: Touch): number {
    const [cardWidth] = CARD_SIZES[this.look.size];
    const left = this.cardX(0) - cardWidth / 2;
    const index = Math.floor((touch.in(this.node).x - left) / this.distance);

    // The last card is wider than the visible part of the others.
    const lastIndex = this.order.length - 1;
    return Math.max(0, Math.min(lastIndex, index));
  }

  /** Whether the finger is neither above nor below the hand. It may be next to the first or the last card. */
  private isLevelWithHand(touch: Touch): boolean {
    return Math.abs(touch.in(this.node).y) <= transformOf(this.node).height / 2;
  }

  private startDrag(touch: Touch): void {
    const canTouch = this.choose && !this.isLocked && !this.isDealing && this.order.length > 0;
    if (!canTouch) return;

    const index = this.indexUnder(touch);
    this.drags.set(touch, { start: index, end: index });
    this.updateMasks();
  }

  private followDrag(touch: Touch): void {
    const drag = this.drags.get(touch);
    // Players often move their finger away in an arc, which must not select the cards below it.
    if (!drag || !this.isLevelWithHand(touch)) return;
    drag.end = this.indexUnder(touch);
    this.updateMasks();
  }

  /** The cards over which a finger has slid so far. */
  private draggedBy(touch: Touch): CardId[] {
    const drag = this.drags.get(touch);
    if (!drag) return [];
    return this.order.slice(Math.min(drag.start, drag.end), Math.max(drag.start, drag.end) + 1);
  }

  /** Darkens the touched cards or, if the hand is locked, all of them. */
  private updateMasks(): void {
    const { drags, isLocked } = this;
    const dragged = [...drags.keys()].flatMap((touch) => this.draggedBy(touch));
    for (const [id, card] of this.cards) setMask(card, isLocked || dragged.includes(id));
  }

  /**
   * Called when a finger is lifted outside the hand, which ends a drag as well, or when a thumb is lifted that has only
   * rested on a card while another finger acted.
   */
  private cancelDrag(touch: Touch): void {
    const hasOnlyRested = covers(this.node, touch.point) && this.draggedBy(touch).length === 1;
    if (!hasOnlyRested) {
      this.endDrag(touch);
      return;
    }

    this.drags.delete(touch);
    this.updateMasks();
  }

  private endDrag(touch: Touch): void {
    const dragged = this.draggedBy(touch);
    this.drags.delete(touch);
    if (!dragged.length) return;

    this.updateMasks();
    if (this.choose && !this.isLocked) this.raise(this.choose(dragged));
  }
}
