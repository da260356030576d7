import type { Seat } from '../../src/table/protocol/seats.ts';
import type { WonHand } from '../../src/table/rules/kinds.ts';
import { Hand } from '../mahjong/Hand.ts';
import { TABLE } from '../mahjong/Wall.ts';

/** The red dragon. */
export const ZHONG = 5;

/** Each red dragon that a player has discarded doubles his win, and birds are drawn for it. */
export class RedHand extends Hand {
  /** From so many red dragons in his hand on a player is told what they do. */
  protected readonly tellsFrom: number = 1;
  private readonly told = new Set<Seat>();

  override worthOf(seat: Seat, hand: readonly number[], how?: Partial<WonHand>) {
    const { kinds, times } = super.worthOf(seat, hand, how);
    return { kinds, times: times * this.factorOf(seat) };
  }

  protected factorOf(seat: Seat): number {
    return 2 ** this.thrownBy(seat);
  }

  thrownBy(seat: Seat): number {
    return this.board.seats[seat]!.discards.filter(({ value }) => value === ZHONG).length;
  }

  protected override askOwn(): void {
    super.askOwn();
    const { turn, told } = this;
    const dragons = this.valuesOf(turn).filter((value) => value === ZHONG).length;
    if (told.has(turn) || dragons < this.tellsFrom) return;
    told.add(turn);
    this.tell(306, { site: turn, type: 1 }, turn);
  }

  /** 1, 5, 9 and the red dragon hit, a single bird always; for each hit the win counts once more. */
  birds(count: number): { value: number; isHit: boolean }[] {
    const values = Array.from({ length: Math.min(count, this.left) }, () => this.take(TABLE).paiVal);
    const hits = (value: number) => count === 1 || value === ZHONG || ((value - 10) % 11) % 4 === 0;
    this.outcome!.times += values.filter(hits).length;
    return values.map((value) => ({ value, isHit: hits(value) }));
  }
}
