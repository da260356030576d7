import { clock } from '../../../engine/clock.ts';
import type { Outcome } from './moves.ts';
import { gainOf } from './score.ts';
import { PROP } from './tiles.ts';

/** What the prop tiles of the endless game are good for. */
export interface PropEffects {
  /** Seconds for which points count twice, and how often that can be had in advance. */
  double: number;
  mostDoubles: number;
  /** Seconds that a delay adds to a chain, how many add up, and how many more are kept for later. */
  delay: number;
  mostDelays: number;
  mostSpare: number;
}

export const EFFECTS: PropEffects = { double: 20, mostDoubles: 5, delay: 1, mostDelays: 3, mostSpare: 6 };

/** How a chain stands, as the server tells it to who comes back; times in seconds. */
export interface ComboState {
  index: number;
  /** Left for the next pair, and then with the help of delays. */
  left: number;
  leftOfDelays: number;
  delays: number;
  spare: number;
  double: number;
}

/** Pairs that follow each other quickly. Only ends are kept, so that a hidden page changes nothing. */
export class Combo {
  /** 0 for the first pair. */
  index = 0;
  /** The longest of the game. */
  best = 0;
  private delays = 0;
  private spare = 0;
  private end = 0;
  private doubleEnd = 0;
  /** While it stands still: what was left. */
  private held: number | null = null;

  constructor(
    private readonly seconds = 8,
    private readonly cap = 5,
    private readonly effects: PropEffects = EFFECTS,
  ) {}

  /** One more pair; gives its points. */
  add(bonus = 0): number {
    this.follow(this.isRunning ? this.index + 1 : 0);
    return (gainOf(this.index, this.cap) + bonus) * (this.doubleLeft > 0 ? 2 : 1);
  }

  /** A pair whose place in the chain is known. */
  follow(index: number): void {
    this.index = index;
    this.best = Math.max(this.best, index);
    this.held = null;
    this.end = clock.now() + 1000 * this.seconds;
  }

  /** How much time is left for the next pair, 1 to 0. */
  get part(): number {
    return this.held ?? Math.max(0, (this.end - clock.now()) / 1000 / this.seconds);
  }

  get isRunning(): boolean {
    if (this.part > 0 || this.delaysLeft > 0) return true;
    // The delays went with the chain; spare ones take their place.
    if (this.end) {
      this.delays = Math.min(this.delays, this.spare);
      this.spare -= this.delays;
      this.end = this.index = 0;
    }
    return false;
  }

  pause(): void {
    this.held = this.part;
  }

  resume(): void {
    if (this.held === null) return;
    this.end = clock.now() + 1000 * this.seconds * this.held;
    this.held = null;
  }

  // ---- prop tiles

  addDelay(): void {
    const { mostDelays, mostSpare } = this.effects;
    if (this.delays < mostDelays) this.delays++;
    else this.spare = Math.min(mostSpare, this.spare + 1);
  }

  /** How many delays are left for this chain; the one that runs counts in part. */
  get delaysLeft(): number {
    const { delay } = this.effects;
    const over = Math.max(0, (clock.now() - this.end) / 1000);
    return this.held === null ? Math.max(0, this.delays - over / delay) : this.delays;
  }

  get spareDelays(): number {
    return this.spare;
  }

  addDouble(): void {
    const { double, mostDoubles } = this.effects;
    if (this.doubles <= mostDoubles) this.doubleEnd = Math.max(this.doubleEnd, clock.now()) + 1000 * double;
  }

  /** Seconds for which points still count twice. */
  get doubleLeft(): number {
    return Math.max(0, (this.doubleEnd - clock.now()) / 1000);
  }

  /** The one that runs, and those that wait. */
  get doubles(): number {
    return Math.ceil(this.doubleLeft / this.effects.double);
  }

  // ---- for who comes back

  get state(): ComboState {
    const isRunning = this.isRunning;
    const { index, delays, spare, delaysLeft, doubleLeft: double, part } = this;
    const leftOfDelays = isRunning ? delaysLeft * this.effects.delay : 0;
    return { index, left: part * this.seconds, leftOfDelays, delays, spare, double };
  }

  restore({ index, left, leftOfDelays, delays, spare, double }: ComboState): void {
    const now = clock.now();
    Object.assign(this, { index, delays, spare, held: null, doubleEnd: now + 1000 * double });
    const over = delays * this.effects.delay - leftOfDelays;
    this.end = left > 0 ? now + 1000 * left : leftOfDelays > 0 ? now - 1000 * over : 0;
  }
}

/** For each tile that a bomb takes. */
const BLASTED = 5;

/** Points for a removed pair. What its tiles do counts from the next one on. */
export function gainFor(combo: Combo, { gone }: Outcome): number {
  const gain = combo.add(BLASTED * (gone.length - 2));
  const { value } = gone[0]!.tile;
  if (value === PROP.double) combo.addDouble();
  else if (value === PROP.delay) combo.addDelay();
  return gain;
}
