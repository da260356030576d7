import { expect, test } from 'vitest';
import { buildNode } from '../kit/layout.ts';
import { ColorLabel, colorText } from './ColorLabel.ts';

test('a text without colours for its corners has its own colour', () => {
  const price = buildNode(colorText('6元', { colors: ['#787677', '#787677', '#706c6d', '#706c6d'] })).component(
    ColorLabel,
  )!;
  expect(price.look.colors).toHaveLength(4);
  price.colors = [];
  expect(price.look.colors).toBeNull();
});
