/*
 * Checks the rules behind the wardrobe's texts and order: the time left for a skin, the offer that
 * is shown for it, and which skins a shelf lists in which sequence. The functions are called
 * directly, without building a window. `D`, the clock and `hub` are shared state, so each test
 * first sets what it needs.
 */
import { expect, test } from 'vitest';
import { D } from '../../../../core/config/D.ts';
import { kOrnamentType } from '../../../../core/constants/dress.ts';
import { ShopCurrency, ShopType } from '../../../../core/constants/shopGoods.ts';
import { serverTime } from '../../../../core/tools/serverTime.ts';
import type { DressItem } from '../../../../core/wire/hall/bag.ts';
import { setClock, VirtualClock } from '../../../../engine/clock.ts';
import { log } from '../../../../engine/log.ts';
import { hub } from '../../../../hub.ts';
import { UserBagManager } from '../../../../services/player/UserBagManager.ts';
import { bestOffer, offerPrice, offersOf } from './dressOffers.ts';
import { dressShelves } from './shelves.ts';
import { timeLeftText } from './timeLeft.ts';

const { free, coin, diamond, activity, share, money } = ShopCurrency;
const [HOUR, DAY] = [3600, 86_400];

// Units are rounded down: 6 hours less a minute leave 5 full hours, and 400 days count as 1 year.
test.each([
  [-1, '过期'],
  [59 * 60, '不足1小时'],
  [6 * HOUR - 60, '剩余5小时'],
  [DAY + 1, '剩余1天'],
  [364 * DAY + 1, '剩余364天'],
  [400 * DAY, '剩余1年'],
])('describes the time left for a skin that expires in %i seconds', (left, words) => {
  setClock(new VirtualClock());
  expect(timeLeftText(Math.ceil(serverTime.now() / 1000) + left)).toBe(words);
  // An expiry of 0 means that the skin never expires, not that it expired long ago.
  expect(timeLeftText(0)).toBe('永久');
});

/**
 * All goods grant item 7, which the test below maps to skin 70 through `effectParameter`.
 */
const goods = (goods_id: number, currency: number, goods_price: number, shop_id: number = ShopType.Makeup) =>
  ({ goods_id, currency, goods_price, shop_id, goods_reward: 7 }) as never;

test.each([
  [
    'for a skin with several offers, the lowest price in coins is shown before any price in diamonds',
    [
      [diamond, 5],
      [coin, 900],
      [coin, 800],
    ],
    '800',
  ],
  [
    'for a skin with several offers, a free one is shown before any price',
    [
      [coin, 1],
      [free, 0],
    ],
    '免费获取',
  ],
  ['the price of a skin in real money is shown in yuan', [[money, 650]], '6.5元'],
  [
    'a skin that an activity grants shows where to get it',
    [
      [activity, 0],
      [money, 100],
    ],
    '看灯会',
  ],
  ['a skin can also cost an item', [[37, 5]], '5'],
  ['a skin that is granted for sharing says so', [[share, 0]], '分享获取'],
])('%s', (_, prices, words) => {
  D.itemList = { 7: { effectParameter: 70 } as never };
  // Goods 99 are free and grant the same item, but belong to another shop. If `offersOf` let them
  // through, the count would be one too high.
  D.shopGoods = Object.fromEntries([
    ...prices.map(([currency, price], at) => [at + 1, goods(at + 1, currency!, price!)]),
    [99, goods(99, free, 0, ShopType.Item)],
  ]);

  // With 5 diamonds, 900 coins and 800 coins, `bestOffer` settles on coins first and then takes
  // the lower price, 800.
  const offers = offersOf(70);
  expect(offers).toHaveLength(prices.length);
  expect(offerPrice(bestOffer(offers)!, { buydescribe: '看灯会' }).words).toBe(words);
});

test('the wardrobe lists equipped skins first, then owned ones, then the others by quality, and hides skins that can’t be bought unless the menu includes them', () => {
  log.write = () => {};
  hub.userBagManager = new UserBagManager();

  const { DESKTOP } = kOrnamentType;
  // The position in the array is the skin's id, so skins 2 and 3 have quality 3, and skin 5 has
  // quality 1.
  D.itemDress = Object.fromEntries([0, 1, 3, 3, 2, 1].map((qualityLv, id) => [id, { dressType: DESKTOP, qualityLv }]));

  const dress = (dress_id: number, own_flag: number, fields: Partial<DressItem> = {}): DressItem => ({
    dress_id,
    dress_type: DESKTOP,
    own_flag,
    ...fields,
  });

  // Skin 3 is neither owned nor for sale, so it appears only in the second result. Skin 66 has no
  // row in `D.itemDress` and appears in neither.
  const dresses = [
    dress(5, 0, { can_buy: 1 }),
    dress(2, 0, { can_buy: 1 }),
    dress(3, 0),
    dress(4, 1),
    dress(1, 1, { use_flag: 1 }),
    dress(66, 1),
  ];

  const ids = (isWhole: boolean) =>
    dressShelves(
      { name: '', icon: '', shop: 0, types: [DESKTOP], includesUnavailable: isWhole },
      dresses,
    )[0]!.wearables.map((wearable) => wearable.dressId);

  // Skin 1 is equipped and skin 4 is owned, so both precede skin 2 despite its higher quality.
  expect([ids(false), ids(true)]).toEqual([
    [1, 4, 2, 5],
    [1, 4, 2, 3, 5],
  ]);
});
