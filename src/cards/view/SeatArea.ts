import { globalData } from '../../core/state/GlobalData.ts';
import { app } from '../../engine/app.ts';
import type { Stop } from '../../engine/clock.ts';
import { Node } from '../../engine/Node.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { Label } from '../../engine/widgets/Label.ts';
import type { View } from '../../table/protocol/seats.ts';
import { group, image, screen, text } from '../../ui/kit/elements/basic.ts';
import { buildNode, type NodeProps } from '../../ui/kit/layout.ts';
import type { CardSeat, pokerOperShow, SeatPlay, Turn } from '../board/CardBoard.ts';
import { type CardId, COVERED } from '../rules/cardIds.ts';
import { cardNode, type pokerCardFlag } from './cardNode.ts';
import { animatePop } from './entries.ts';
import { PlayedCards } from './PlayedCards.ts';
import {
  CARD_FLIGHT,
  COUNT_PLACES,
  dealDelay,
  FINISH_BADGE_PLACES,
  getMPPos,
  OPEN_HAND_POSITIONS,
  PLAY_POSITIONS,
  type Point,
} from './places.ts';
import { pokerClock } from './pokerClock.ts';

/**
 * How long the other players' clocks run, in seconds. In a tournament they run one second longer while cards are
 * played.
 */
const TURN_SECONDS = 15;
function turnSeconds({ kind }: Turn): number {
  const isPlay = kind === 'lead' || kind === 'follow';
  return globalData.matchID > 0 && isPlay ? TURN_SECONDS + 1 : TURN_SECONDS;
}
const WORD_SIZE = [231, 110] as const;
/**
 * How far the middle of an average play is to the right of its entry in `PLAY_POSITIONS`, for each position at the
 * table.
 */
const MIDDLE_OFFSETS = [0, -70, 88, 70];
const FINISH_BADGE_SIZE = [120, 60] as const;

/** What `SeatArea` needs to know in addition to the seat itself. */
export interface SeatState {
  /** The turn for which a clock is shown. */
  turn: Turn | null;
  isLandlord: boolean;
  isOver: boolean;
}

/** What is in front of a player: a play, the text of a call or pass, or their last cards once the hand is over. */
type Front = SeatPlay | pokerOperShow | 'remainingCards' | null;

/** What a player has on the table: their last play or text, their clock, and the number of cards left. */
export class SeatArea {
  readonly node: Node;
  /** The warning lamp lights up when the player has this many cards left, or fewer. */
  readonly lowCardCount: number = 2;
  /** Whether the lamp that warns of few remaining cards stays lit until the hand ends, instead of only for a moment. */
  protected readonly keepsWarning: boolean = false;
  private readonly playNode: Node;
  /** Null if plays are shown elsewhere. */
  readonly cards: PlayedCards | null;
  /** True while a bomb is about to hit the last play, which then stays even if the player's next turn begins. */
  awaitsBomb = false;
  protected readonly openHand: Node;
  private readonly clock: pokerClock;
  protected readonly badge: Node;
  private readonly number: Label;
  private readonly lamp: Node;
  private front: Front = null;
  /** The place in which the player has finished, as shown by the badge; 0 if there is none. */
  private shownPlace = 0;
  private openIds = '';
  private turn: Turn | null = null;
  private count = 0;
  /** Contains the cards that are still on their way to the player. */
  private readonly dealtCards: Node;
  readonly stop: Stop;

  constructor(
    parent: Node,
    protected readonly view: View,
  ) {
    this.node = buildNode(screen({}), `seat${view}`, parent);
    this.playNode = this.node.add(new Node('outNode').setPosition(...PLAY_POSITIONS[view]!));
    this.cards = this.makeCards(this.playNode);
    this.openHand = this.node.add(new Node('mpNode').setPosition(...OPEN_HAND_POSITIONS[view]!));
    this.dealtCards = this.node.add(new Node('coming'));

    // The badge consists of the back of a card and the number of cards.
    this.badge = buildNode(group({ ...this.countPlace, size: [40, 56], hidden: true }, {}), 'handPaiNumBg', this.node);
    this.addCardBack();
    const look = { fontSize: 26, weight: 900, color: '#ffffff', outline: '#3A1020', outlineWidth: 7 } as const;
    this.number = buildNode(text('', look), 'num', this.badge).component(Label)!;

    this.clock = new pokerClock(this.node, this.middleOfPlay);

    this.lamp = buildNode(image('art://cards/alarm-lamp', { size: [48, 48], hidden: true }), 'baojingdeng', this.badge);
    const isOnRight = view === 1;
    this.lamp.setPosition(isOnRight ? -46 : 46, 0);

    // While the page is hidden, cards on their way stand still, but the hand goes on.
    this.stop = app.shown.on(() => this.completeDeal());
  }

  /** The middle of an average play. Texts such as a pass, and the player's clock, are centered there, too. */
  get middleOfPlay(): Point {
    const [x, y] = PLAY_POSITIONS[this.view]!;
    return [x + (MIDDLE_OFFSETS[this.view] ?? 0), y];
  }

  /** Shows the current state of the seat. The play or text in front of it is only built again if it has changed. */
  show(seat: CardSeat, state: SeatState): void {
    const { played, word, place } = seat;
    const { turn, isLandlord, isOver } = state;

    const front = played ?? (isOver ? 'remainingCards' : word);
    const staysForBomb = this.awaitsBomb && !front;
    if (front !== this.front && !staysForBomb) this.showFront(front, seat.cards, isLandlord);

    if (place !== this.shownPlace) this.showPlace(place);

    // The player's own hand and clock are shown elsewhere.
    if (this.view === 0) return;

    this.showHandSize(seat, isOver);
    this.showOpen(seat.isOpen && !isOver ? seat.cards : []);
    this.showClock(turn);
  }

