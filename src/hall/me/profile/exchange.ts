import { COINS, DIAMONDS } from '../../../services/player/items.ts';

/** How much of the second currency one coin or diamond is worth. */
const RATES: Record<number, number> = { [COINS]: 1_000_000_000, [DIAMONDS]: 10_000_000 };
const STEPS = 100;

/** Rounds the slider's position to hundredths and limits it to the range from 0 to 1. */
export const roundToStep = (progress: number): number => Math.min(1, Math.max(0, Math.round(progress * STEPS) / STEPS));

/** Returns how much is given and received when this fraction of the balance is exchanged. */
export function exchangeAmounts(item: number, balance: number, fraction: number): { given: number; received: number } {
  const given = Math.ceil(balance * fraction);
  return { given, received: given * RATES[item]! };
}
