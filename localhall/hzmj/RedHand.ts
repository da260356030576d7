import { numberOf } from '../../src/table/board/Board.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import type { WonHand } from '../../src/table/rules/kinds.ts';
import { messages } from '../../src/variants/hzmj/messages.ts';
import { Hand } from '../mahjong/Hand.ts';
import { TABLE } from '../mahjong/Wall.ts';

/** The red dragon. */
export const ZHONG = 5;

/**
 * Rules in which each discarded red dragon doubles the player's win, and bonus tiles, called birds, are drawn for it.
 */
export class RedHand extends Hand {
  /** Players with at least this many red dragons in their hand are told what discarding them does. */
  protected readonly minDragonsForHint: number = 1;
  private readonly informedSeats = new Set<Seat>();

  override worthOf(seat: Seat, hand: readonly number[], winDetails?: Partial<WonHand>) {
    const { kinds, times } = super.worthOf(seat, hand, winDetails);
    return { kinds, times: times * this.factorOf(seat) };
  }

  protected factorOf(seat: Seat): number {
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

  /** Draws birds. A bird hits if it is a 1, 5, 9 or red dragon, or if it is the only one drawn. */
  drawBirds(count: number): { value: number; isHit: boolean }[] {
    const drawCount = Math.min(count, this.tilesLeft);
    const values = Array.from({ length: drawCount }, () => this.takeFromWall(TABLE).paiVal);
    return values.map((value) => {
      const isHit = count === 1 || value === ZHONG || [1, 5, 9].includes(numberOf(value));
      return { value, isHit };
    });
  }
}
