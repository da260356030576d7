import type { Stop } from '../../engine/clock.ts';

/**
 * Keeps a game waiting as long as at least one hold is active, for example for a payment. Each hold is released
 * separately, and releasing it twice has no effect.
 */
export class Locks {
  private readonly activeLocks = new Set<object>();

  get isLocked(): boolean {
    return this.activeLocks.size > 0;
  }

  add(): Stop {
    const hold = {};
    this.activeLocks.add(hold);
    return () => void this.activeLocks.delete(hold);
  }
}
