import type { Stop } from '../../engine/clock.ts';

/** Whatever something has to wait for; each lets go by itself, and only once. */
export class Holds {
  private readonly all = new Set<object>();

  get any(): boolean {
    return this.all.size > 0;
  }

  add(): Stop {
    const one = {};
    this.all.add(one);
    return () => void this.all.delete(one);
  }
}
