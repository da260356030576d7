import { VirtualClock } from '../src/engine/clock.ts';

const TICK_INTERVAL = 4;
/** Longest time that can pass in one tick, in milliseconds. */
const MAX_STEP = 10;

/**
 * Follows real time, but stops while the process is blocked. Because client and server share a process, no response is
 * ever late, however busy the machine is. By default, every test starts at the same time of the same day.
 */
export class PatientClock extends VirtualClock {
  private lastTick = performance.now();

  constructor(start?: number) {
    super(start);
    setInterval(() => this.tick(), TICK_INTERVAL).unref();
  }

  private tick(): void {
    const now = performance.now();
    const elapsed = Math.min(now - this.lastTick, MAX_STEP);
    this.lastTick = now;
    this.advance(elapsed);
  }
}
