/*
 * Checks how replies are merged into a stored record set, which the functions change in place: new
 * records go in front, older ones at the end.
 */
import { expect, test } from 'vitest';
import type { RecordReply } from '../../../core/wire/hall/users.ts';
import { addNewest, addOlder, emptyRecordSet, type RecordSet } from './recordSets.ts';

/**
 * `makeSet(5, 5, 4)` gives [5, 0], [5, 1], [4, 2]. The second number shows which stored records
 * survived a merge.
 */
const makeSet = (...times: number[]): RecordSet => ({ keys: ['时间'], values: times.map((time, i) => [time, i]) });

test.each<[string, RecordSet, RecordReply, unknown[]]>([
  [
    'the first records about the player are added to an empty list',
    emptyRecordSet(),
    { keys: ['时间'], values: [[5, 'a']] },
    [[5, 'a']],
  ],
  [
    'records from the latest second are replaced when the server sends them again',
    makeSet(5, 5, 4),
    {
      values: [
        [6, 'a'],
        [5, 'b'],
        [5, 'c'],
      ],
    },
    [
      [6, 'a'],
      [5, 'b'],
      [5, 'c'],
      [4, 2],
    ],
  ],
  [
    'if all stored records have the same time, the server’s new copies replace all of them',
    makeSet(5, 5),
    { values: [[5, 'a']] },
    [[5, 'a']],
  ],
  ['a response without records leaves the stored records unchanged', makeSet(5), {}, [[5, 0]]],
])('%s', (_name, stored, reply, values) => {
  addNewest(stored, reply);
  expect(stored.values).toEqual(values);
  // Most of these replies have no `keys`, and the stored ones must then remain.
  expect(stored.keys).toEqual(['时间']);
});

test('older records are added after the stored ones', () => {
  const stored = makeSet(5);
  // The calls run from left to right, so the empty reply meets a list that already has two
  // records.
  expect([addOlder(stored, { values: [[4, 'a']] }), addOlder(stored, {})]).toEqual([1, 0]);
  expect(stored.values).toEqual([
    [5, 0],
    [4, 'a'],
  ]);
});
