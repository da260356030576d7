import { expect, test } from 'vitest';
import { tileValues } from '../board/notation.ts';
import { ANY_OR_NONE, ANY_THREE, canExchange } from './swapKinds.ts';

test.each([
  [0, '123万', true],
  [0, '12万 3条', false],
  [2, '12万 3条', true],
  [2, '1万 2条 3筒', false],
  [ANY_THREE, '1万 2条 3筒', true],
  [ANY_THREE, '12万', false],
  [ANY_THREE, '', false],
  [ANY_OR_NONE, '', true],
])('swap kind %i allows "%s": %s', (kind, tiles, isAllowed) => {
  expect(canExchange(kind, tileValues(tiles))).toBe(isAllowed);
});
