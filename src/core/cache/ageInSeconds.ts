import { clock } from '../../engine/clock.ts';

/**
 * Returns how many seconds ago a reply was stored. The result is infinite if the device's clock was set back since then,
 * because nobody knows how old the reply is.
 */
export function ageInSeconds(storedAt: number): number {
  const age = (clock.now() - storedAt) / 1000;
  return age >= 0 ? age : Number.POSITIVE_INFINITY;
}
