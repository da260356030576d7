/**
 * Adds up a list of numbers; an empty list gives 0.
 */
export const sum = (numbers: readonly number[]): number => numbers.reduce((total, number) => total + number, 0);
