import { COINS, DIAMONDS } from '../../../services/player/items.ts';

/** How much of the second currency one coin or diamond is worth. */
const RATES: Record<number, number> = { [COINS]: 1_000_000_000, [DIAMONDS]: 10_000_000 };
const STEP_COUNT = 100;
/** How far a tap on plus or minus moves the slider, as a fraction of its length. */
export const STEP = 1 / STEP_COUNT;

/** Rounds the slider's position to hundredths and limits it to the range from 0 to 1. */
export function roundToStep(progress: number): number {
  const rounded = Math.round(progress * STEP_COUNT) / STEP_COUNT;
  return Math.min(1, Math.max(0, rounded));
}

/** Returns how much is given and received when this fraction of the balance is exchanged. */
export function exchangeAmounts(item: number, balance: number, fraction: number): { given: number; received: number } {
  const given = Math.ceil(balance * fraction);
  return { given, received: given * RATES[item]! };
}
