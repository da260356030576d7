/*
 * Checks the texts, icons and lists that the shop derives from goods rows and server entries,
 * mostly as tables of inputs with the expected words. The functions read the global config tables
 * in `D`, so a test fills in the tables it needs before calling them. The setup that runs before
 * each test provides one item and a new user manager. No server is involved: the entries are built
 * by hand, and log output is captured where a test counts it.
 */
import { beforeEach, expect, test } from 'vitest';
import { D } from '../../core/config/D.ts';
import { ShopCurrency } from '../../core/constants/shopGoods.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { ShopEntry } from '../../core/wire/hall/shop.ts';
import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import type { GoodsRow } from '../../ui/shop/goods.ts';
import { priceOf } from '../../ui/shop/price.ts';
import { UserManager } from '../player/UserManager.ts';
import { expireText, limitText, refusalReason } from './goodsTexts.ts';
import { dressOffers, itemOf } from './offers.ts';
import { vipPromise } from './vipPromise.ts';

const { free, diamond, coin, activity, ad, money, share } = ShopCurrency;
/**
 * Builds a row with just the fields that a case needs. The cast hides missing fields, so code
 * under test that reads another field gets undefined.
 */
const goods = (overrides: Partial<GoodsRow>) =>
  ({ goods_id: 1, goods_name: '', goods_nums: 1, ...overrides }) as GoodsRow;

beforeEach(() => {
  // Item 37 is the currency of the last price below and the first item of the bundle in the last
  // test.
  D.itemList = { 37: { itemId: 37, itemName: '灯会令', itemType: 1, itemIcon: 'art://token' } };
  Object.assign(hub, { userManager: new UserManager() });
  // In browsers, players can top up diamonds.
  env.browser = true;
  // Vitest runs the returned function after each test.
  return () => {
    env.browser = false;
  };
});

// Prices in money are stored in hundredths of a yuan, so 648 becomes 6.48元. Coins are shortened
// (120000 becomes 12万), but diamonds are written out in full. A currency that is an item, here 37,
// takes its icon from `itemList`.
test.each([
  [{ currency: money, goods_price: 600 }, '6元', undefined],
  [{ currency: money, goods_price: 648 }, '6.48元', undefined],
  [{ currency: diamond, goods_price: 120000 }, '120000', 'art://item-diamond'],
  [{ currency: coin, goods_price: 120000 }, '12万', 'art://item-coin'],
  [{ currency: free, goods_price: 0 }, '免费获取', undefined],
  [{ currency: ad, goods_price: 0 }, '广告获取', undefined],
  [{ currency: share, goods_price: 0 }, '分享获取', undefined],
  [{ currency: activity, goods_price: 0, goods_info: '灯会期间获得' }, '活动限定', undefined],
  [{ currency: 37, goods_price: 5 }, '5', 'art://token'],
])('shows the price of %j', (overrides, words, icon) => {
  expect(priceOf(goods(overrides))).toEqual(icon ? { icon, words } : { words });
});

// The remaining count is the maximum minus the purchases made, but at least 0: 3 allowed and 5
// made gives 0/3. An unknown limit type (9) and a maximum of 0, which means no limit, both give an
// empty text.
test.each([
  [0, 3, 1, '剩余限购2/3'],
  [1, 2, 0, '今日限购2/2'],
  [2, 3, 5, '本周限购0/3'],
  [9, 3, 0, ''],
  [1, 0, 0, ''],
])(
  'tells how many purchases are left: limit type %i, %i allowed, %i already made',
  (limit_buy_type, total_buy_count, current_buy_count, text) => {
    expect(limitText({ limit_buy_type, total_buy_count, current_buy_count })).toBe(text);
  },
);

// A duration of 0 counts as permanent even if a type is set. 93,600 seconds are 86,400 + 7,200,
// hence one day and two hours.
test.each([
  [{}, '永久'],
  [{ duringType: 1, duringTime: 0 }, '永久'],
  [{ duringType: 1, duringTime: 93_600 }, '1天2小时'],
  [{ duringType: 2, duringTime: 7 }, '7天'],
  [{ duringType: 4, duringTime: 10 }, '10局数'],
])('shows how long the player keeps an item with the settings %j', (item, text) => {
  expect(expireText(item)).toBe(text);
});

