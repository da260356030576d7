/*
 * Defines the row type that the sibling tables use, and holds the basic stock of the shop. Money
 * buys diamonds, diamonds buy coins, and both diamonds and coins buy items and skins. The sibling
 * tables import only the type `Goods`, which is erased when the code runs, so those imports don't
 * load this table. Unlike their plain arrays, the export here also names the column that
 * identifies a row, so every `goods_id` has to be unique, while a `goods_reward` may occur in many
 * rows.
 */
import { ShopCurrency, ShopType } from '../../src/core/constants/shopGoods.ts';
import type { Row, TableRows } from '../resources.ts';

/**
 * Diamonds cost 10 units of money each in every pack, from 100 for 10 to 64800 for 6480. Coins get
 * cheaper in larger packs instead: 60 diamonds buy 60000, or 1000 per diamond, while 6480 buy
 * 8000000, or about 1235 per diamond. A new pack in between should keep that order, or a larger
 * pack would be worse value than several small ones. Goods that are free or cost an advertisement
 * have the price 0 and rely on their limits.
 */
const { free, diamond, coin, ad, money } = ShopCurrency;
/**
 * On the `HotSell` page, `limit_type` 1 makes a limit daily and 2 makes it weekly. Goods 602 give
 * 3000 coins five times a day, so 15000 at most. Skins such as 311 have a `limit_nums` of 1
 * without a `limit_type`, so their limit has no period. The rows aren't sorted by id: 105 stands
 * before 103 because the diamond packs are in order of price.
 */
const { HotSell, Makeup, Goldbean, Xianbean, Item, Gift, SuiBei, QuickBuy } = ShopType;

/**
 * Merges these optional columns into the existing `GoodsRow` interface. It affects only type
 * checks, and the path has to match the module that declares the interface. Without `vip` and
 * `pass_level`, the rows for VIP packs and for the season pass's shop would be rejected as having
 * unknown properties.
 */
declare module '../../src/ui/shop/goods.ts' {
  interface GoodsRow {
    /** The VIP level that a player needs to buy the goods. */
    vip?: number;
    /** The VIP benefit that enlarges the pack, if it isn't that of the shop. */
    vip_power?: number;
    /** The level of the season pass that a player needs to buy the goods. */
    pass_level?: number;
  }
}

/**
 * The tables annotate their arrays with this type, so that a misspelt column in a row literal is a
 * compile error. It can't detect a repeated id or a reward that doesn't exist.
 */
export type Goods = Row<'shopGoods'>;

/**
 * Everything that is sold. `currency` is one of `ShopCurrency`, or any item of the bag. `goods_reward` is an item,
 * unless `goods_type` is 1 (a row of `rewardConfig`), 2 (a row of `giftContents`) or 3 (a blind box).
 */
