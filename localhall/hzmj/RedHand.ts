import { numberOf } from '../../src/table/board/Board.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import type { Kind, WonHand } from '../../src/table/rules/kinds.ts';
import { messages } from '../../src/variants/hzmj/messages.ts';
import { Hand, type HandRules, type Outcome } from '../mahjong/Hand.ts';
import { TABLE } from '../mahjong/Wall.ts';

/** The red dragon. */
export const ZHONG = 5;

/** A hand with all red dragons. */
const ALL_DRAGONS: Kind = { name: '四红中', times: 8 };

export interface RedRules extends HandRules {
  /** How many bonus tiles, called birds, are drawn after a win. */
  birdCount: number;
}

/**
 * Rules in which each red dragon that a player has discarded doubles their win, and birds (bonus tiles) are drawn after
 * a win.
 */
export class RedHand extends Hand {
  declare protected readonly rules: RedRules;
  /** The birds drawn after a win: bonus tiles, some of which raise the win's multiplier. */
  birds: readonly { value: number; isHit: boolean }[] = [];
  /** What the settlement calls the factor that `factorOf` returns. */
  protected readonly factorName: string = '红中';
  /** Players with at least this many red dragons in their hand are told what discarding them does. */
  protected readonly minDragonsForHint: number = 1;
  private readonly informedSeats = new Set<Seat>();

  override worthOf(seat: Seat, hand: readonly number[], winDetails?: Partial<WonHand>) {
    const plainWorth = super.worthOf(seat, hand, winDetails);
    const hasAllDragons = hand.filter((value) => value === ZHONG).length === 4;
    const kinds = hasAllDragons ? [ALL_DRAGONS, ...plainWorth.kinds] : plainWorth.kinds;
    const times = hasAllDragons ? ALL_DRAGONS.times * plainWorth.times : plainWorth.times;

    const factor = this.factorOf(seat);
    if (factor === 1) return { kinds, times };
    return { kinds: [...kinds, { name: `${this.factorName}×${factor}`, times: factor }], times: times * factor };
  }

  factorOf(seat: Seat): number {
    return 2 ** this.discardedDragons(seat);
  }

  discardedDragons(seat: Seat): number {
    return this.board.seats[seat]!.discards.filter(({ value }) => value === ZHONG).length;
  }

  protected override offerOwnMoves(): void {
    super.offerOwnMoves();
    const { turn, informedSeats } = this;
    const dragons = this.valuesOf(turn).filter((value) => value === ZHONG).length;
    if (informedSeats.has(turn) || dragons < this.minDragonsForHint) return;
    informedSeats.add(turn);
    this.report(messages.RED_DRAGON_TIP, { site: turn, type: 1 }, turn);
  }

  /** Turns up the birds (bonus tiles) after a win. Each one that hits adds 1 to the win's multiplier. */
  protected override onWin(outcome: Outcome & { winner: Seat }): void {
    const drawCount = Math.min(this.rules.birdCount, this.tilesLeft);
    const values = Array.from({ length: drawCount }, () => this.takeFromWall(TABLE).paiVal);
    this.birds = values.map((value) => ({ value, isHit: this.isBirdHit(value) }));
    const hits = this.birds.filter(({ isHit }) => isHit).length;
    // Like kongs, the birds are named because they explain the multiplier.
    const kinds = hits ? [...outcome.kinds, { name: `中${hits}鸟`, times: 1 }] : outcome.kinds;
    super.onWin({ ...outcome, kinds, times: outcome.times + hits });
  }

  /**
   * A bird (bonus tile) raises the win if it is a 1, 5, 9 or red dragon, and always if the rules only allow one bird.
   */
  private isBirdHit(value: number): boolean {
    return this.rules.birdCount === 1 || value === ZHONG || [1, 5, 9].includes(numberOf(value));
  }
}
