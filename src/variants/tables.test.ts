import { expect, test } from 'vitest';
import { entriesOf } from '../table/table.ts';

import.meta.glob('./*/forms.ts', { eager: true });

test('every table has a message for each of its steps', async () => {
  const entries = Object.values(entriesOf).flat();
  expect(entries.length).toBeGreaterThan(5);
  for (const { load } of entries) expect((await load()).default.messages).toBeDefined();
});
