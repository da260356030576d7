import { clock, type Stop } from '../src/engine/clock.ts';

export interface Asker<Answer> {
  ask(seat: number): void;
  /** Milliseconds after which the desk chooses for that seat; friends wait for each other. */
  patience(seat: number): number;
  /** What it chooses. */
  silent(seat: number): Answer;
  /** Somebody has chosen, himself or by the desk. */
  taken?(seat: number, answer: Answer): void;
  done(answers: Answer[]): void;
}

/** One question to several seats at once. The first answer of each counts. */
export class Choices<Answer = number> {
  private readonly answers = new Map<number, Answer>();
  private readonly stops = new Map<number, Stop>();
  private readonly renewed = new Set<number>();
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

  /** For who comes back: he has still to choose. */
  isOpen(seat: number): boolean {
    return this.seats.includes(seat) && !this.answers.has(seat);
  }

  /** Since when somebody has had to choose, in seconds; undefined once all have. */
  get since(): number | undefined {
    return this.answers.size < this.seats.length ? Math.floor(this.start / 1000) : undefined;
  }

  /** Also when somebody begins to let the table play for him. */
  wait(seat: number): void {
    this.stops.get(seat)?.();
    const time = this.asker.patience(seat);
    const choose = () => this.take(seat, this.asker.silent(seat));
    if (time < Number.POSITIVE_INFINITY) this.stops.set(seat, clock.after(time, choose));
  }

  /** For who sees all of his time again: he has it, but only once. */
  renew(seat: number): void {
    if (!this.isOpen(seat) || this.renewed.has(seat)) return;
    this.renewed.add(seat);
    this.wait(seat);
  }

  take(seat: number, answer: Answer): void {
    if (!this.isOpen(seat)) return;
    this.stops.get(seat)?.();
    this.answers.set(seat, answer);
    this.asker.taken?.(seat, answer);
    if (this.answers.size === this.seats.length) this.asker.done(this.seats.map((one) => this.answers.get(one)!));
  }

  stop(): void {
    for (const stop of this.stops.values()) stop();
  }
}
