import { COINS, DIAMONDS } from '../../../services/player/items.ts';

/** How much of the other currency one piece brings. */
const RATES: Record<number, number> = { [COINS]: 1_000_000_000, [DIAMONDS]: 10_000_000 };
const STEPS = 100;

/** To the next hundredth, within the line. */
export const stepped = (progress: number): number => Math.min(1, Math.max(0, Math.round(progress * STEPS) / STEPS));

/** What a part of the balance comes to. */
export function exchanged(item: number, balance: number, part: number): { given: number; received: number } {
  const given = Math.ceil(balance * part);
  return { given, received: given * RATES[item]! };
}
