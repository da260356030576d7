import { Node } from '../../engine/Node.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { group, image, text } from '../../ui/kit/elements/basic.ts';
import { buildNode, type NodeProps } from '../../ui/kit/layout.ts';
import { type CardId, COVERED } from '../rules/cardIds.ts';
import { cardNode } from './cardNode.ts';
import { CARD_FLIGHT, dealDelay, type Point } from './places.ts';

export interface CountBadgeStyle {
  place: NodeProps;
  /** Adds a face-down card, on which the number is shown. */
  addBack(badge: Node): void;
  /** The lamp warns when the player has this many cards left, or fewer. */
  lowCount: number;
  /** Whether the lamp stays lit until the hand ends, instead of only for a moment. */
  keepsWarning: boolean;
  lampX: number;
}

const NUMBER_STYLE = { fontSize: 26, weight: 900, color: '#ffffff', outline: '#3A1020', outlineWidth: 7 } as const;

/** Shows how many cards another player has, and warns with a lamp when these are few. */
export class CardCountBadge {
  readonly node: Node;
  private readonly number: Label;
  private readonly lamp: Node;
  /** Contains the cards that are still on their way to the player. They don't count yet. */
  private readonly flyingCards: Node;
  private count = 0;

  constructor(
    parent: Node,
    readonly style: CountBadgeStyle,
  ) {
    const { place, addBack, lampX } = style;
    this.flyingCards = parent.add(new Node('coming'));

    this.node = buildNode(group({ ...place, size: [40, 56], hidden: true }, {}), 'handPaiNumBg', parent);
    addBack(this.node);
    this.number = buildNode(text('', NUMBER_STYLE), 'num', this.node).component(Label)!;
    const lamp = image('art://cards/alarm-lamp', { at: [lampX, 0], size: [48, 48], hidden: true });
    this.lamp = buildNode(lamp, 'baojingdeng', this.node);
  }

  /** Shows the number of cards; nothing if it is 0. */
  show(count: number): void {
    this.node.active = count > 0;
    this.count = count;
    this.updateNumber();

    const { lowCount, keepsWarning } = this.style;
    const isLow = count <= lowCount;
    if (!isLow) this.lamp.active = false;
    // After a reconnect, the client has missed the play that lit the lamp.
    else if (keepsWarning) this.lamp.active = true;
  }

  private updateNumber(): void {
    this.number.text = String(this.count - this.flyingCards.children.length);
  }

  /** Lets the lamp blink, because the player has few cards left. */
  warn(): void {
    const { lamp } = this;
    stopTweens(lamp);
    lamp.active = true;
    lamp.opacity = 255;

    const resetLamp = () => {
      lamp.active = this.style.keepsWarning;
    };
    tween(lamp).to(0.25, { opacity: 60 }).to(0.25, { opacity: 255 }).repeat(4).call(resetLamp).start();
  }

  /** Deals face-down cards from the middle of the table, at the same time as the player's own. */
  deal(): void {
    const { count } = this;
    this.receiveAll();
    for (let index = 0; index < count; index++) this.receive(COVERED, [0, 0], dealDelay(count, index));
  }

  /** Moves a card from a place on the table to the badge, after `delay` seconds. */
  receive(id: CardId, start: Point, delay: number, onArrival = () => {}): void {
    // Creating the card on the badge and then moving it to `flyingCards` gives the position where it has to arrive.
    const card = cardNode(this.node, 'tiny', id);
    card.setParent(this.flyingCards, true);
    const { x, y } = card;

    const arrive = () => {
      card.destroy();
      this.updateNumber();
      onArrival();
    };

    card.setPosition(...start);
    card.opacity = 0;
    tween(card).delay(delay).to(CARD_FLIGHT, { x, y, opacity: 255 }).call(arrive).start();
    this.updateNumber();
  }

  /** Removes all cards that are still on their way, as if they had arrived. */
  receiveAll(): void {
    this.flyingCards.removeChildren();
    this.updateNumber();
  }
}
