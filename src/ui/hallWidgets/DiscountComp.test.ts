/*
 * Fills a discount badge in different ways and compares a summary of it: the visible backgrounds,
 * then each label's text and font size, or `hidden` if the badge is inactive.
 */
import { expect, test } from 'vitest';
import { Label } from '../../engine/widgets/Label.ts';
import { make } from '../kit/layout.ts';
import { DiscountComp } from './DiscountComp.ts';
import { discountBadge } from './discountBadge.ts';

/**
 * Longer numbers get smaller fonts: `10` is shown with 32 and 26, `7.5` with 30 and 24, and
 * `8.888` with the last pair, 24 and 18.
 */
const sizes = { numsize: [32, 32, 30, 24], descsize: [26, 26, 24, 18] };

test.each<[string, (badge: DiscountComp) => void, string]>([
  ['a discount', (badge) => badge.setData({ discount: '7.5折', desk_type: 2 }, sizes), 'bg2 7.5/30 折/24'],
  ['a long one', (badge) => badge.setData({ discount: '8.888折' }, sizes), 'bg1 8.888/24 折/18'],
  ['none', (badge) => badge.setData({ discount: '0' }, sizes), 'hidden'],
  ['no goods change nothing', (badge) => badge.setData(null, sizes), 'bg1 old/26 折/26'],
  ['a multiple', (badge) => badge.setData_v2({ discount: '3', desk_type: 1 }, true), 'bg1 3倍/26 超值优惠/26'],
  ['a number of the window', (badge) => badge.setData_v3(null, true, 10, sizes), 'bg1 10/32 折/26'],
])('%s', (_, fill, expected) => {
  const badge = make(discountBadge()).component(DiscountComp)!;
  // Starts with known content, so that the case without goods can show that both text and font
  // sizes stay as they were.
  badge.setData({ discount: 'old' });
  fill(badge);
  const backs = badge.node.children.filter((child) => child.active && child.name.startsWith('bg'));
  const labels = badge.node.componentsBelow(Label).map((label) => `${label.text}/${label.fontSize}`);
  expect(badge.node.active ? [backs.map((back) => back.name).join(), ...labels].join(' ') : 'hidden').toBe(expected);
});
