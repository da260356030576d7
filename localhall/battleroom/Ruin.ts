import { clock, type Stop } from '../../src/engine/clock.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { seconds } from '../Players.ts';

/**
 * How long the hand waits for a player without coins to decide whether to buy some, and the same for a bot, in seconds.
 */
const [PLAYER_TIMEOUT, BOT_TIMEOUT] = [55, 3];
/** The chance that a bot buys coins. The others give up, as some players do. */
const BOT_BUYS_CHANCE = 0.6;
/** Additional time for payments made at the last moment, in seconds. */
const GRACE_SECONDS = 1;

interface RuinHandlers {
  isBot(seat: Seat): boolean;
  /** Notifies everybody which players have to decide whether to buy coins. */
  announce(seats: readonly Seat[]): void;
  /** Called when a player has bought coins, or has given up. */
  onDecision(seat: Seat, hasPaid: boolean): void;
  /** Continues the hand once every player without coins has decided. */
  onAllDecided(): void;
}

/** Handles players who run out of coins during a hand: each may buy some while the other players wait. */
export class Ruin {
  /** The countdown of each seat that hasn't decided yet whether to buy coins. */
  private readonly timers = new Map<Seat, Stop>();
  /** When the hand stops waiting for players without coins, in seconds. */
  deadline = 0;

  constructor(private readonly handlers: RuinHandlers) {}

  get undecidedSeats(): Seat[] {
    return [...this.timers.keys()];
  }

  /** Waits until these players have bought coins or given up. A player who doesn't decide in time gives up. */
  waitFor(seats: readonly Seat[]): void {
    this.deadline = seconds() + PLAYER_TIMEOUT;

    for (const seat of seats) {
      const isBot = this.handlers.isBot(seat);
      const timeout = isBot ? BOT_TIMEOUT : PLAYER_TIMEOUT + GRACE_SECONDS;
      const buysCoins = isBot && Math.random() < BOT_BUYS_CHANCE;
      const stopTimer = clock.after(1000 * timeout, () => this.decide(seat, buysCoins));
      this.timers.set(seat, stopTimer);
    }

    this.handlers.announce(seats);
  }

  decide(seat: Seat, hasPaid: boolean): void {
    const stopTimer = this.timers.get(seat);
    if (!stopTimer) return;
    stopTimer();
    this.timers.delete(seat);
    this.handlers.onDecision(seat, hasPaid);
    if (!this.timers.size) this.handlers.onAllDecided();
  }

  stop(): void {
    for (const stopTimer of this.timers.values()) stopTimer();
    this.timers.clear();
  }
}
