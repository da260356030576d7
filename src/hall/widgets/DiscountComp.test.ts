/*
 * Builds a fresh flag for each row, gives it a first text, then lets the row call one of the
 * setters. The visible result is compared as a single string: the ribbon's colour, then text and
 * font size of each label, or just "hidden" if the node is inactive.
 */
import { expect, test } from 'vitest';
import { Label } from '../../engine/widgets/Label.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { DiscountComp } from './DiscountComp.ts';
import { discountFlag } from './discountFlag.ts';

/**
 * The length of the number picks the entry: "7.5" has 3 characters and gets 30 and 24, while
 * "8.888" has 5 and falls back to the last pair, 24 and 18.
 */
const sizes = { numsize: [32, 32, 30, 24], descsize: [26, 26, 24, 18] };

test.each<[string, (flag: DiscountComp) => void, string]>([
  [
    'the discount flag shows the discount of goods',
    (flag) => flag.setData({ discount: '7.5折', desk_type: 2 }, sizes),
    'gold 7.5/30 折/24',
  ],
  [
    'the discount flag uses smaller text if the discount has many digits',
    (flag) => flag.setData({ discount: '8.888折' }, sizes),
    'red 8.888/24 折/18',
  ],
  ['the discount flag is hidden without a discount', (flag) => flag.setData({ discount: '0' }, sizes), 'hidden'],
  [
    'the discount flag keeps its text if `setData` is called without goods',
    (flag) => flag.setData(null, sizes),
    'red old/26 折/26',
  ],
  [
    'the discount flag can show a multiplier such as 3倍 instead of a discount',
    (flag) => flag.setData_v2({ discount: '3', desk_type: 1 }, true),
    'red 3倍/26 超值优惠/26',
  ],
  [
    'the discount flag shows a number that is passed separately from the goods',
    (flag) => flag.setData_v3(null, true, 10, sizes),
    'red 10/32 折/26',
  ],
])('%s', (_, fill, expected) => {
  const flag = buildNode(discountFlag()).component(DiscountComp)!;
  // Without sizes the labels keep the 26 they were built with, which the rows that pass no goods
  // or no sizes rely on.
  flag.setData({ discount: 'old' });
  fill(flag);
  const ribbon = flag.red.active ? 'red' : 'gold';
  const labels = flag.node.componentsBelow(Label).map((label) => `${label.text}/${label.fontSize}`);
  expect(flag.node.active ? [ribbon, ...labels].join(' ') : 'hidden').toBe(expected);
});
