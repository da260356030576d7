import type { Stop } from '../../engine/clock.ts';

/**
 * Keeps a game locked as long as at least one lock is active, for example during a payment. Each lock is released
 * separately, and releasing it twice has no effect.
 */
export class Locks {
  private readonly activeLocks = new Set<object>();

  get isLocked(): boolean {
    return this.activeLocks.size > 0;
  }

  add(): Stop {
    const lock = {};
    this.activeLocks.add(lock);
    return () => {
      this.activeLocks.delete(lock);
    };
  }
}