// biome-ignore format: a table
export const shopGoods: TableRows<'shopGoods'> = {
  id: 'goods_id',
  rows: [
    { goods_id: 101, shop_id: Xianbean, currency: money, goods_price: 600, goods_name: '60钻石', goods_reward: 1, goods_nums: 60, goods_icon: 'art://item-diamond-some' },
    { goods_id: 102, shop_id: Xianbean, currency: money, goods_price: 3000, goods_name: '300钻石', goods_reward: 1, goods_nums: 300, goods_icon: 'art://item-diamond-some' },
    { goods_id: 105, shop_id: Xianbean, currency: money, goods_price: 6800, goods_name: '680钻石', goods_reward: 1, goods_nums: 680, goods_icon: 'art://item-diamond-some' },
    { goods_id: 103, shop_id: Xianbean, currency: money, goods_price: 9800, goods_name: '980钻石', goods_reward: 1, goods_nums: 980, goods_icon: 'art://item-diamond-pile' },
    { goods_id: 106, shop_id: Xianbean, currency: money, goods_price: 12800, goods_name: '1280钻石', goods_reward: 1, goods_nums: 1280, goods_icon: 'art://item-diamond-pile' },
    { goods_id: 107, shop_id: Xianbean, currency: money, goods_price: 19800, goods_name: '1980钻石', goods_reward: 1, goods_nums: 1980, goods_icon: 'art://item-diamond-pile' },
    { goods_id: 104, shop_id: Xianbean, currency: money, goods_price: 32800, goods_name: '3280钻石', goods_reward: 1, goods_nums: 3280, goods_icon: 'art://item-diamond-pile' },
    { goods_id: 108, shop_id: Xianbean, currency: money, goods_price: 64800, goods_name: '6480钻石', goods_reward: 1, goods_nums: 6480, goods_icon: 'art://item-diamond-pile' },
    { goods_id: 151, shop_id: QuickBuy, currency: money, goods_price: 100, goods_name: '10钻石', goods_reward: 1, goods_nums: 10, goods_icon: 'art://item-diamond' },
    { goods_id: 152, shop_id: QuickBuy, currency: money, goods_price: 1800, goods_name: '180钻石', goods_reward: 1, goods_nums: 180, goods_icon: 'art://item-diamond-some' },
    { goods_id: 201, shop_id: Goldbean, currency: diamond, goods_price: 60, goods_name: '6万金币', goods_reward: 2, goods_nums: 60000, goods_icon: 'art://item-coin-some' },
    { goods_id: 204, shop_id: Goldbean, currency: diamond, goods_price: 120, goods_name: '12.5万金币', goods_reward: 2, goods_nums: 125000, goods_icon: 'art://item-coin-some' },
    { goods_id: 202, shop_id: Goldbean, currency: diamond, goods_price: 300, goods_name: '32万金币', goods_reward: 2, goods_nums: 320000, goods_icon: 'art://item-coin-pile' },
    { goods_id: 205, shop_id: Goldbean, currency: diamond, goods_price: 680, goods_name: '75万金币', goods_reward: 2, goods_nums: 750000, goods_icon: 'art://item-coin-pile' },
    { goods_id: 206, shop_id: Goldbean, currency: diamond, goods_price: 980, goods_name: '110万金币', goods_reward: 2, goods_nums: 1100000, goods_icon: 'art://item-coin-pile' },
    { goods_id: 207, shop_id: Goldbean, currency: diamond, goods_price: 1980, goods_name: '230万金币', goods_reward: 2, goods_nums: 2300000, goods_icon: 'art://item-coin-pile' },
    { goods_id: 203, shop_id: Goldbean, currency: diamond, goods_price: 3000, goods_name: '360万金币', goods_reward: 2, goods_nums: 3600000, goods_icon: 'art://item-coin-pile' },
    { goods_id: 208, shop_id: Goldbean, currency: diamond, goods_price: 6480, goods_name: '800万金币', goods_reward: 2, goods_nums: 8000000, goods_icon: 'art://item-coin-pile' },
    { goods_id: 301, shop_id: Item, currency: diamond, goods_price: 10, goods_name: '加倍卡', goods_reward: 901, goods_nums: 1, goods_icon: 'art://item-card-double', order_idx: 4 },
    { goods_id: 302, shop_id: Item, currency: coin, goods_price: 5000, goods_name: '喇叭', goods_reward: 902, goods_nums: 1, goods_icon: 'art://item-megaphone', order_idx: 3 },
    { goods_id: 303, shop_id: Item, currency: diamond, goods_price: 20, goods_name: '房卡', goods_reward: 903, goods_nums: 1, goods_icon: 'art://item-room-card', order_idx: 2 },
    { goods_id: 304, shop_id: Item, currency: diamond, goods_price: 30, goods_name: '10把锤子', goods_reward: 7, goods_nums: 10, goods_icon: 'art://item-hammer', order_idx: 1 },
    { goods_id: 311, shop_id: Item, currency: diamond, goods_price: 100, goods_name: '碧海桌布', goods_reward: 20201, goods_nums: 1, goods_icon: 'style://desk-sea', limit_nums: 1 },
    { goods_id: 312, shop_id: Item, currency: diamond, goods_price: 200, goods_name: '胭脂桌布', goods_reward: 20202, goods_nums: 1, goods_icon: 'style://desk-rouge', limit_nums: 1 },
    { goods_id: 313, shop_id: Item, currency: diamond, goods_price: 3000, goods_name: '青竹桌布', goods_reward: 20203, goods_nums: 1, goods_icon: 'style://desk-bamboo', limit_nums: 1 },
    { goods_id: 314, shop_id: Item, currency: diamond, goods_price: 100, goods_name: '青花牌背', goods_reward: 20204, goods_nums: 1, goods_icon: 'style://back-porcelain', limit_nums: 1 },
    { goods_id: 315, shop_id: Item, currency: diamond, goods_price: 200, goods_name: '朱砂牌背', goods_reward: 20205, goods_nums: 1, goods_icon: 'style://back-cinnabar', limit_nums: 1 },
    { goods_id: 316, shop_id: Item, currency: diamond, goods_price: 3000, goods_name: '鎏金牌背', goods_reward: 20206, goods_nums: 1, goods_icon: 'style://back-gold', limit_nums: 1 },
    { goods_id: 401, shop_id: Makeup, currency: diamond, goods_price: 680, goods_name: '灯笼头像框', goods_reward: 20002, goods_nums: 1, goods_icon: 'art://frame-lantern', order_idx: 5, limit_nums: 1 },
    { goods_id: 402, shop_id: Makeup, currency: coin, goods_price: 88000, goods_name: '翠竹头像框', goods_reward: 20003, goods_nums: 1, goods_icon: 'art://frame-bamboo', order_idx: 4, limit_nums: 1 },
    { goods_id: 501, shop_id: SuiBei, currency: diamond, goods_price: 100, goods_name: '100穗贝', goods_reward: 16, goods_nums: 100, goods_icon: 'art://item-crystal' },
    { goods_id: 601, shop_id: HotSell, currency: free, goods_price: 0, goods_name: '每日礼包', goods_type: 1, goods_reward: 201, goods_nums: 1, goods_icon: 'art://item-gift', order_idx: 4, limit_nums: 1, limit_type: 1 },
    { goods_id: 602, shop_id: HotSell, currency: ad, goods_price: 0, goods_name: '金币补给', goods_reward: 2, goods_nums: 3000, goods_icon: 'art://item-coin', order_idx: 3, limit_nums: 5, limit_type: 1 },
    { goods_id: 603, shop_id: HotSell, currency: money, goods_price: 1200, goods_name: '超值礼包', goods_type: 1, goods_reward: 321, goods_nums: 1, goods_icon: 'art://item-gift', order_idx: 2, limit_nums: 1, limit_type: 2 },
    { goods_id: 701, shop_id: Gift, currency: diamond, goods_price: 50, goods_name: '神秘礼包', goods_type: 2, goods_reward: 701, goods_nums: 1, goods_icon: 'art://item-box-closed', limit_nums: 3, limit_type: 1 },
  ],
};
