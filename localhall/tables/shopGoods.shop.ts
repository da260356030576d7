/*
 * Stocks several of the shop's pages, and the rows that rooms offer by id. Each row has one
 * currency and one price, so an item with two prices needs two rows with the same `goods_reward`.
 * The same item may also be on several pages in different amounts: double cards are sold singly
 * for 10 diamonds, in fives for 45 and in tens for 80, and one per day costs only an
 * advertisement. When an item's price changes, look for its `goods_reward` in the other tables
 * too, because nothing here links such rows to each other.
 */
import { ShopCurrency, ShopType } from '../../src/core/constants/shopGoods.ts';
import type { Goods } from './shopGoods.ts';

/**
 * Where a row has both a `dash_price` and a `discount`, the label is typed by hand and has to
 * agree with the two prices. Goods 502 cost 480 instead of 500, and 480 / 500 = 0.96, hence 9.6折;
 * goods 513 cost 270 instead of 300, hence 9折. A change to one of the three values needs a check
 * of the others. Goods 604 take their higher price from goods 202, which sell the same 320000
 * coins for 300 diamonds without a limit. Goods for an advertisement have the price 0, so that
 * their daily limit is all that restricts them.
 */
const { diamond, coin, ad, money } = ShopCurrency;
/**
 * The page that a row appears on depends on its `shop_id`, not on the range of its id or its
 * position in this table. Goods 327 and 522 are the same coin supply for 5 diamonds, but only the
 * one on the `VQItem` page is limited to one per day. The desk and back skins 411 to 416 repeat
 * goods 311 to 316 of the `Item` page at the same prices, so a new price has to be entered in both
 * tables. `SuiBei` serves twice: as a page, and as the base of the id for rooms below.
 */
const { HotSell, Makeup, SuiBei, VQItem, EJDiamond, Zhuli } = ShopType;
/** The `shop_id` of goods that no page of the shop shows. Rooms refer to them by their ids. */
const Room = SuiBei + 1000;

/**
 * Goods for the shop's pages. Permanent skins can only be bought once, and some skins have two prices. Hammers are at
 * the top of their page, because players who need more hammers for their town are sent there.
 */
