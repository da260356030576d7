/*
 * Compares prices, discounts and names of everything that is sold, across the activities' packs
 * and the shop's own tables. The price of coins in the shop is the yardstick for packs, the bundle
 * and insurance cards. Most tests filter for wrong rows and expect none, so a failure prints the
 * rows themselves.
 */
import { expect, test } from 'vitest';
import { ShopCurrency, ShopType } from '../../src/core/constants/shopGoods.ts';
import { type Insurance, savedLoss } from '../../src/services/rooms/insurance.ts';
import { contentOf } from '../handlers/shop.ts';
import { COINS } from '../items.ts';
import { awardList } from '../tables/awardList.ts';
import { itemList } from '../tables/itemList.ts';
import { roomRule } from '../tables/roomRule.ts';
import { shopGoods } from '../tables/shopGoods.ts';
import { packs } from './packs.ts';
// Adds the rows of all other files to the tables.
import '../tables.ts';

/** The goods id of the pay-back offer. The test skips it, because its window computes the discount itself. */
const PAY_BACK = 56001;
/** What a diamond costs in the shop, in hundredths of a yuan. */
const FEN_PER_DIAMOND = 10;

test('coin packs with a crossed-out price are cheaper than the shop, and the crossed-out price isn’t higher than the shop’s', () => {
  const { goods_price, goods_nums } = shopGoods.rows.find(({ shop_id }) => shop_id === ShopType.Goldbean)!;
  const wrong = packs.filter(({ goods_id, currency, goods_price: price, content, more }) => {
    const { dash_price: crossedOut = 0, goods_favour = 0 } = more;
    const isCoins = currency === ShopCurrency.diamond && content.every(([item]) => item === COINS);
    // Only packs that cost diamonds and contain nothing but coins can be compared with the shop's
    // coin price.
    if (!crossedOut || !isCoins || goods_id === PAY_BACK) return false;
    // What the same coins cost in the shop. If 10000 coins cost 10 diamonds there, a pack of 50000
    // with 10000 more in `goods_favour` is worth 60000 * 10 / 10000 = 60 diamonds.
    const shopPrice = ((content[0]![1] + goods_favour) * goods_price) / goods_nums;
    // The crossed-out price may equal the shop's, but the real price has to be lower.
    return crossedOut > shopPrice || price >= shopPrice;
  });
  expect(wrong).toEqual([]);
});

test('the discount on goods is that of their price from the crossed-out one', () => {
  const wrong = shopGoods.rows.filter(({ discount, dash_price: crossedOut, goods_price }) => {
    if (!discount || !crossedOut) return false;
    const tenthsOfOldPrice = (10 * goods_price) / crossedOut;
    // Discounts are in tenths of the old price, and one decimal is enough: 20 instead of 30 gives
    // 6.667, and a discount of 6.7 is only 0.033 off. The limit is slightly above 0.05, so that
    // floating-point errors don't fail a correctly rounded value.
    return Math.abs(Number.parseFloat(discount) - tenthsOfOldPrice) > 0.051;
  });
  expect(wrong).toEqual([]);
});

test('if an activity shows the discount on one of its packs, it does so on all that have a crossed-out price', () => {
  // The ids of packs begin with the number of their activity's type.
  const typeOf = ({ goods_id }: (typeof packs)[number]) => Math.floor(goods_id / 1000);
  const typesWithDiscount = new Set(packs.filter(({ more }) => more.discount).map(typeOf));
  const wrong = packs.filter(
    (pack) => typesWithDiscount.has(typeOf(pack)) && pack.more.dash_price && !pack.more.discount,
  );
  expect(wrong.map(({ goods_id }) => goods_id)).toEqual([]);
});

test('goods and prizes with several pieces of an item aren’t named like a single one', () => {
  const offers = [
    ...shopGoods.rows.map((goods) => ({ name: goods.goods_name, item: goods.goods_reward, count: goods.goods_nums })),
    ...awardList.rows.map((prize) => ({ name: prize.prize_name, item: prize.item_id, count: prize.item_num })),
  ];
  // Packs for throwing, such as 十朵鲜花, are thrown together, so the item has the same name. It says the number.
  const isNamedLikeItem = (name: string, item: number) =>
    !name.startsWith('十') && itemList.rows.some(({ itemId, itemName }) => itemId === item && itemName === name);
  // A count of 1 may share the item's name. With more pieces, the name has to differ, so that
  // players see that they get several.
  expect(offers.filter(({ name, item, count }) => count > 1 && isNamedLikeItem(name, item))).toEqual([]);
});

test('the bundle that the shop sells for money contains more coins than the same money buys there', () => {
  const { goods_price, goods_nums } = shopGoods.rows.find(({ shop_id }) => shop_id === ShopType.Goldbean)!;
  const bundle = shopGoods.rows.find(
    ({ shop_id, currency }) => shop_id === ShopType.HotSell && currency === ShopCurrency.money,
  )!;

  // The bundle's price is in hundredths of a yuan: 600 would pay for 60 diamonds, and these for
  // 60000 coins if the shop sells 10000 for 10.
  const diamonds = bundle.goods_price / FEN_PER_DIAMOND;
  const coinsForDiamonds = (diamonds * goods_nums) / goods_price;
  const coins = contentOf(bundle).find(({ prop_id }) => prop_id === COINS)!;
  expect(coins.prop_num).toBeGreaterThan(coinsForDiamonds);
});

test('an insurance card refunds more coins than the shop sells for the card’s price', () => {
  const { goods_price, goods_nums } = shopGoods.rows.find(({ shop_id }) => shop_id === ShopType.Goldbean)!;
  const coinsPerDiamond = goods_nums / goods_price;

  const insurances = roomRule.rows.flatMap(({ noless }) => (noless ? [noless as unknown as Insurance] : []));
  // Without any insurance, the loop below would check nothing and the test would pass.
  expect(insurances).not.toEqual([]);
  for (const insurance of insurances) {
    const [card, , coveredPerCard] = insurance;
    // A card can be part of several goods. The row without a `goods_type` is the one whose price
    // counts here.
    const cardPrice = shopGoods.rows.find(({ goods_reward, goods_type }) => goods_reward === card && !goods_type)!;
    expect(savedLoss(1, coveredPerCard, insurance)).toBeGreaterThan(cardPrice.goods_price * coinsPerDiamond);
  }
});
