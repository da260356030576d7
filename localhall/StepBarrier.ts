import { clock, type Stop } from '../src/engine/clock.ts';
import { log } from '../src/engine/log.ts';
import type { Desk } from './Desk.ts';

interface Step {
  /** The message with which players confirm the step. */
  id: number;
  seats: Set<number>;
  go: () => void;
  stop: Stop;
}

/** The longest wait for a step when only bots are at the desk, in seconds. */
const MAX_BOT_WAIT = 1;
/** How long after a login a client may still be catching up with the table, in milliseconds. */
const CATCH_UP_TIME = 30_000;

/** Continues once every player at a desk has confirmed a step, or when its time is up. */
export class StepBarrier {
  private step: Step | null = null;

  constructor(private readonly desk: Desk) {}

  waitForAll(id: number, seconds: number, onComplete: () => void): void {
    this.stop();
    const seats = new Set([...this.desk.players.keys()].filter((seat) => !this.desk.isBot(seat)));
    const connections = new Map([...seats].map((seat) => [seat, this.activeConnection(seat)]));
    const proceed = () => {
      this.stop();
      onComplete();
    };
    const giveUp = () => {
      // Players who lost their connection or left can't confirm the step. If anyone else hasn't confirmed it, their
      // client has a fault.
      const unconfirmedSeats = [...seats].filter(
        (seat) => connections.get(seat) && connections.get(seat) === this.activeConnection(seat),
      );
      if (id && seconds && unconfirmedSeats.length)
        log.warn(`game ${this.desk.plan.gameId}: seats ${unconfirmedSeats} didn't say ${id} within ${seconds} s`);
      proceed();
    };
    const timeout = seats.size ? seconds : Math.min(seconds, MAX_BOT_WAIT);
    this.step = {
      id,
      seats,
      go: proceed,
      stop: seconds === Number.POSITIVE_INFINITY ? () => {} : clock.after(1000 * timeout, giveUp),
    };
  }

  /**
   * The connection of the player on that seat; undefined if they left the desk or are still catching up after a login.
   */
  private activeConnection(seat: number): object | undefined {
    const player = this.desk.hall.players.find(this.desk.players[seat]!);
    const connection = player?.place.desk_id === this.desk.id ? this.desk.hall.connectionOf(player.user_id) : undefined;
    return connection && connection.since > clock.now() - CATCH_UP_TIME ? undefined : connection;
  }

  isWaitingFor(id: number): boolean {
    return this.step?.id === id;
  }

  /** Players who confirmed early that they are ready needn't confirm it again. */
  skipReadyEarly(): void {
    for (const seat of this.desk.readyEarly) this.step?.seats.delete(seat);
    this.desk.readyEarly.clear();
  }

  confirmSeat(seat: number, id: number): void {
    const { step } = this;
    if (step?.id !== id) return;
    step.seats.delete(seat);
    if (!step.seats.size) step.go();
  }

  stop(): void {
    this.step?.stop();
    this.step = null;
  }
}
