import { clock, type Stop } from '../../src/engine/clock.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { seconds } from '../Players.ts';

/** Seconds that the others wait for a player, and for a computer. */
const [PERSON, COMPUTER] = [55, 3];
/** Seconds more for what was paid in the last moment. */
const GRACE = 1;

interface Waiting {
  isComputer(seat: Seat): boolean;
  /** Everybody hears who has to decide. */
  tell(seats: readonly Seat[]): void;
  /** Somebody has paid, or hasn't. */
  decided(seat: Seat, hasPaid: boolean): void;
  /** The hand goes on. */
  done(): void;
}

/** Players without coins in the middle of a hand: each may get some, and the others wait. */
export class Ruin {
  private readonly seats = new Map<Seat, Stop>();
  /** When it ends, in seconds. */
  until = 0;

  constructor(private readonly waiting: Waiting) {}

  get open(): Seat[] {
    return [...this.seats.keys()];
  }

  begin(seats: readonly Seat[]): void {
    const { waiting } = this;
    this.until = seconds() + PERSON;
    for (const seat of seats) {
      const isComputer = waiting.isComputer(seat);
      const decide = () => this.decide(seat, isComputer);
      this.seats.set(seat, clock.after(1000 * (isComputer ? COMPUTER : PERSON + GRACE), decide));
    }
    waiting.tell(seats);
  }

  decide(seat: Seat, hasPaid: boolean): void {
    if (!this.seats.has(seat)) return;
    this.seats.get(seat)!();
    this.seats.delete(seat);
    this.waiting.decided(seat, hasPaid);
    if (!this.seats.size) this.waiting.done();
  }

  stop(): void {
    for (const stop of this.seats.values()) stop();
    this.seats.clear();
  }
}
