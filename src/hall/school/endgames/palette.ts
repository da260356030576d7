const range = (from: number, length: number) => Array.from({ length }, (_, index) => from + index);

/** The tiles from which a streamer composes a hand, by page. */
export const PAGES: readonly { name: string; values: readonly number[] }[] = [
  { name: '万', values: range(21, 9) },
  { name: '条', values: range(10, 9) },
  { name: '筒', values: range(32, 9) },
  { name: '字', values: range(1, 7) },
];
