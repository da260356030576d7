import { clock } from '../../../engine/clock.ts';
import type { Outcome } from './moves.ts';
import { gainOf } from './score.ts';
import { PROP } from './tiles.ts';

/** What the prop tiles of the endless game do. */
export interface PropEffects {
  /** How long points count double, in seconds, and how many more of these effects can be queued. */
  double: number;
  mostDoubles: number;
  /** Seconds that a delay adds to a chain, how many delays add up, and how many more are kept for later. */
  delay: number;
  mostDelays: number;
  mostSpare: number;
}

export const EFFECTS: PropEffects = { double: 20, mostDoubles: 5, delay: 1, mostDelays: 3, mostSpare: 6 };

/** The state of a chain, as the server sends it after a reconnect. Times are in seconds. */
export interface ComboState {
  index: number;
  /** Time left for the next pair, and the additional time left from delays. */
  left: number;
  leftOfDelays: number;
  delays: number;
  spare: number;
  double: number;
}

/**
 * A chain of pairs removed in quick succession. It stores end times instead of counting down, so it stays correct while
 * the page is hidden.
 */
export class Combo {
  /** Position of the last pair in the chain; 0 for the first. */
  index = 0;
  /** The longest chain of the game. */
  best = 0;
  private delays = 0;
  private spare = 0;
  private endTime = 0;
  private doubleEnd = 0;
  /** The part of the time that was left when the chain was paused; null while it runs. */
  private held: number | null = null;

  constructor(
    private readonly seconds = 8,
    private readonly cap = 5,
    private readonly effects: PropEffects = EFFECTS,
  ) {}

  /** Adds a pair and returns its points. */
  add(bonus = 0): number {
    const nextIndex = this.isRunning ? this.index + 1 : 0;
    this.follow(nextIndex);
    const points = gainOf(nextIndex, this.cap) + bonus;
    return this.doubleLeft > 0 ? 2 * points : points;
  }

  /** Adds a pair whose position in the chain is known. */
  follow(index: number): void {
    this.index = index;
    this.best = Math.max(this.best, index);
    this.held = null;
    this.endTime = clock.now() + 1000 * this.seconds;
  }

  /** The part of the time that is left for the next pair, from 1 to 0. */
  get part(): number {
    return this.held ?? Math.max(0, (this.endTime - clock.now()) / 1000 / this.seconds);
  }

  /** Whether the next pair still continues the chain. If not, reading this also resets an ended chain. */
  get isRunning(): boolean {
    const isRunning = this.part > 0 || this.delaysLeft > 0;
    if (!isRunning && this.endTime > 0) this.resetEndedChain();
    return isRunning;
  }

  /** The delays of the chain are used up, and spare ones take their place. */
  private resetEndedChain(): void {
    this.delays = Math.min(this.delays, this.spare);
    this.spare -= this.delays;
    this.endTime = 0;
    this.index = 0;
  }

  pause(): void {
    this.held = this.part;
  }

  resume(): void {
    if (this.held === null) return;
    this.endTime = clock.now() + 1000 * this.seconds * this.held;
    this.held = null;
  }

  // ---- prop tiles

  addDelay(): void {
    const { mostDelays, mostSpare } = this.effects;
    if (this.delays < mostDelays) this.delays++;
    else this.spare = Math.min(mostSpare, this.spare + 1);
  }

  /** How many delays are left for this chain. The one in use counts as a fraction. */
  get delaysLeft(): number {
    const { delay } = this.effects;
    const overtime = Math.max(0, (clock.now() - this.endTime) / 1000);
    return this.held === null ? Math.max(0, this.delays - overtime / delay) : this.delays;
  }

  get spareDelays(): number {
    return this.spare;
  }

  addDouble(): void {
    const { double, mostDoubles } = this.effects;
    if (this.doubles <= mostDoubles) this.doubleEnd = Math.max(this.doubleEnd, clock.now()) + 1000 * double;
  }

  /** How long points still count double, in seconds. */
  get doubleLeft(): number {
    return Math.max(0, (this.doubleEnd - clock.now()) / 1000);
  }

  /** Number of doubling effects: the one that is running and those that are queued. */
  get doubles(): number {
    return Math.ceil(this.doubleLeft / this.effects.double);
  }

  // ---- restoring a chain after a reconnect

  get state(): ComboState {
    const isRunning = this.isRunning;
    const { index, delays, spare, delaysLeft, doubleLeft: double, part } = this;
    const leftOfDelays = isRunning ? delaysLeft * this.effects.delay : 0;
    return { index, left: part * this.seconds, leftOfDelays, delays, spare, double };
  }

  restore({ index, left, leftOfDelays, delays, spare, double }: ComboState): void {
    const now = clock.now();
    this.index = index;
    this.delays = delays;
    this.spare = spare;
    this.held = null;
    this.doubleEnd = now + 1000 * double;
    const usedDelayTime = delays * this.effects.delay - leftOfDelays;
    if (left > 0) this.endTime = now + 1000 * left;
    else if (leftOfDelays > 0) this.endTime = now - 1000 * usedDelayTime;
    else this.endTime = 0;
  }
}

/** Points for each tile that a bomb removes. */
const BLAST_POINTS = 5;

/** Adds a removed pair to the chain and returns its points. The effects of its prop tiles start with the next pair. */
export function gainFor(combo: Combo, { gone }: Outcome): number {
  const blastedCount = gone.length - 2;
  const gain = combo.add(BLAST_POINTS * blastedCount);
  // Prop tiles only form pairs with equal ones.
  const { value } = gone[0]!.tile;
  if (value === PROP.double) combo.addDouble();
  else if (value === PROP.delay) combo.addDelay();
  return gain;
}
