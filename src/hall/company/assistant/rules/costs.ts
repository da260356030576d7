import type { AssistantRow, StarRow } from './rows.ts';

/** The next present of coins, after so many today. */
export const giftPrice = ({ giveCoinsCost: prices }: AssistantRow, given: number): number =>
  prices[Math.min(given, prices.length - 1)] ?? 0;

/** What a star costs, of which items. */
export const starCosts = ({ costItemID, costItemCount }: StarRow): { item: number; count: number }[] =>
  costItemID.map((item, at) => ({ item, count: costItemCount[at] ?? 0 })).filter(({ item, count }) => item && count);

/** The energy without which an assistant doesn't set out. */
export const energyToLeave = ({ crusadeCost: [cost = 0], crusadeMinCost }: AssistantRow): number =>
  Math.max(cost, crusadeMinCost);
