import type { mjDataBase } from '../../table/client/mjDataBase.ts';

/**
 * Returns the texts for the kongs of a seat, such as 杠1次. For each kong, all other players have paid, whoever has won.
 * They have paid more for kongs of winds or dragons, which are called 铲.
 */
export function kongWords(score: ReturnType<mjDataBase['scoreOf']>): string[] {
  // The parts of a score are sent as a list of numbers, always in this order.
  const [, kongCount = 0, hasHonours = 0] = (score?.fenArr ?? []).map(({ count }) => count);
  const words: string[] = [];
  if (kongCount) words.push(`杠${kongCount}次`);
  if (hasHonours) words.push('铲');
  return words;
}
