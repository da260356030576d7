/*
 * Holds each run open until the test finishes it, to count how many runs overlapping calls cause.
 */
import { expect, test } from 'vitest';
import { coalesceCalls } from './coalesceCalls.ts';

test('calls made while the wrapped function is still running lead to only one more run', async () => {
  const finishRuns: (() => void)[] = [];
  const read = coalesceCalls(() => new Promise((done) => void finishRuns.push(done)));
  const all = read();

  for (let call = 0; call < 3; call++) void read();
  expect(finishRuns).toHaveLength(1);
  finishRuns[0]!();
  await Promise.resolve();
  expect(finishRuns).toHaveLength(2);
  finishRuns[1]!();
  // The first call's promise covers the extra run too, so it settles only now.
  await all;
  void read();
  expect(finishRuns).toHaveLength(3);
});
