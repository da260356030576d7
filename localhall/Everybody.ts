import { clock, type Stop } from '../src/engine/clock.ts';
import { log } from '../src/engine/log.ts';
import type { Desk } from './Desk.ts';

interface Step {
  /** The message that says so. */
  id: number;
  seats: Set<number>;
  go: () => void;
  stop: Stop;
}

/** Of message 100: a question, and the answer. */
export const READY = { ASKED: 10, SAID: 20 } as const;
/** Seconds for a step that nobody sees. */
const ALONE = 1;
/** Milliseconds after a login in which a client may still be behind. */
const CATCHING_UP = 30_000;

/** Goes on when every player at a desk has said that he is done with a step, or when its time is over. */
export class Everybody {
  private step: Step | null = null;

  constructor(private readonly desk: Desk) {}

  await(id: number, seconds: number, go: () => void): void {
    this.stop();
    const seats = new Set([...this.desk.players.keys()].filter((seat) => !this.desk.isComputer(seat)));
    const lines = new Map([...seats].map((seat) => [seat, this.lineOf(seat)]));
    const proceed = () => {
      this.stop();
      go();
    };
    const giveUp = () => {
      // Who was cut off meanwhile, or has gone, sees nothing; all others wait in vain for somebody's client.
      const silent = [...seats].filter((seat) => lines.get(seat) && lines.get(seat) === this.lineOf(seat));
      if (id && seconds && silent.length)
        log.warn(`game ${this.desk.plan.gameId}: seats ${silent} didn't say ${id} within ${seconds} s`);
      proceed();
    };
    const patience = seats.size ? seconds : Math.min(seconds, ALONE);
    this.step = {
      id,
      seats,
      go: proceed,
      stop: seconds === Number.POSITIVE_INFINITY ? () => {} : clock.after(1000 * patience, giveUp),
    };
  }

  /** Of who is at this desk, and has seen what he missed. */
  private lineOf(seat: number): object | undefined {
    const player = this.desk.hall.players.find(this.desk.players[seat]!);
    const line = player?.place.desk_id === this.desk.id ? this.desk.hall.lineOf(player.user_id) : undefined;
    return line && line.since > clock.now() - CATCHING_UP ? undefined : line;
  }

  awaits(id: number): boolean {
    return this.step?.id === id;
  }

  /** Who was ready before he was asked needn't say so again. */
  excuseEager(): void {
    for (const seat of this.desk.eager) this.step?.seats.delete(seat);
    this.desk.eager.clear();
  }

  hear(seat: number, id: number): void {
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
