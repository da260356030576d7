/** Levels count from 0, but players see numbers from 1: a player who has paid nothing is VIP1. */
export const vipNumber = (level: number): number => level + 1;
