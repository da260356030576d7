import { VirtualClock } from '../src/engine/clock.ts';

const TICK = 4;
/** Milliseconds at most that pass in one turn of the process. */
const STEP = 10;

/**
 * Goes as real time does, but never on while the process is held up. With client and server in one process no answer is
 * late then, however busy the machine; and every test begins at the same hour of the same day.
 */
export class PatientClock extends VirtualClock {
  private last = performance.now();

  constructor(start?: number) {
    super(start);
    setInterval(() => this.tick(), TICK).unref();
  }

  private tick(): void {
    const now = performance.now();
    const passed = Math.min(now - this.last, STEP);
    this.last = now;
    this.advance(passed);
  }
}
