import { clock } from '../../../engine/clock.ts';
import type { Outcome } from './moves.ts';
import { pairPoints } from './score.ts';
import { PROP } from './tiles.ts';

/** What the prop tiles of the endless game do. These are tiles that have an effect when they are removed. */
export interface PropEffects {
  /**
   * How long points count double after the player removes a pair of double tiles, in seconds. Up to `maxQueuedDoubles`
   * further pairs can be queued; each adds the same time.
   */
  doubleSeconds: number;
  maxQueuedDoubles: number;
  /**
   * Each removed pair of delay tiles gives the player `delaySeconds` more to find the next pair of a chain. At most
   * `maxDelays` of them count at once, and `maxSpareDelays` more are kept for later chains.
   */
  delaySeconds: number;
  maxDelays: number;
  maxSpareDelays: number;
}

export const DEFAULT_EFFECTS: PropEffects = {
  doubleSeconds: 20,
  maxQueuedDoubles: 5,
  delaySeconds: 1,
  maxDelays: 3,
  maxSpareDelays: 6,
};

/** The state of a chain of pairs, as the server sends it after a reconnect. Times are in seconds. */
interface ComboState {
  index: number;
  /** Time left to remove the next pair, and the extra time that delay tiles add to it. */
  pairTimeLeft: number;
  delayTimeLeft: number;
  delays: number;
  spareDelays: number;
  doubleTimeLeft: number;
}

/** Value of `endTime` if there is no chain. */
const NO_CHAIN = -Infinity;

/**
 * A chain of pairs removed in quick succession. It stores end times instead of counting down, so it stays correct while
 * the page is hidden.
 */
export class Combo {
  /** Position of the last pair in its chain; 0 for the first. */
  index = 0;
  /** The highest `index` that the game has reached so far. */
  longest = 0;
  /**
   * When the ordinary time for the next pair ends. From then on, delays (extra time from prop tiles) are used up one
   * after another.
   */
  private endTime = NO_CHAIN;
  /** When the chain was paused; null while it isn't paused. */
  private pausedAt: number | null = null;
  /** Delays for this chain or, between two chains, for the next one. */
  private delays = 0;
  /** Delays that replace those of a chain when it ends. */
  private spareDelays = 0;
  private doubleEnd = 0;

  constructor(
    private readonly pairSeconds = 8,
    private readonly maxDoublings = 5,
    private readonly effects: PropEffects = DEFAULT_EFFECTS,
  ) {}

  /** Adds a removed pair to the chain and returns its points. */
  addPair(bonus = 0): number {
    const nextIndex = this.isRunning ? this.index + 1 : 0;
    this.addPairAt(nextIndex);

    const points = pairPoints(nextIndex, this.maxDoublings) + bonus;
    const countsDouble = this.doubleSecondsLeft > 0;
    return countsDouble ? 2 * points : points;
  }

  /** Adds a removed pair whose position in the chain is known. */
  addPairAt(index: number): void {
    this.replaceUsedDelays();
    this.index = index;
    this.longest = Math.max(this.longest, index);
    this.pausedAt = null;
    this.endTime = clock.now() + 1000 * this.pairSeconds;
  }

  /** Time until `endTime`, in seconds. Negative while delays are used up, and after the chain has ended. */
  private get secondsLeft(): number {
    return (this.endTime - (this.pausedAt ?? clock.now())) / 1000;
  }

  /** The part of the time that is left for the next pair, from 1 to 0. */
  get timeFraction(): number {
    return Math.max(0, this.secondsLeft / this.pairSeconds);
  }

  /** Whether the next pair still continues the chain. */
  get isRunning(): boolean {
    return this.secondsLeft > 0 || this.delaysLeft > 0;
  }

  /** Ends the chain, so that the next pair starts a new one. Delays that aren't used up are kept. */
  end(): void {
    this.replaceUsedDelays();
    this.pausedAt = null;
    this.endTime = NO_CHAIN;
  }

  pause(): void {
    this.pausedAt ??= clock.now();
  }

