import type { Seat } from '../../src/table/protocol/seats.ts';
import type { WonHand } from '../../src/table/rules/kinds.ts';
import { Hand, TABLE } from '../mahjong/Hand.ts';

/** The red dragon. */
export const ZHONG = 5;

/** Each red dragon that a player has discarded doubles his win, and birds are drawn for it. */
export class RedHand extends Hand {
  override worthOf(seat: Seat, hand: readonly number[], how?: Partial<WonHand>) {
    const { kinds, times } = super.worthOf(seat, hand, how);
    const thrown = this.board.seats[seat]!.discards.filter(({ value }) => value === ZHONG).length;
    return { kinds, times: times * 2 ** thrown };
  }

  /** 1, 5, 9 and the red dragon hit; of a single bird every one. */
  birds(count: number): { value: number; isHit: boolean }[] {
    const values = Array.from({ length: Math.min(count, this.left) }, () => this.take(TABLE).paiVal);
    const hits = (value: number) => count === 1 || value === ZHONG || ((value - 10) % 11) % 4 === 0;
    return values.map((value) => ({ value, isHit: hits(value) }));
  }
}
