/*
 * Checks that a gradient label given an empty list of colors stores null instead, so that no
 * gradient is left.
 */
import { expect, test } from 'vitest';
import { Node } from '../../engine/Node.ts';
import { ColorLabel } from './ColorLabel.ts';

test('a text with an empty list of gradient colors uses its normal color', () => {
  const price = new Node('price').addComponent(ColorLabel, { colors: ['#787677', '#787677', '#706c6d', '#706c6d'] });
  expect(price.look.colors).toHaveLength(4);
  price.colors = [];
  expect(price.look.colors).toBeNull();
});
