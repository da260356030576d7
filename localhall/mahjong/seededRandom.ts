/** Random-looking numbers that are always the same for the same seed. */
export function seededRandom(seed: number): (end: number) => number {
  let last = seed;
  return (end) => {
    last = (last * 48271) % 2147483647;
    return last % end;
  };
}
