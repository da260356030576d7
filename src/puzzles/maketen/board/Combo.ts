import { clock } from '../../../engine/clock.ts';
import { gainOf } from '../rules/score.ts';

/** Pairs that follow each other quickly. Only its end is kept, so that a hidden page changes nothing. */
export class Combo {
  /** 0 for the first pair. */
  index = 0;
  /** The longest of the game. */
  best = 0;
  private end = 0;
  /** While it stands still: what was left. */
  private held: number | null = null;

  constructor(
    private readonly seconds: number,
    private readonly cap: number,
  ) {}

  /** One more pair; gives its points. */
  add(): number {
    this.index = this.part > 0 ? this.index + 1 : 0;
    this.best = Math.max(this.best, this.index);
    this.held = null;
    this.end = clock.now() + 1000 * this.seconds;
    return gainOf(this.index, this.cap);
  }

  /** How much time is left for the next pair, 1 to 0. */
  get part(): number {
    return this.held ?? Math.max(0, (this.end - clock.now()) / 1000 / this.seconds);
  }

  pause(): void {
    this.held = this.part;
  }

  resume(): void {
    if (this.held === null) return;
    this.end = clock.now() + 1000 * this.seconds * this.held;
    this.held = null;
  }
}
