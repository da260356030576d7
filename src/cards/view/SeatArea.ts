import { globalData } from '../../core/state/GlobalData.ts';
import { Node } from '../../engine/Node.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { Label } from '../../engine/widgets/Label.ts';
import type { View } from '../../table/protocol/seats.ts';
import { group, image, screen, text } from '../../ui/kit/elements/basic.ts';
import { buildNode, type NodeProps } from '../../ui/kit/layout.ts';
import type { CardSeat, Turn } from '../board/CardBoard.ts';
import { type CardId, COVERED } from '../rules/cardIds.ts';
import { cardNode, type pokerCardFlag } from './cardNode.ts';
import { animatePop } from './entries.ts';
import { PlayedCards } from './PlayedCards.ts';
import { COUNT_PLACES, dealDelay, getMPPos, OPEN_HAND_POSITIONS, PLAY_POSITIONS, type Point } from './places.ts';
import { pokerClock } from './pokerClock.ts';

/**
 * How long the other players' clocks run, in seconds. In a tournament they run one second longer while cards are
 * played.
 */
const TURN_SECONDS = 15;
const turnSeconds = ({ kind }: Turn): number =>
  TURN_SECONDS + Number(globalData.matchID > 0 && ['lead', 'follow'].includes(kind));
const WORD_SIZE = [231, 110] as const;

/** What a player has on the table: their last play or text, their clock, and the number of cards left. */
export class SeatArea {
  readonly node: Node;
  /** Number of cards left at which the warning lamp lights up. */
  readonly lowCardCount: number = 2;
  /** Whether the lamp stays lit until the hand ends, instead of only for a moment. */
  protected readonly keepsWarning: boolean = false;
  private readonly playNode: Node;
  /** Null if plays are shown elsewhere. */
  readonly cards: PlayedCards | null;
  protected readonly open: Node;
  private readonly clock: pokerClock;
  protected readonly badge: Node;
  private readonly number: Label;
  private readonly lamp: Node;
  private played: CardSeat['played'] = null;
  private word: CardSeat['word'] = null;
  private place = 0;
  private wasOver = false;
  private openCards = '';
  private turn: Turn | null = null;
  private count = 0;
  /** Cards that are still being dealt to the player and don't count yet. */
  private readonly dealtCards: Node;

  constructor(
    parent: Node,
    protected readonly view: View,
  ) {
    this.node = buildNode(screen({}), `seat${view}`, parent);
    this.playNode = this.node.add(new Node('outNode').setPosition(...PLAY_POSITIONS[view]!));
    this.cards = this.makeCards(this.playNode);
    this.open = this.node.add(new Node('mpNode').setPosition(...OPEN_HAND_POSITIONS[view]!));
    this.dealtCards = this.node.add(new Node('coming'));
    this.badge = buildNode(group({ ...this.counted, size: [40, 56], hidden: true }, {}), 'handPaiNumBg', this.node);
    this.addCardBack();
    const look = { fontSize: 26, weight: 900, color: '#ffffff', outline: '#3A1020', outlineWidth: 7 } as const;
    this.number = buildNode(text('', look), 'num', this.badge).component(Label)!;
    const [x, y] = this.middleOfPlay;
    this.clock = new pokerClock(this.node, [x, y]);
    this.lamp = buildNode(image('art://cards/alarm-lamp', { size: [48, 48], hidden: true }), 'baojingdeng', this.badge);
    this.lamp.setPosition(view === 1 ? -46 : 46, 0);
  }

  /** The centre of a text or of a usual play. */
  get middleOfPlay(): Point {
    const [x, y] = PLAY_POSITIONS[this.view]!;
    return [x + ([0, -70, 88, 70][this.view] ?? 0), y];
  }

  show(seat: CardSeat, turn: Turn | null, isLandlord: boolean, isOver: boolean): void {
    const flags: pokerCardFlag[] = isLandlord ? ['dz'] : [];
    if (
      seat.played !== this.played ||
      seat.word !== this.word ||
      seat.place !== this.place ||
      isOver !== this.wasOver
    ) {
      this.played = seat.played;
      this.word = seat.word;
      this.place = seat.place;
      this.wasOver = isOver;
      this.playNode.removeChildren();
      if (seat.played) this.cards?.lay(seat.played, flags);
      else if (isOver && this.view > 0) this.cards?.showRemaining(seat.cards, flags);
      else if (seat.word) this.showSeatWord(`cards/say-${seat.word}`, WORD_SIZE);
      else if (seat.place && !turn) this.showSeatWord(`cards/place-${seat.place}`, [120, 60]);
    }
    if (this.view === 0) return;
    this.badge.active = seat.count > 0 && !isOver;
    this.count = seat.count;
    this.showCount();
    if (seat.count > this.lowCardCount) this.lamp.active = false;
    // After a reconnect the player hasn't seen the play that lit the lamp, so it has to be lit again.
    else if (this.keepsWarning) this.lamp.active = true;
    this.showOpen(seat.isOpen && !isOver ? seat.cards : []);
    if (turn === this.turn) return;
    this.turn = turn;
    this.clock.show(turn ? globalData.getServerTime() + 1000 * turnSeconds(turn) : 0);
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
  protected get counted(): NodeProps {
    return COUNT_PLACES[this.view]!;
  }

  protected showSeatWord(name: string, size: readonly [number, number]): void {
    const [x, y] = this.middleOfPlay;
    const at: Point = [x - this.playNode.x, y - this.playNode.y];
    buildNode(image(`art://${name}`, { at, size }), 'operShow', this.playNode);
  }

  protected showOpen(ids: readonly CardId[]): void {
    if (ids.join() === this.openCards) return;
    this.openCards = ids.join();
    this.open.removeChildren();
    const sorted = [...ids].sort((a, b) => b - a);
    for (const [at, id] of sorted.entries()) cardNode(this.open, 'tiny', id, getMPPos(ids.length, at, this.view));
  }

  private showCount(): void {
    this.number.text = String(this.count - this.dealtCards.children.length);
  }

  // ---- animations

  /** Deals face-down cards from the middle of the table, at the same time as the player's own. */
  deal(): void {
    if (this.view === 0) return;
    this.dealtCards.removeChildren();
    for (let at = 0; at < this.count; at++) {
      const card = cardNode(this.badge, 'tiny', COVERED);
      card.setParent(this.dealtCards, true);
      const { x, y } = card;
      card.setPosition(0, 0);
      card.opacity = 0;
      tween(card)
        .delay(dealDelay(this.count, at))
        .to(0.2, { x, y, opacity: 255 })
        .call(() => {
          card.destroy();
          this.showCount();
        })
        .start();
    }
    this.showCount();
  }

  /** Makes the text of a call or pass pop: it grows for a moment. */
  hop(): void {
    const word = this.playNode.child('operShow');
    if (word) animatePop(word);
  }

  /** Warns that the player has few cards left. */
  warn(): void {
    if (this.view === 0) return;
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
