import { expect, test } from 'vitest';
import { coalesceCalls } from './coalesceCalls.ts';

test('several calls during a run lead to only one more run', async () => {
  const ends: (() => void)[] = [];
  const read = coalesceCalls(() => new Promise((done) => void ends.push(done)));
  const all = read();
  for (let call = 0; call < 3; call++) void read();
  expect(ends).toHaveLength(1);
  ends[0]!();
  await Promise.resolve();
  expect(ends).toHaveLength(2);
  ends[1]!();
  await all;
  void read();
  expect(ends).toHaveLength(3);
});
