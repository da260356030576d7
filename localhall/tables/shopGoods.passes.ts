import { ShopCurrency, ShopType } from '../../src/core/constants/shopGoods.ts';
import type { Goods } from './shopGoods.ts';

const { diamond, money } = ShopCurrency;
const COIN = 21;
/** The `shop_id` of goods that are sold in windows of their own, not in the shop. */
const NO_SHOP = 0;
const MONTH = 3;

/** Goods that unlock something, such as a pass. They contain no items, unless their row says otherwise. */
const unlock = { shop_id: NO_SHOP, goods_type: 2, goods_reward: 0, goods_nums: 0 };
const passShopItem = { shop_id: ShopType.QSLItem, currency: COIN, goods_nums: 1, pass_level: 0 };

/**
 * The passes, and the goods in the season pass's own shop. `pass_level` is the level of the pass that a player needs to
 * buy the goods.
 */
// biome-ignore format: a table
export const shopGoods: Goods[] = [
  { ...unlock, goods_id: 9801, goods_name: '金雀令', goods_icon: 'art://item-medal-gold', currency: money, goods_price: 6800, dash_price: 32800, limit_nums: 1, limit_type: MONTH },
  { ...unlock, goods_id: 9802, goods_name: '金雀令直升满级', currency: diamond, goods_price: 1980, dash_price: 4800, limit_nums: 1, limit_type: MONTH },
  { ...unlock, goods_id: 9811, goods_name: '七日赏金解锁', goods_icon: 'art://item-lucky-bag-purple', currency: money, goods_price: 1200, dash_price: 6800 },
  { ...unlock, goods_id: 9821, goods_name: '赏金令', goods_type: 1, goods_reward: 9822, currency: diamond, goods_price: 300, limit_nums: 1, limit_type: MONTH },
  { ...unlock, goods_id: 9822, goods_name: '赏金令', goods_type: 1, goods_reward: 9822, currency: diamond, goods_price: 300, limit_nums: 1, limit_type: MONTH },
  { ...passShopItem, goods_id: 9831, goods_name: '加倍卡', goods_price: 10, goods_reward: 901, goods_icon: 'art://item-card-double', limit_nums: 5, limit_type: 1 },
  { ...passShopItem, goods_id: 9832, goods_name: '喇叭', goods_price: 8, goods_reward: 902, goods_icon: 'art://item-megaphone' },
  { ...passShopItem, goods_id: 9833, goods_name: '1万金币', goods_price: 15, goods_reward: 2, goods_nums: 10000, goods_icon: 'art://item-coin-some', limit_nums: 10, limit_type: 2 },
  { ...passShopItem, goods_id: 9834, goods_name: '对局礼包', goods_price: 40, goods_type: 1, goods_reward: 9814, goods_info: '加倍卡和喇叭各2张', goods_icon: 'art://item-gift', pass_level: 3, limit_nums: 2, limit_type: MONTH },
  { ...passShopItem, goods_id: 9835, goods_name: '房卡', goods_price: 20, goods_reward: 903, goods_icon: 'art://item-room-card', pass_level: 5 },
  { ...passShopItem, goods_id: 9836, goods_name: '50钻石', goods_price: 60, goods_reward: 1, goods_nums: 50, goods_icon: 'art://item-diamond-some', pass_level: 10, limit_nums: 1, limit_type: MONTH },
  { ...passShopItem, goods_id: 9837, goods_name: '翠竹头像框', goods_price: 150, goods_reward: 20003, goods_icon: 'art://frame-bamboo', pass_level: 15, limit_nums: 1 },
  { ...passShopItem, goods_id: 9838, goods_name: '鎏金牌背', goods_price: 300, goods_reward: 20206, goods_icon: 'style://back-gold', pass_level: 20, limit_nums: 1 },
];
