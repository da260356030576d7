import { expect, test } from 'vitest';
import { affordableScores } from './affordable.ts';

test.each([
  ['everybody can pay', [300, -100, -200], [300, -100, -200]],
  ['one player can’t pay in full', [600, -100, -500], [400, -100, -300]],
  ['two winners share what one player can pay', [200, 400, -600], [100, 200, -300]],
  ['nobody has lost anything', [100, 0, 0], [100, 0, 0]],
])('%s', (_, scores, expected) => {
  expect(affordableScores(scores, [0, 300, 300])).toEqual(expected);
});
