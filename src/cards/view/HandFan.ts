import { shuffleArray } from '../../core/tools/random.ts';
import { app } from '../../engine/app.ts';
import type { Stop } from '../../engine/clock.ts';
import { Node } from '../../engine/Node.ts';
import { Signal } from '../../engine/Signal.ts';
import { listenTouch } from '../../engine/touch/listenTouch.ts';
import type { Touch } from '../../engine/touch/Touch.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { image } from '../../ui/kit/elements/basic.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import type { CardId } from '../rules/cardIds.ts';
import { cardNode, type pokerCardFlag, setMask, setPokerFlags } from './cardNode.ts';
import { CARD_SIZES, type CardSize } from './cardPictures.ts';
import { lightBox } from './lightBox.ts';
import { dealDelay, getHandPokerPos } from './places.ts';

export interface FanLook {
  size: CardSize;
  y: number;
  /** The largest distance from card to card. Many cards move closer together to fit the screen. */
  most: number;
}

const RAISED_HEIGHT = 20;
/** Space next to the first and the last card. */
const EDGE_SPACE = 8;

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
  private from = -1;
  private to = -1;
  private isLocked = false;
  /** True during the deal. No card can be raised until all cards are in place. */
  private isDealing = false;
  private readonly stopListeners: Stop[];

  constructor(
    parent: Node,
    private readonly look: FanLook,
  ) {
    this.node = parent.add(new Node('hand').setPosition(0, look.y));
    this.stopListeners = [
      app.resized.on(() => this.arrangeCards(true)),
      listenTouch(this.node, {
        start: (touch) => this.begin(touch),
        move: (touch) => this.move(touch),
        end: () => this.end(),
        cancel: () => this.end(),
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
    const isSame = ids.length === this.order.length && ids.every((id, at) => id === this.order[at]);
    for (const [id, card] of this.cards) {
      if (ids.includes(id)) continue;
      card.destroy();
      this.cards.delete(id);
    }
    if (!isSame) {
      // There are other cards under the finger now, so the touch no longer counts.
      this.from = -1;
      const before = this.order.length;
      this.order = ids;
      this.raise([...this.raised].filter((id) => ids.includes(id)));
      this.arrangeCards(!before);
      if (before && ids.length > before) this.animateNewCards();
    }
    this.isLocked = isLocked;
    for (const [at, id] of ids.entries()) {
      const card = this.cards.get(id)!;
      setPokerFlags(card, this.look.size, flagsOf(id, at === ids.length - 1));
    }
    this.updateMasks();
  }

  /** Places the cards side by side. */
  private arrangeCards(atOnce: boolean): void {
    this.isDealing = false;
    for (const id of this.order) this.placeCard(id, atOnce ? 0 : 0.2);
    const [width, height] = CARD_SIZES[this.look.size];
    transformOf(this.node).setSize(this.distance * (this.order.length - 1) + width, height + 2 * RAISED_HEIGHT);
  }

  /** Animates the hand after cards have joined it. */
  private animateNewCards(): void {
    for (const card of this.cards.values()) {
      card.scaleX = 0;
      tween(card).to(0.3, { scaleX: 1 }).start();
    }
  }

  private get distance(): number {
    // Keeps the hand centred, however much space the notch takes on one side.
    const freeWidth = app.size.width - 2 * Math.max(app.notch.left, app.notch.right);
    const room = freeWidth - CARD_SIZES[this.look.size][0] - 2 * EDGE_SPACE;
    return Math.min(this.look.most, room / Math.max(1, this.order.length - 1));
  }

  /**
   * Moves a card to its place and stops its earlier animation. With two animations at once, a card could end up looking
   * raised although it isn't, or the other way round.
   */
  private placeCard(id: CardId, seconds: number): void {
    const at = this.order.indexOf(id);
    const x = getHandPokerPos(this.order.length, at, this.distance);
    const y = this.raised.has(id) ? RAISED_HEIGHT : 0;
    const existing = this.cards.get(id);
    const card = existing ?? cardNode(this.node, this.look.size, id, [x, seconds ? 2 * RAISED_HEIGHT : y]);
    this.cards.set(id, card);
    card.index = at;
    stopTweens(card);
    card.opacity = 255;
    card.scaleX = 1;
    if (!seconds) card.setPosition(x, y);
    // New cards appear above the others for a moment.
    else
      tween(card)
        .delay(existing ? 0 : 0.8)
        .to(seconds, { x, y })
        .start();
  }

  /** Deals the hand: the cards arrive in random order and in three groups, and are then sorted. */
  deal(seconds: number, onCard: () => void): void {
    const cards = this.order.map((id) => this.cards.get(id)!);
    const sortedIndexes = new Map(cards.map((card, at) => [card, at]));
    const cardX = (at: number) => getHandPokerPos(cards.length, at, this.distance);
    this.isDealing = true;
    for (const [dealIndex, card] of shuffleArray(cards).entries()) {
      const at = sortedIndexes.get(card)!;
      const start = dealDelay(cards.length, dealIndex);
      card.opacity = 0;
      card.index = dealIndex;
      card.setPosition(cardX(dealIndex), 320);
      tween(card)
        .delay(start)
        .call(onCard)
        .to(0.2, { y: 0, opacity: 255 }, { ease: 'sineInOut' })
        .delay(seconds - 0.7 - start)
        .to(0.2, { x: 0 })
        .call(() => this.sortLayers())
        .to(0.25, { x: cardX(at) }, { ease: 'backOut' })
        .call(() => {
          this.isDealing = false;
        })
        .start();
    }
  }

  /** Puts each card on top of the one to its left. */
  private sortLayers(): void {
    for (const [at, id] of this.order.entries()) {
      const card = this.cards.get(id)!;
      if (card.index !== at) card.index = at;
    }
  }

  raise(ids: Iterable<CardId>): void {
    const before = this.raised;
    this.raised = new Set(ids);
    for (const id of this.cards.keys()) if (this.raised.has(id) !== before.has(id)) this.placeCard(id, 0.08);
    this.changed.emit();
  }

  /** Shows a blinking box of light around cards that are next to each other. */
  glow(ids: readonly CardId[], times: number): void {
    const places = ids.map((id) => this.order.indexOf(id)).sort((a, b) => a - b);
    const [first, last] = [places[0] ?? -1, places.at(-1) ?? -1];
    if (first < 0) return;
    const [width, height] = CARD_SIZES[this.look.size];
    const cardX = (at: number) => getHandPokerPos(this.order.length, at, this.distance);
    // Only the left part of a card is visible, except for the last card.
    const right = last === this.order.length - 1 ? cardX(last) + width / 2 : cardX(last + 1) - width / 2;
    const left = cardX(first) - width / 2;
    const size = [right - left + 14, height + 14] as const;
    const box = buildNode(image(lightBox(), { at: [(left + right) / 2, 0], size, opacity: 0 }), 'lightBox', this.node);
    tween(box)
      .delay(0.3)
      .to(0.5, { opacity: 255 }, { ease: 'quadOut' })
      .delay(0.3)
      .to(0.5, { opacity: 0 }, { ease: 'quadIn' })
      .repeat(times)
      .call(() => box.destroy())
      .start();
  }

  // ---- touch

  /** The index of the card whose visible part is touched. */
  private at(touch: Touch): number {
    const { length } = this.order;
    const [width] = CARD_SIZES[this.look.size];
    const left = getHandPokerPos(length, 0, this.distance) - width / 2;
    const at = Math.floor((touch.in(this.node).x - left) / this.distance);
    return Math.max(0, Math.min(length - 1, at));
  }

  private begin(touch: Touch): void {
    if (!this.choose || this.isLocked || this.isDealing || !this.order.length) return;
    this.from = this.to = this.at(touch);
    this.updateMasks();
  }

  private move(touch: Touch): void {
    if (this.from < 0) return;
    this.to = this.at(touch);
    this.updateMasks();
  }

  private get dragged(): readonly CardId[] {
    return this.from < 0 ? [] : this.order.slice(Math.min(this.from, this.to), Math.max(this.from, this.to) + 1);
  }

  private updateMasks(): void {
    const { dragged, isLocked } = this;
    for (const [id, card] of this.cards) setMask(card, isLocked || dragged.includes(id));
  }

  private end(): void {
    const dragged = [...this.dragged];
    this.from = -1;
    if (!dragged.length) return;
    this.updateMasks();
    if (this.choose && !this.isLocked) this.raise(this.choose(dragged));
  }
}