// biome-ignore format: a table
export const shopGoods: Goods[] = [
  { goods_id: 321, shop_id: VQItem, currency: diamond, goods_price: 10, goods_name: '加倍卡', goods_reward: 901, goods_nums: 1, goods_icon: 'art://item-card-double' },
  { goods_id: 322, shop_id: VQItem, currency: diamond, goods_price: 80, dash_price: 100, discount: '8折', goods_name: '10张加倍卡', goods_reward: 901, goods_nums: 10, goods_icon: 'art://item-card-double' },
  { goods_id: 323, shop_id: VQItem, currency: coin, goods_price: 5000, goods_name: '喇叭', goods_reward: 902, goods_nums: 1, goods_icon: 'art://item-megaphone' },
  { goods_id: 324, shop_id: VQItem, currency: diamond, goods_price: 20, goods_name: '房卡', goods_reward: 903, goods_nums: 1, goods_icon: 'art://item-room-card' },
  { goods_id: 325, shop_id: VQItem, currency: diamond, goods_price: 30, goods_name: '10把锤子', goods_reward: 7, goods_nums: 10, goods_icon: 'art://item-hammer', order_idx: 1 },
  { goods_id: 326, shop_id: VQItem, currency: diamond, goods_price: 5, goods_name: '玄武钥匙', goods_reward: 911, goods_nums: 1, goods_icon: 'art://item-key', limit_nums: 3, limit_type: 1 },
  { goods_id: 327, shop_id: VQItem, currency: diamond, goods_price: 5, goods_name: '金币补给', goods_reward: 905, goods_nums: 1, goods_icon: 'art://item-coin-pile', limit_nums: 1, limit_type: 1 },

  { goods_id: 403, shop_id: Makeup, currency: diamond, goods_price: 120, goods_name: '灯笼头像框', goods_reward: 20007, goods_nums: 1, goods_icon: 'art://frame-lantern', order_idx: 1 },
  { goods_id: 404, shop_id: Makeup, currency: diamond, goods_price: 480, goods_name: '翠竹头像框', goods_reward: 20003, goods_nums: 1, goods_icon: 'art://frame-bamboo', order_idx: 1 },
  { goods_id: 405, shop_id: Makeup, currency: diamond, goods_price: 3280, goods_name: '金冠头像框', goods_reward: 20004, goods_nums: 1, goods_icon: 'art://frame-crown', order_idx: 9 },
  { goods_id: 411, shop_id: Makeup, currency: diamond, goods_price: 100, goods_name: '碧海桌布', goods_reward: 20201, goods_nums: 1, goods_icon: 'style://desk-sea' },
  { goods_id: 412, shop_id: Makeup, currency: diamond, goods_price: 200, goods_name: '胭脂桌布', goods_reward: 20202, goods_nums: 1, goods_icon: 'style://desk-rouge' },
  { goods_id: 413, shop_id: Makeup, currency: diamond, goods_price: 3000, goods_name: '青竹桌布', goods_reward: 20203, goods_nums: 1, goods_icon: 'style://desk-bamboo' },
  { goods_id: 414, shop_id: Makeup, currency: diamond, goods_price: 100, goods_name: '青花牌背', goods_reward: 20204, goods_nums: 1, goods_icon: 'style://back-porcelain' },
  { goods_id: 415, shop_id: Makeup, currency: diamond, goods_price: 200, goods_name: '朱砂牌背', goods_reward: 20205, goods_nums: 1, goods_icon: 'style://back-cinnabar' },
  { goods_id: 416, shop_id: Makeup, currency: diamond, goods_price: 3000, goods_name: '鎏金牌背', goods_reward: 20206, goods_nums: 1, goods_icon: 'style://back-gold' },
  { goods_id: 417, shop_id: Makeup, currency: diamond, goods_price: 188, goods_name: '川妹子', goods_reward: 20301, goods_nums: 1, goods_icon: 'art://face-06' },
  { goods_id: 418, shop_id: Makeup, currency: coin, goods_price: 60000, goods_name: '灯市', goods_reward: 20401, goods_nums: 1, goods_icon: 'art://scene-lantern-round' },

  { goods_id: 502, shop_id: SuiBei, currency: diamond, goods_price: 480, dash_price: 500, discount: '9.6折', goods_name: '500穗贝', goods_reward: 16, goods_nums: 500, goods_icon: 'art://item-crystal' },
  { goods_id: 503, shop_id: SuiBei, currency: coin, goods_price: 100000, goods_name: '80穗贝', goods_reward: 16, goods_nums: 80, goods_icon: 'art://item-crystal', limit_nums: 2, limit_type: 1 },

  { goods_id: 511, shop_id: Room, currency: coin, goods_price: 30000, goods_name: '30穗贝', goods_reward: 16, goods_nums: 30, goods_icon: 'art://item-crystal', goods_info: '差一点时补足' },
  { goods_id: 512, shop_id: Room, currency: diamond, goods_price: 100, goods_name: '100穗贝', goods_reward: 16, goods_nums: 100, goods_icon: 'art://item-crystal', goods_info: '够进穗贝场' },
  { goods_id: 513, shop_id: Room, currency: diamond, goods_price: 270, dash_price: 300, discount: '9折', goods_name: '300穗贝', goods_reward: 16, goods_nums: 300, goods_icon: 'art://item-crystal', goods_info: '穗贝场多打几局' },
  { goods_id: 514, shop_id: Room, currency: diamond, goods_price: 800, dash_price: 1000, discount: '8折', goods_name: '1000穗贝', goods_reward: 16, goods_nums: 1000, goods_icon: 'art://item-crystal', goods_info: '穗贝场畅玩', limit_nums: 3, limit_type: 1 },

  { goods_id: 521, shop_id: Zhuli, currency: diamond, goods_price: 45, dash_price: 50, discount: '9折', goods_name: '5张加倍卡', goods_reward: 901, goods_nums: 5, goods_icon: 'art://item-card-double' },
  { goods_id: 522, shop_id: Zhuli, currency: diamond, goods_price: 5, goods_name: '金币补给', goods_reward: 905, goods_nums: 1, goods_icon: 'art://item-coin-pile' },

  { goods_id: 604, shop_id: HotSell, currency: diamond, goods_price: 240, dash_price: 300, discount: '8折', goods_name: '32万金币', goods_reward: 2, goods_nums: 320000, goods_icon: 'art://item-coin-pile', limit_nums: 1, limit_type: 1 },
  { goods_id: 605, shop_id: HotSell, currency: diamond, goods_price: 680, goods_name: '灯笼头像框', goods_reward: 20002, goods_nums: 1, goods_icon: 'art://frame-lantern' },
  { goods_id: 606, shop_id: HotSell, currency: coin, goods_price: 5000, goods_name: '喇叭', goods_reward: 902, goods_nums: 1, goods_icon: 'art://item-megaphone' },
  { goods_id: 607, shop_id: HotSell, currency: ad, goods_price: 0, goods_name: '加倍卡', goods_reward: 901, goods_nums: 1, goods_icon: 'art://item-card-double', limit_nums: 1, limit_type: 1 },

  { goods_id: 2201, shop_id: EJDiamond, currency: money, goods_price: 600, goods_name: '60钻石', goods_reward: 1, goods_nums: 60, goods_icon: 'art://item-diamond-some' },
  { goods_id: 2202, shop_id: EJDiamond, currency: money, goods_price: 3000, goods_name: '300钻石', goods_reward: 1, goods_nums: 300, goods_icon: 'art://item-diamond-pile' },
];
