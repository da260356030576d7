import type { AssistantRow, StarRow } from './rows.ts';

/** Price of the next present of coins for an assistant, given how many she has received today. */
export const giftPrice = ({ giveCoinsCost: prices }: AssistantRow, givenCount: number): number =>
  prices[Math.min(givenCount, prices.length - 1)] ?? 0;

/** Returns the items that an assistant's next star costs, with their amounts. */
export const starCosts = ({ costItemID, costItemCount }: StarRow): { item: number; count: number }[] =>
  costItemID
    .map((item, index) => ({ item, count: costItemCount[index] ?? 0 }))
    .filter(({ item, count }) => item && count);

/** The minimum energy with which an assistant can be sent out. */
export const dispatchEnergy = ({ crusadeCost: [cost = 0], crusadeMinCost }: AssistantRow): number =>
  Math.max(cost, crusadeMinCost);
