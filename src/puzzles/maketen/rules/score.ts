/** Points for a pair: the further in a row of quick ones, the more. */
export const gainOf = (index: number, cap: number): number => 10 * 2 ** Math.min(index, cap);
