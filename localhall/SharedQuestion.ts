import { clock, type Stop } from '../src/engine/clock.ts';

export interface SharedQuestionHandlers<Answer> {
  /** Asks one seat. Left out if a message has already asked all of them. */
  ask?(seat: number): void;
  /**
   * How long the desk waits before it chooses for that seat, in milliseconds. Infinite in games where players wait for
   * each other.
   */
  answerTime(seat: number): number;
  /** The answer that the desk gives for a player who doesn't choose. */
  defaultAnswer(seat: number): Answer;
  /** Called with each answer, whether the player has given it or the desk has chosen for them. */
  onAnswer?(seat: number, answer: Answer): void;
  onAllAnswered(answers: Answer[]): void;
}

/** A question put to several seats at once. Only the first answer of each seat counts. */
export class SharedQuestion<Answer = number> {
  private readonly answers = new Map<number, Answer>();
  private readonly timers = new Map<number, Stop>();
  private readonly restartedSeats = new Set<number>();
  private readonly start = clock.now();

  constructor(
    readonly seats: readonly number[],
    private readonly asker: SharedQuestionHandlers<Answer>,
  ) {
    for (const seat of seats) {
      this.startTimer(seat);
      asker.ask?.(seat);
    }
  }

  /** Whether the player on this seat still has to answer. */
  isOpen(seat: number): boolean {
    return this.seats.includes(seat) && !this.answers.has(seat);
  }

  /** The answer of the player on this seat; undefined if they haven't answered yet. */
  answerOf(seat: number): Answer | undefined {
    return this.answers.get(seat);
  }

  /** When the players were asked, as a timestamp in seconds; undefined once all of them have answered. */
  get askedAt(): number | undefined {
    return this.answers.size < this.seats.length ? Math.floor(this.start / 1000) : undefined;
  }

  /** Starts the countdown of a seat, or restarts it, for example when its player turns auto-play on or off. */
  startTimer(seat: number): void {
    this.timers.get(seat)?.();
    const time = this.asker.answerTime(seat);
    const choose = () => this.submit(seat, this.asker.defaultAnswer(seat));
    if (time < Number.POSITIVE_INFINITY) this.timers.set(seat, clock.after(time, choose));
  }

  /** Restarts the countdown once for a player who reconnects, because their client shows the full time again. */
  restartTimerOnce(seat: number): void {
    if (!this.isOpen(seat) || this.restartedSeats.has(seat)) return;
    this.restartedSeats.add(seat);
    this.startTimer(seat);
  }

  submit(seat: number, answer: Answer): void {
    if (!this.isOpen(seat)) return;

    const stopTimer = this.timers.get(seat);
    stopTimer?.();
    this.answers.set(seat, answer);
    this.asker.onAnswer?.(seat, answer);
    if (this.answers.size === this.seats.length)
      this.asker.onAllAnswered(this.seats.map((seatNumber) => this.answers.get(seatNumber)!));
  }

  stop(): void {
    for (const stop of this.timers.values()) stop();
  }
}
