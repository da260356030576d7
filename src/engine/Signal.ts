import type { Stop } from './clock.ts';
import { log } from './log.ts';

/** An event that an object emits. `on` adds a listener and returns a function that removes it. */
export class Signal<Args extends unknown[] = []> {
  private readonly listeners = new Set<(...args: Args) => void>();

  on(listener: (...args: Args) => void): Stop {
    this.listeners.add(listener);
    return () => void this.listeners.delete(listener);
  }

  emit(...args: Args): void {
    for (const listener of [...this.listeners]) {
      // A listener that was removed by an earlier one isn't called any more.
      if (!this.listeners.has(listener)) continue;
      try {
        listener(...args);
      } catch (error) {
        log.error('listener', error);
      }
    }
  }
}
