/** Numbers that look like chance and are the same in each run of a test. */
export function seeded(seed: number): (end: number) => number {
  let last = seed;
  return (end) => {
    last = (last * 48271) % 2147483647;
    return last % end;
  };
}