  private showFront(front: Front, remainingCards: readonly CardId[], isLandlord: boolean): void {
    this.front = front;
    this.playNode.removeChildren();
    if (!front) return;

    const flags: pokerCardFlag[] = isLandlord ? ['dz'] : [];
    if (front === 'remainingCards') {
      // The player's own cards are still visible in their hand.
      if (this.view > 0) this.cards?.showRemaining(remainingCards, flags);
    } else if (typeof front === 'string') {
      this.showSeatWord(`cards/say-${front}`);
    } else {
      this.cards?.lay(front, flags);
    }
  }

  /**
   * Shows in which place the player has finished, such as first or second. The badge doesn't cover the player's last
   * play, so it can be shown at once.
   */
  private showPlace(place: number): void {
    this.shownPlace = place;
    this.node.child('rank')?.destroy();
    if (!place) return;

    const picture = image(`art://cards/place-${place}`, { ...this.finishBadgePlace, size: FINISH_BADGE_SIZE });
    buildNode(picture, 'rank', this.node);
  }

  /** Shows how many cards the player has left, and updates the lamp that warns of few cards. */
  private showHandSize({ count }: CardSeat, isOver: boolean): void {
    this.badge.active = count > 0 && !isOver;
    this.count = count;
    this.showCount();

    const hasFewCards = count <= this.lowCardCount;
    if (!hasFewCards) this.lamp.active = false;
    // After a reconnect, the lamp that warns of few remaining cards has to be lit again, because the client has missed
    // the play that lit it.
    else if (this.keepsWarning) this.lamp.active = true;
  }

  private showClock(turn: Turn | null): void {
    if (turn === this.turn) return;
    this.turn = turn;

    const endsAt = turn ? globalData.getServerTime() + 1000 * turnSeconds(turn) : 0;
    this.clock.show(endsAt);
  }

  tick(): void {
    this.clock.tick();
  }

  protected makeCards(place: Node): PlayedCards | null {
    return new PlayedCards(place, this.view);
  }

  /** Adds a face-down card, on which the number of cards is shown. */
  protected addCardBack(): void {
    cardNode(this.badge, 'tiny', COVERED);
  }

  /** Where the number of cards is shown. */
  protected get countPlace(): NodeProps {
    return COUNT_PLACES[this.view]!;
  }

  /** Where the badge with the place in which the player has finished is shown. */
  protected get finishBadgePlace(): NodeProps {
    return FINISH_BADGE_PLACES[this.view]!;
  }

  protected showSeatWord(name: string): void {
    const [x, y] = this.middleOfPlay;
    const at: Point = [x - this.playNode.x, y - this.playNode.y];
    buildNode(image(`art://${name}`, { at, size: WORD_SIZE }), 'operShow', this.playNode);
  }

  /** Shows an open hand; nothing if `ids` is empty. */
  protected showOpen(ids: readonly CardId[]): void {
    if (ids.join() === this.openIds) return;

    this.openIds = ids.join();
    this.openHand.removeChildren();

    const sortedIds = [...ids].sort((a, b) => b - a);
    for (const [index, id] of sortedIds.entries()) {
      cardNode(this.openHand, 'tiny', id, getMPPos(ids.length, index, this.view));
    }
  }

  /** Shows how many cards the player has. Cards that are still on their way don't count yet. */
  private showCount(): void {
    this.number.text = String(this.count - this.dealtCards.children.length);
  }

  // ---- animations

  /** Deals face-down cards from the middle of the table, at the same time as the player's own. */
  deal(): void {
    this.dealtCards.removeChildren();
    for (let index = 0; index < this.count; index++) this.receiveCard(COVERED, [0, 0], dealDelay(this.count, index));
  }

  /**
   * Moves a card from a place on the table to the badge with the seat's number of cards, which doesn't count the card
   * until it arrives. If the player has an open hand, the card only appears there then, too. Does nothing for the
   * player's own seat, whose cards are visible. `delay` is in seconds.
   */
  receiveCard(id: CardId, start: Point, delay: number): void {
    const isOwn = this.view === 0;
    if (isOwn) return;

    // Creating the card on the badge and then moving it to `dealtCards` gives the position where it has to arrive.
    const card = cardNode(this.badge, 'tiny', id);
    card.setParent(this.dealtCards, true);
    const { x, y } = card;

    const openCard = this.openHand.child(String(id));
    if (openCard) openCard.opacity = 0;

    const arrive = () => {
      card.destroy();
      if (openCard?.isValid) openCard.opacity = 255;
      this.showCount();
    };

    card.setPosition(...start);
    card.opacity = 0;
    tween(card).delay(delay).to(CARD_FLIGHT, { x, y, opacity: 255 }).call(arrive).start();
    this.showCount();
  }

  /** Lets all cards that are still on their way arrive at once. */
  private completeDeal(): void {
    this.dealtCards.removeChildren();
    for (const openCard of this.openHand.children) openCard.opacity = 255;
    this.showCount();
  }

  /** Makes the text of a call or pass pop: it grows for a moment. */
  popWord(): void {
    const word = this.playNode.child('operShow');
    if (word) animatePop(word);
  }

  /** Lets the lamp blink, because the player has few cards left. */
  warnOfFewCards(): void {
    const isOwn = this.view === 0;
    if (isOwn) return;

    const { lamp } = this;
    stopTweens(lamp);
    lamp.active = true;
    lamp.opacity = 255;

    const resetLamp = () => {
      lamp.active = this.keepsWarning;
    };
    tween(lamp).to(0.25, { opacity: 60 }).to(0.25, { opacity: 255 }).repeat(4).call(resetLamp).start();
  }
}
