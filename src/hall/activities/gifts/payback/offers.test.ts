/*
 * The tests check the calculations and texts of the pay-back offers without opening a window. The
 * config tables that the functions read are replaced before each test, and each case names just
 * the fields that matter to it.
 */
import { beforeEach, expect, test } from 'vitest';
import { D } from '../../../../core/config/D.ts';
import { ShopCurrency } from '../../../../core/constants/shopGoods.ts';
import { claimMethod, discountOf, goodsAmountText, type PayBack, paybackAmountText, usesLeftText } from './offers.ts';

const data = (overrides: Partial<PayBack>): PayBack => ({ goods_id: 1, currency: 0, ...overrides });

beforeEach(() => {
  D.Client_Config = { 11: { globalInt32: 10 } };
  D.shopGoods = { 1: { goods_nums: 3000 } } as never;
});

// The first amount is cut, not rounded: 12.3456 becomes 12.34. The last one is 100 * 105 % * 2 =
// 210, which is displayed as ten times as much in currency 1.
test.each<[Partial<PayBack>, string]>([
  [{ gold_num: 123_456, multiple: 1 }, '12.34万'],
  [{ gold_num: 3000, multiple: 1, vip_add: 10 }, '3300'],
  [{ gold_num: 100, multiple: 2, vip_add: 5, currency: 1 }, '2100'],
])('an offer with the data %o pays back the amount %s', (overrides, sum) => {
  expect(paybackAmountText(data(overrides))).toBe(sum);
});

test('the displayed amount includes the bonus of the VIP level that the player reaches with the purchase', () => {
  expect(goodsAmountText(data({ vip_tolevel: 1, vip_times: 10 }))).toBe('3300');
  expect(goodsAmountText(data({ vip_tolevel: -1, vip_times: 10, currency: 1 }))).toBe('3万');
});

// For 60 diamonds, 600 / 90 = 6.66 is cut to 6.6. For 95, the result is 10.5, which is above 10
// and gives null. For 0.1, it is cut to 0 and then raised to the minimum of 0.1.
test.each([
  [60, 6.6],
  [90, 10],
  [95, null],
  [0.1, 0.1],
])(
  'goods usually sold for 90 diamonds at a price of %d show the discount %s (in tenths of the usual price; null for none)',
  (goods_price, discount) => {
    expect(discountOf(data({ gold_num: 30_000, multiple: 2 }), { goods_price })).toBe(discount);
  },
);

const both = { adv_times_allow: 1, share_times_allow: 1 };

// Sharing comes before adverts while it is possible and has uses left. Goods without a known
// currency get no button.
test.each<[Partial<PayBack>, number | undefined, boolean, string | null]>([
  [both, ShopCurrency.diamond, true, 'buy'],
  [both, ShopCurrency.ad, true, 'share'],
  [both, ShopCurrency.ad, false, 'advert'],
  [{ ...both, share_times: [2, 2] }, ShopCurrency.share, true, 'advert'],
  [{ ...both, share_times: [2, 2], adv_times: [1, 1] }, ShopCurrency.ad, true, null],
  [both, undefined, true, null],
])(
  'an offer with the data %o and goods in the currency %s (sharing is possible: %s) shows the button to "%s" (null: no button)',
  (overrides, currency, canShare, way) => {
    expect(claimMethod(data(overrides), currency, canShare)).toBe(way);
  },
);

test('a VIP bonus increases the discount that is shown', () => {
  // The bonus raises the usual price to 30,000 * 2.5 + 30,000 = 105,000 coins, or 105 diamonds,
  // and 600 / 105 is cut to 5.7.
  expect(discountOf(data({ gold_num: 30_000, multiple: 2, vip_add: 50 }), { goods_price: 60 })).toBe(5.7);
});

test('shows how many times the offer can still be used today, or that there is no limit', () => {
  expect([usesLeftText([1, 0]), usesLeftText([1, 3])]).toEqual(['不限次数', '今日还剩<color=#5beeb2>2</c>次']);
});
