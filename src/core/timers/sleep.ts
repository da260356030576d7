/*
 * Waits on the engine's clock, so a virtual clock can end the wait.
 */
import { clock } from '../../engine/clock.ts';

export function sleep(ms: number): Promise<void> {
  return new Promise((done) => void clock.after(ms, done));
}
