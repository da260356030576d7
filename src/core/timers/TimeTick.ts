import { clock, type Stop } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';

/** How often the timers are checked, in milliseconds. */
const TICK_INTERVAL = 50;

/**
 * A registered timer. Each run is timed from the previous one, so a countdown that counts the runs may lag behind the
 * clock.
 */
class Timeitem {
  private callback: ((run: number) => void) | null;
  /** Milliseconds between two runs. */
  private readonly rateTime: number;
  /** The number of runs after which the timer ends. */
  private readonly repeatTime: number;
  private readonly tickself: object | null;
  /** The number of runs so far. */
  private excuteTime = 0;
  /** The time of the last run, or of the creation. */
  private lasttime = clock.now();

  constructor(callback: (run: number) => void, seconds: number, repeat: number, owner: object | null) {
    this.callback = callback;
    this.rateTime = seconds * 1000;
    this.repeatTime = repeat;
    this.tickself = owner;
  }

  /** Runs the callback if it is due. Returns false once the timer has ended. */
  update(): boolean {
    if (!isAlive(this.tickself)) return false;

    const isTooEarly = clock.now() - this.lasttime < this.rateTime;
    if (isTooEarly) return true;

    this.excuteTime++;
    this.lasttime = clock.now();

    try {
      this.callback?.(this.excuteTime);
    } catch (error) {
      log.error('a timer failed', error);
    }

    const hasMoreRuns = this.excuteTime < this.repeatTime;
    if (!hasMoreRuns) this.callback = null;
    return hasMoreRuns;
  }
}

/**
 * Whether a timer's owner still exists. Nodes and components can be destroyed, any other object counts as alive. A
 * timer without an owner never runs.
 */
function isAlive(owner: object | null): boolean {
  if (!owner) return false;
  const { isValid } = owner as { isValid?: boolean };
  return isValid !== false;
}

/**
 * Timers that belong to an owner and end with it. All of them share one interval. Unused so far; for timers that other
 * code has to find again by a key.
 */
export class TimeTick {
  /**
   * Timers run in the order of their keys: integers first, then texts in the order of their first use. A key keeps its
   * place after its timer has ended.
   */
  private readonly listTimer: Record<string, Timeitem | null> = Object.create(null);
  private timercount = 0;

  wake(): Stop {
    return clock.every(TICK_INTERVAL, () => this.tick());
  }

  /**
   * Adds a timer whose callback receives the number of the run, starting at 1. If the key is in use, its timer is kept,
   * so remove that before starting a new one.
   */
  Add(
    owner: object | null,
    callback: (run: number) => void,
    seconds: number,
    repeat: number,
    key?: string | number | null,
  ): string | number {
    const name = key || this.freeNumber();
    const isInUse = !!this.listTimer[name];
    if (isInUse) log.error('key存在', name);
    else this.listTimer[name] = new Timeitem(callback, seconds, repeat, owner);
    return name;
  }

  Remove(key: string | number): void {
    if (this.listTimer[key]) this.listTimer[key] = null;
  }

  RemoveAll(): void {
    for (const key in this.listTimer) this.listTimer[key] = null;
  }

  /** Returns the next number that isn't in use as a key. */
  private freeNumber(): number {
    while (this.listTimer[this.timercount]) this.timercount++;
    return this.timercount++;
  }

  private tick(): void {
    for (const key of Object.keys(this.listTimer)) {
      const item = this.listTimer[key];
      if (!item) continue;

      const isRunning = item.update();
      // The callback may have replaced the timer by another one under the same key, which stays.
      const wasReplaced = this.listTimer[key] !== item;
      if (!isRunning && !wasReplaced) this.listTimer[key] = null;
    }
  }
}

export const timeTick = new TimeTick();
