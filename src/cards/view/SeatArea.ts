import { globalData } from '../../core/state/GlobalData.ts';
import { app } from '../../engine/app.ts';
import type { Stop } from '../../engine/clock.ts';
import { Node } from '../../engine/Node.ts';
import type { View } from '../../table/protocol/seats.ts';
import { image, screen } from '../../ui/kit/elements/basic.ts';
import { buildNode, type NodeProps } from '../../ui/kit/layout.ts';
import type { CardSeat, pokerOperShow, SeatPlay, Turn } from '../board/CardBoard.ts';
import { type CardId, COVERED } from '../rules/cardIds.ts';
import { CardCountBadge, type CountBadgeStyle } from './CardCountBadge.ts';
import { cardNode, type pokerCardFlag } from './cardNode.ts';
import { animatePop } from './entries.ts';
import { PlayedCards } from './PlayedCards.ts';
import {
  COUNT_PLACES,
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
  private readonly playNode: Node;
  /** Null if plays are shown elsewhere. */
  readonly cards: PlayedCards | null;
  protected readonly openHand: Node;
  readonly countBadge: CardCountBadge;
  private readonly clock: pokerClock;
  readonly stop: Stop;

  /** True while a bomb is about to hit the last play, which then stays even if the player's next turn begins. */
  awaitsBomb = false;

  /** The text of the last call or pass. */
  private word: Node | null = null;

  // What is shown already, so that only changes are drawn.
  private front: Front = null;
  private place = 0;
  private placeBadge: Node | null = null;
  private openIds = '';
  private turn: Turn | null = null;

  constructor(
    parent: Node,
    protected readonly view: View,
  ) {
    this.node = buildNode(screen({}), `seat${view}`, parent);
    this.playNode = this.node.add(new Node('outNode').setPosition(...PLAY_POSITIONS[view]!));
    this.cards = this.makeCards(this.playNode);
    this.openHand = this.node.add(new Node('mpNode').setPosition(...OPEN_HAND_POSITIONS[view]!));
    this.countBadge = new CardCountBadge(this.node, this.countBadgeStyle);
    this.clock = new pokerClock(this.node, this.middleOfPlay);

    // While the page is hidden, cards on their way stand still, but the hand goes on.
    this.stop = app.shown.on(() => this.completeDeal());
  }

  // ---- what differs between games

  protected makeCards(place: Node): PlayedCards | null {
    return new PlayedCards(place, this.view);
  }

  protected get countBadgeStyle(): CountBadgeStyle {
    const isOnRight = this.view === 1;
    return {
      place: COUNT_PLACES[this.view]!,
      addBack: (badge) => cardNode(badge, 'tiny', COVERED),
      lowCount: 2,
      keepsWarning: false,
      lampX: isOnRight ? -46 : 46,
    };
  }

  /** Where the badge with the place in which the player has finished is shown. */
  protected get finishBadgePlace(): NodeProps {
    return FINISH_BADGE_PLACES[this.view]!;
  }

  // ---- the current state

  /** Shows the current state of the seat. */
  show(seat: CardSeat, state: SeatState): void {
    const { played, word, place } = seat;
    const { turn, isLandlord, isOver } = state;

    const front = played ?? (isOver ? 'remainingCards' : word);
    const staysForBomb = this.awaitsBomb && !front;
    if (front !== this.front && !staysForBomb) this.showFront(front, seat.cards, isLandlord);

    if (place !== this.place) this.showPlace(place);

    // The player's own hand and clock are shown elsewhere.
    if (this.view === 0) return;

    this.countBadge.show(isOver ? 0 : seat.count);
    this.showOpen(seat.isOpen && !isOver ? seat.cards : []);
    if (turn !== this.turn) this.showClock(turn);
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

  protected showSeatWord(name: string): void {
    const [x, y] = this.middleOfPlay;
    const at: Point = [x - this.playNode.x, y - this.playNode.y];
    this.word = buildNode(image(`art://${name}`, { at, size: WORD_SIZE }), 'operShow', this.playNode);
  }

  /** The middle of an average play. Texts such as a pass, and the player's clock, are centered there, too. */
  get middleOfPlay(): Point {
    const [x, y] = PLAY_POSITIONS[this.view]!;
    return [x + (MIDDLE_OFFSETS[this.view] ?? 0), y];
  }

  /**
   * Shows in which place the player has finished, such as first or second; nothing if `place` is 0. The badge doesn't
   * cover the player's last play, so it can be shown at once.
   */
  private showPlace(place: number): void {
    this.place = place;
    this.placeBadge?.destroy();
    if (!place) return;

    const picture = image(`art://cards/place-${place}`, { ...this.finishBadgePlace, size: FINISH_BADGE_SIZE });
    this.placeBadge = buildNode(picture, 'rank', this.node);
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

  private showClock(turn: Turn | null): void {
    this.turn = turn;
    const endsAt = turn ? globalData.getServerTime() + 1000 * turnSeconds(turn) : 0;
    this.clock.show(endsAt);
  }

  tick(): void {
    this.clock.tick();
  }

  // ---- animations

  /**
   * Moves a card from a place on the table to the player. It only counts once it has arrived, and only appears in an open
   * hand then. Does nothing for the player's own seat, whose cards are visible. `delay` is in seconds.
   */
  receiveCard(id: CardId, start: Point, delay: number): void {
    const isOwn = this.view === 0;
    if (isOwn) return;

    const openCard = this.openHand.child(String(id));
    if (openCard) openCard.opacity = 0;
    this.countBadge.receive(id, start, delay, () => {
      if (openCard?.isValid) openCard.opacity = 255;
    });
  }

  /** Lets all cards that are still on their way arrive at once. */
  private completeDeal(): void {
    this.countBadge.receiveAll();
    for (const openCard of this.openHand.children) openCard.opacity = 255;
  }

  /** Makes the text of a call or pass pop: it grows for a moment. */
  popWord(): void {
    if (this.word?.isValid) animatePop(this.word);
  }
}
