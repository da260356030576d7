/** Returns a random integer from `min` up to, but not including, `max`. */
export function randomInt(min = 0, max = 2 ** 58): number {
  return min < max ? min + Math.floor(Math.random() * (max - min)) : min;
}

export function randomIntInclusive(min: number, max: number): number {
  return randomInt(Math.ceil(min), Math.floor(max) + 1);
}

/** Returns a shuffled copy. `randomBelow` returns a random integer from 0 up to, but not including, its argument. */
export function shuffleArray<T>(list: readonly T[], randomBelow = (end: number) => randomInt(0, end)): T[] {
  const shuffled = [...list];
  for (let i = shuffled.length - 1; i > 0; i--) {
    const otherIndex = randomBelow(i + 1);
    [shuffled[i], shuffled[otherIndex]] = [shuffled[otherIndex]!, shuffled[i]!];
  }
  return shuffled;
}
