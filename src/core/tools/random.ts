/** Returns a random integer from `min` up to, but not including, `max`. */
export function randomInt(min = 0, max = 2 ** 58): number {
  return min < max ? min + Math.floor(Math.random() * (max - min)) : min;
}

/** Returns a random integer from `min` up to and including `max`. */
export function randomIntInclusive(min: number, max: number): number {
  return randomInt(Math.ceil(min), Math.floor(max) + 1);
}

/** Returns a shuffled copy. `randomBelow` returns a random integer from 0 up to, but not including, its argument. */
export function shuffleArray<T>(list: readonly T[], randomBelow = (end: number) => randomInt(0, end)): T[] {
  const shuffled = [...list];
  // Swap each entry, beginning with the last one, with a random entry before it or with itself.
  for (let index = shuffled.length - 1; index > 0; index--) {
    const otherIndex = randomBelow(index + 1);
    [shuffled[index], shuffled[otherIndex]] = [shuffled[otherIndex]!, shuffled[index]!];
  }
  return shuffled;
}
