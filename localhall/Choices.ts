import { clock, type Stop } from '../src/engine/clock.ts';

export interface Asker<Answer> {
  ask(seat: number): void;
  /**
   * How long the desk waits before it chooses for that seat, in milliseconds. Infinite in games where players wait for
   * each other.
   */
  patience(seat: number): number;
  /** The answer that the desk gives for a player who doesn't choose. */
  defaultAnswer(seat: number): Answer;
  /** Called when a player has chosen, or when the desk has chosen for them. */
  taken?(seat: number, answer: Answer): void;
  done(answers: Answer[]): void;
}

/** A question put to several seats at once. Only the first answer of each seat counts. */
export class Choices<Answer = number> {
  private readonly answers = new Map<number, Answer>();
  private readonly timers = new Map<number, Stop>();
  private readonly restartedSeats = new Set<number>();
  private readonly start = clock.now();

  constructor(
    readonly seats: readonly number[],
    private readonly asker: Asker<Answer>,
  ) {
    for (const seat of seats) {
      this.wait(seat);
      asker.ask(seat);
    }
  }

  /** True if the seat still has to choose. Used when its player reconnects. */
  isOpen(seat: number): boolean {
    return this.seats.includes(seat) && !this.answers.has(seat);
  }

  /** When the question was asked, as a timestamp in seconds; undefined once all seats have chosen. */
  get since(): number | undefined {
    return this.answers.size < this.seats.length ? Math.floor(this.start / 1000) : undefined;
  }

  /** Starts the countdown of a seat, or restarts it when its player turns auto-play on or off. */
  wait(seat: number): void {
    this.timers.get(seat)?.();
    const time = this.asker.patience(seat);
    const choose = () => this.submit(seat, this.asker.defaultAnswer(seat));
    if (time < Number.POSITIVE_INFINITY) this.timers.set(seat, clock.after(time, choose));
  }

  /** Restarts the countdown once for a player who reconnects, because their client shows the full time again. */
  restartTimerOnce(seat: number): void {
    if (!this.isOpen(seat) || this.restartedSeats.has(seat)) return;
    this.restartedSeats.add(seat);
    this.wait(seat);
  }

  submit(seat: number, answer: Answer): void {
    if (!this.isOpen(seat)) return;
    this.timers.get(seat)?.();
    this.answers.set(seat, answer);
    this.asker.taken?.(seat, answer);
    if (this.answers.size === this.seats.length)
      this.asker.done(this.seats.map((seatNumber) => this.answers.get(seatNumber)!));
  }

  stop(): void {
    for (const stop of this.timers.values()) stop();
  }
}