// The texts name a level one higher than the number in the data, so level 3 appears as 贵族4. The
// totals include the bonus of the level reached: 50,000 × 1.2 = 60,000 for level 3, and 50,000 ×
// 1.1 = 55,000 for level 2.
test.each<[string, Partial<GoodsRow>, number, object | null]>([
  [
    'a player who has to top up diamonds for the goods reaches a higher VIP level',
    { currency: diamond, goods_price: 60, goods_nums: 50_000 },
    0,
    { level: 3, rise: '购买后将升至贵族4', bonus: 'x120%', total: '6万金币' },
  ],
  [
    'a player who already has enough diamonds for the goods keeps their VIP level',
    { currency: diamond, goods_price: 60, goods_nums: 50_000 },
    60,
    { level: 2, rise: '', bonus: 'x110%', total: '5.5万金币' },
  ],
  [
    'goods other than coins and diamonds have no bonus for the VIP level',
    { currency: diamond, goods_price: 60, goods_reward: 7 },
    60,
    { level: 2, rise: '' },
  ],
  [
    'buying goods for money raises the VIP level',
    { currency: money, goods_price: 600, goods_reward: 1 },
    0,
    { level: 3, rise: '购买后提升至贵族4' },
  ],
  ['buying goods for coins has no effect on the VIP level', { currency: coin, goods_price: 600 }, 0, null],
])('%s', (_, overrides, holy_bean, promise) => {
  const level = (vipLevel: number, vipValue: number, bonus: number) =>
    ({ vipLevel, vipValue, vipPowerInfo: [], vipPower: [0, 0, 0, 0, bonus] }) as never;
  // The player starts at level 2 with 0 points and needs 600 for level 3, which a payment of 600
  // reaches exactly.
  D.vipGrow = { 2: level(2, 0, 10), 3: level(3, 600, 20) };
  Object.assign(hub.userManager.getLocalUserData(globalData.myUid), { vip_level: 2, vip_exp: 0, holy_bean });
  expect(vipPromise(goods({ goods_reward: 2, ...overrides }), 4)).toEqual(promise);
});

test('lists a skin once, with all its prices', () => {
  const lines: unknown[] = [];
  log.write = (_level, parts) => lines.push(parts);

  const row = (goods_id: number, goods_reward: number, order_idx?: number) =>
    goods({ goods_id, goods_reward, order_idx });
  // Goods 1 and 3 contain the same item at different positions in the order. Goods 7, requested
  // below, have no row here.
  D.shopGoods = Object.fromEntries(
    [row(1, 21, 5), row(2, 22), row(3, 21, 9), row(4, 23), row(5, 24), row(6, 25)].map((goodsRow) => [
      goodsRow.goods_id,
      goodsRow,
    ]),
  );

  const item = (effectParameter: number) => ({ itemId: 0, itemName: '', itemType: 7, effectParameter });
  // Skins are found by `effectParameter`, not by item id. Item 24 points to 999, which has no row
  // in `itemDress`.
  D.itemList = { 21: item(100), 22: item(200), 23: item(300), 24: item(999), 25: item(400) };
  D.itemDress = { 100: { dressType: 2 }, 200: { dressType: 6 }, 300: { dressType: 2 }, 400: { dressType: 2 } };

  const entry = (goods_id: number) => ({ goods_id, can_buy: goods_id === 6 ? 0 : 1 }) as ShopEntry;
  const offers = dressOffers([1, 2, 3, 4, 5, 6, 7].map(entry));

  // Goods 3 (`order_idx` 9) come before goods 1 (5) and so represent skin 100. Goods 2 and 4 both
  // count as 0 and keep the order of the list.
  expect(offers.map(({ dressId, entries }) => [dressId, ...entries.map(({ goods_id }) => goods_id)])).toEqual([
    [100, 3, 1],
    [200, 2],
    [300, 4],
  ]);
  // Goods 5 and 7 are logged because no skin is found for them. Goods 6 are dropped silently,
  // since `can_buy` is checked first.
  expect(lines).toHaveLength(2);
});

const entry = (currency: number, limit_buy_type: number, current_buy_count: number, can_buy = 1, maxCount = 3) =>
  ({ currency, limit_buy_type, current_buy_count, can_buy, total_buy_count: maxCount }) as ShopEntry;

// `can_buy` of 0 refuses the goods even when 0 of 3 purchases were made. With a maximum of 0
// nothing is used up, so 9 purchases are fine and the unknown limit type 7 is never looked up.
test.each([
  [entry(ad, 1, 2), null],
  [entry(ad, 1, 3), '今日广告次数已用尽'],
  [entry(diamond, 0, 3), '购买次数已用尽'],
  [entry(free, 2, 3), '本周免费次数已用尽'],
  [entry(share, 3, 0, 0), '本月分享次数已用尽'],
  [entry(ad, 9, 3), ''],
  [entry(money, 7, 9, 1, 0), null],
])('shows why goods can’t be bought: %o', (goods, words) => expect(refusalReason(goods)).toBe(words));

test('the shop describes a bundle by its first item, even if another item has the id of the bundle', () => {
  D.itemList = { ...D.itemList, 5: { itemId: 5, itemName: '灯笼', itemType: 1 } };
  D.rewardConfig = { 5: { reward_id: 5, reward_name: '灯会令', prop_ids: [37, 2], prop_nums: [1, 1000] } } as never;
  // Both goods refer to id 5. The first has the type of a bundle, so 5 is looked up in
  // `rewardConfig` and leads to item 37; the second has no type and means item 5 itself.
  D.shopGoods = { 1: goods({ goods_type: 1, goods_reward: 5 }), 2: goods({ goods_id: 2, goods_reward: 5 }) };
  expect([1, 2].map((goods_id) => itemOf({ goods_id })?.itemName)).toEqual(['灯会令', '灯笼']);
});