  resume(): void {
    if (this.pausedAt === null) return;
    this.endTime += clock.now() - this.pausedAt;
    this.pausedAt = null;
  }

  // ---- prop tiles

  addDelay(): void {
    this.replaceUsedDelays();
    const { maxDelays, maxSpareDelays } = this.effects;
    if (this.delays < maxDelays) this.delays++;
    else this.spareDelays = Math.min(maxSpareDelays, this.spareDelays + 1);
  }

  /** If the time of a chain has run out, replaces its delays, which are used up, by spare ones. */
  private replaceUsedDelays(): void {
    const hasRunOut = this.endTime !== NO_CHAIN && !this.isRunning;
    if (!hasRunOut) return;

    this.delays = Math.min(this.delays, this.spareDelays);
    this.spareDelays -= this.delays;
    this.endTime = NO_CHAIN;
  }

  /** How many delays (extra time from prop tiles) are left for this chain. The one in use counts as a fraction. */
  get delaysLeft(): number {
    const overtime = Math.max(0, -this.secondsLeft);
    return Math.max(0, this.delays - overtime / this.effects.delaySeconds);
  }

  /** How many delays the player has for this chain and the following ones. Between two chains, none is in use. */
  get availableDelays(): number {
    const delays = this.endTime === NO_CHAIN ? this.delays : Math.ceil(this.delaysLeft);
    return delays + this.spareDelays;
  }

  addDouble(): void {
    const { doubleSeconds, maxQueuedDoubles } = this.effects;
    if (this.activeDoubles <= maxQueuedDoubles)
      this.doubleEnd = Math.max(this.doubleEnd, clock.now()) + 1000 * doubleSeconds;
  }

  /** How long points still count double, in seconds. */
  get doubleSecondsLeft(): number {
    return Math.max(0, (this.doubleEnd - clock.now()) / 1000);
  }

  /** Number of doubling effects: the one that is running and those that are queued. */
  get activeDoubles(): number {
    return Math.ceil(this.doubleSecondsLeft / this.effects.doubleSeconds);
  }

  // ---- restoring a chain after a reconnect

  get state(): ComboState {
    this.replaceUsedDelays();
    return {
      index: this.isRunning ? this.index : 0,
      pairTimeLeft: Math.max(0, this.secondsLeft),
      delayTimeLeft: this.delaysLeft * this.effects.delaySeconds,
      delays: this.delays,
      spareDelays: this.spareDelays,
      doubleTimeLeft: this.doubleSecondsLeft,
    };
  }

  restore(state: ComboState): void {
    const now = clock.now();
    this.index = state.index;
    this.delays = state.delays;
    this.spareDelays = state.spareDelays;
    this.pausedAt = null;
    this.doubleEnd = now + 1000 * state.doubleTimeLeft;
    this.endTime = this.endTimeOf(state, now);
  }

  /** Returns the `endTime` of a chain that was in this state at the time `now`. */
  private endTimeOf({ pairTimeLeft, delayTimeLeft, delays }: ComboState, now: number): number {
    if (pairTimeLeft > 0) return now + 1000 * pairTimeLeft;

    const isUsingDelays = delayTimeLeft > 0;
    if (!isUsingDelays) return NO_CHAIN;

    // The ordinary time ended when the first delay began.
    const usedDelayTime = delays * this.effects.delaySeconds - delayTimeLeft;
    return now - 1000 * usedDelayTime;
  }
}

/** Points for each tile that a bomb, one of the prop tiles, removes. */
const BLAST_POINTS = 5;

/** Adds a removed pair to the chain and returns its points. The effects of its prop tiles start with the next pair. */
export function addPairToChain(combo: Combo, { removedTiles }: Outcome): number {
  const blastedCount = removedTiles.length - 2;
  const gain = combo.addPair(BLAST_POINTS * blastedCount);
  // A prop tile only forms a pair with an equal one, so the first tile tells the effect.
  const { value } = removedTiles[0]!.tile;

  if (value === PROP.double) combo.addDouble();
  else if (value === PROP.delay) combo.addDelay();

  return gain;
}
