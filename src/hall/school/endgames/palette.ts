const run = (from: number, length: number) => Array.from({ length }, (_, at) => from + at);

/** The tiles to choose from, by page. */
export const PAGES: readonly { name: string; values: readonly number[] }[] = [
  { name: '万', values: run(21, 9) },
  { name: '条', values: run(10, 9) },
  { name: '筒', values: run(32, 9) },
  { name: '字', values: run(1, 7) },
];
