import { expect, test } from 'vitest';
import { cards } from '../rules/notation.ts';
import { pokerHandAnalyzer } from '../rules/pokerHandAnalyzer.ts';
import { afterDrag } from './selection.ts';

const HAND = cards('3 4 5 6 7 8 9 9 11 13');
const at = (places: number[]) => places.map((place) => HAND[place]!.val);

test.each([
  ['one card is raised', [2], [], [2]],
  ['and lowered again', [2], [2, 3], [3]],
  ['a few cards are turned round', [1, 2, 3], [2], [1, 3]],
  ['a long drag means the straight', [0, 1, 2, 3, 4, 5, 6, 7], [], [0, 1, 2, 3, 4, 5, 6]],
  ['what was raised belongs to it', [1, 2, 3, 4, 5], [0, 9], [0, 1, 2, 3, 4, 5]],
  ['all raised ones go down', [0, 1, 2, 3, 4], [0, 1, 2, 3, 4], []],
  ['without a pattern all are turned round', [0, 2, 4, 8, 9], [], [0, 2, 4, 8, 9]],
])('%s', (_, dragged, raised, expected) => {
  const after = afterDrag(pokerHandAnalyzer, HAND, at(dragged), new Set(at(raised)));
  expect([...after].sort((a, b) => a - b)).toEqual(at(expected));
});
