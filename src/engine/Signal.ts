import type { Stop } from './clock.ts';
import { log } from './log.ts';

/** One kind of event of one object. Who listens gets the way to stop. */
export class Signal<Args extends unknown[] = []> {
  private readonly listeners = new Set<(...args: Args) => void>();

  on(listener: (...args: Args) => void): Stop {
    this.listeners.add(listener);
    return () => void this.listeners.delete(listener);
  }

  emit(...args: Args): void {
    for (const listener of [...this.listeners]) {
      // One that an earlier listener took away is not called any more.
      if (!this.listeners.has(listener)) continue;
      try {
        listener(...args);
      } catch (error) {
        log.error('listener', error);
      }
    }
  }
}
