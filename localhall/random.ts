/** A random integer from 0 up to, but not including, `count`. */
export const randomBelow = (count: number): number => Math.floor(Math.random() * count);

export const randomItem = <T>(items: readonly T[]): T => items[randomBelow(items.length)]!;

/** Returns the index of a randomly drawn row. `upTo` holds the cumulative chances of the rows, in percent. */
export function drawRow(upTo: readonly number[]): number {
  const drawn = randomBelow(100);
  return upTo.findIndex((end) => drawn < end);
}
