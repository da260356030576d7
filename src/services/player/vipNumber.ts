/** Levels count from 0, but a player is told the number of his rank: who has paid nothing is VIP1. */
export const vipNumber = (level: number): number => level + 1;
