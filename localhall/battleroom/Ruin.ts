import { clock, type Stop } from '../../src/engine/clock.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { seconds } from '../Players.ts';

/** How long the others wait for a player without coins to decide, and for a bot, in seconds. */
const [PLAYER_TIMEOUT, BOT_TIMEOUT] = [55, 3];
/** Additional time for payments made at the last moment, in seconds. */
const GRACE_SECONDS = 1;

interface RuinHandlers {
  isBot(seat: Seat): boolean;
  /** Tells everybody which players have to decide. */
  tell(seats: readonly Seat[]): void;
  /** Called when a player has paid, or has given up. */
  onDecision(seat: Seat, hasPaid: boolean): void;
  /** Continues the hand. */
  done(): void;
}

/** Handles players who run out of coins during a hand: each may buy some while the others wait. */
export class Ruin {
  private readonly seats = new Map<Seat, Stop>();
  /** When the others stop waiting, in seconds. */
  until = 0;

  constructor(private readonly waiting: RuinHandlers) {}

  get open(): Seat[] {
    return [...this.seats.keys()];
  }

  begin(seats: readonly Seat[]): void {
    const { waiting } = this;
    this.until = seconds() + PLAYER_TIMEOUT;
    for (const seat of seats) {
      const isComputer = waiting.isBot(seat);
      const decide = () => this.decide(seat, isComputer);
      this.seats.set(seat, clock.after(1000 * (isComputer ? BOT_TIMEOUT : PLAYER_TIMEOUT + GRACE_SECONDS), decide));
    }
    waiting.tell(seats);
  }

  decide(seat: Seat, hasPaid: boolean): void {
    if (!this.seats.has(seat)) return;
    this.seats.get(seat)!();
    this.seats.delete(seat);
    this.waiting.onDecision(seat, hasPaid);
    if (!this.seats.size) this.waiting.done();
  }

  stop(): void {
    for (const stop of this.seats.values()) stop();
    this.seats.clear();
  }
}
