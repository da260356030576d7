/** Points for a pair. They double with each further pair of a chain, up to a cap. */
export const pairPoints = (index: number, cap: number): number => 10 * 2 ** Math.min(index, cap);
