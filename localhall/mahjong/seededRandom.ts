/** Random-looking numbers that are the same in every run of a test. */
export function seededRandom(seed: number): (end: number) => number {
  let last = seed;
  return (end) => {
    last = (last * 48271) % 2147483647;
    return last % end;
  };
}
