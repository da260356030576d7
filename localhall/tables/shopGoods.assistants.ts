/*
 * Lists what the shop offers around assistants: the assistants themselves, and the items that go
 * with them. Both kinds are rows of the same list and differ in the preset that they spread. An
 * assistant can be bought once and has no `goods_reward`, while an item row names the item that it
 * delivers and sets no purchase limit.
 */
import { ShopCurrency, ShopType } from '../../src/core/constants/shopGoods.ts';
import type { Goods } from './shopGoods.ts';

/**
 * A price only has meaning together with its currency: 680 for 24102 counts diamonds, but 2000 for
 * 24111 counts coins.
 */
const { diamond, coin, money } = ShopCurrency;
/**
 * Each purchase delivers one item. The item's id is the goods id minus 110, so 24111 delivers
 * 24001 and 24118 delivers 24008.
 */
const prop = { shop_id: ShopType.VQItem, goods_nums: 1 };
/** Goods that unlock an assistant. They are sold in the assistants' own window and contain no items. */
const companion = { shop_id: 0, goods_type: 2, goods_reward: 0, goods_nums: 0, limit_nums: 1 } satisfies Partial<Goods>;

// biome-ignore format: a table
export const shopGoods: Goods[] = [
  { ...companion, goods_id: 24102, goods_name: '助理墨竹', currency: diamond, goods_price: 680, goods_icon: 'art://panda-greeting' },
  { ...companion, goods_id: 24103, goods_name: '助理金算', currency: money, goods_price: 6800, goods_icon: 'art://fox-greeting' },
  { ...companion, goods_id: 24104, goods_name: '助理玉灯', currency: money, goods_price: 12800, goods_icon: 'art://rabbit-greeting' },
  { ...prop, goods_id: 24111, goods_name: '牌谱', currency: coin, goods_price: 2000, goods_reward: 24001, goods_icon: 'art://item-book' },
  { ...prop, goods_id: 24112, goods_name: '名家牌谱', currency: diamond, goods_price: 20, goods_reward: 24002, goods_icon: 'art://item-book-master' },
  { ...prop, goods_id: 24113, goods_name: '小点心', currency: coin, goods_price: 2000, goods_reward: 24003, goods_icon: 'art://item-snack' },
  { ...prop, goods_id: 24114, goods_name: '提神茶', currency: diamond, goods_price: 10, goods_reward: 24004, goods_icon: 'art://prize-teaset' },
  { ...prop, goods_id: 24115, goods_name: '拨浪鼓', currency: coin, goods_price: 2000, goods_reward: 24005, goods_icon: 'art://item-toy' },
  { ...prop, goods_id: 24116, goods_name: '好茶', currency: coin, goods_price: 4000, goods_reward: 24006, goods_icon: 'art://item-tea' },
  { ...prop, goods_id: 24117, goods_name: '花束', currency: diamond, goods_price: 10, goods_reward: 24007, goods_icon: 'art://item-flower' },
  { ...prop, goods_id: 24118, goods_name: '蛋糕', currency: diamond, goods_price: 15, goods_reward: 24008, goods_icon: 'art://item-cake' },
];
