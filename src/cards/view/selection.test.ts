/*
 * Runs `raisedAfterDrag` with the real analyser on one fixed hand. Each case names cards by their
 * place in that hand, and `at` turns the places into card ids.
 */
import { expect, test } from 'vitest';
import { parseCards } from '../rules/notation.ts';
import { pokerHandAnalyzer } from '../rules/pokerHandAnalyzer.ts';
import { raisedAfterDrag } from './selection.ts';

const HAND = parseCards('3 4 5 6 7 8 9 9 11 13');
const at = (places: number[]) => places.map((place) => HAND[place]!.val);

// Dragging over places 0 to 7 touches both nines, but the straight from 3 to 9 takes only one. In
// the next case, the raised 13 at place 9 is lowered because it lies outside the straight.
test.each([
  ['touching a card raises it', [2], [], [2]],
  ['touching a raised card lowers it', [2], [2, 3], [3]],
  ['a short drag toggles each card', [1, 2, 3], [2], [1, 3]],
  ['a long drag raises the straight among the cards', [0, 1, 2, 3, 4, 5, 6, 7], [], [0, 1, 2, 3, 4, 5, 6]],
  [
    'cards that were already raised can be part of the straight that a long drag selects',
    [1, 2, 3, 4, 5],
    [0, 9],
    [0, 1, 2, 3, 4, 5],
  ],
  ['a drag over cards that are all raised lowers them', [0, 1, 2, 3, 4], [0, 1, 2, 3, 4], []],
  ['a long drag over cards that form no pattern toggles each card', [0, 2, 4, 8, 9], [], [0, 2, 4, 8, 9]],
])('%s', (_, dragged, raised, expected) => {
  const after = raisedAfterDrag(pokerHandAnalyzer, HAND, at(dragged), new Set(at(raised)));
  expect([...after].sort((a, b) => a - b)).toEqual(at(expected));
});
