/*
 * Runs `canExchange` on hands written in tile notation, covering the suit limit, the count of
 * three and the empty list that keeps the hand.
 */
import { expect, test } from 'vitest';
import { tileValues } from '../board/notation.ts';
import { ANY_OR_NONE, ANY_THREE, canExchange } from './swapKinds.ts';

/**
 * Indexes in `SWAP_KINDS`, so reordering that list breaks these cases: entry 0 has `suits: 1`,
 * entry 2 has `suits: 2`.
 */
const [ONE_SUIT, TWO_SUITS] = [0, 2];

test.each([
  ['three tiles of one suit can be exchanged', ONE_SUIT, '123万', true],
  ['tiles of two suits can’t be exchanged if only one is allowed', ONE_SUIT, '12万 3条', false],
  ['tiles of two suits can be exchanged if two are allowed', TWO_SUITS, '12万 3条', true],
  ['tiles of three suits can’t be exchanged if two are allowed', TWO_SUITS, '1万 2条 3筒', false],
  ['tiles of three suits can be exchanged if any are allowed', ANY_THREE, '1万 2条 3筒', true],
  ['two tiles can’t be exchanged, because players always give three', ANY_THREE, '12万', false],
  ['players can’t keep their hand if they must exchange tiles', ANY_THREE, '', false],
  ['players can keep their hand if the exchange is optional', ANY_OR_NONE, '', true],
])('%s', (_, kind, tiles, isAllowed) => {
  expect(canExchange(kind, tileValues(tiles))).toBe(isAllowed);
});
