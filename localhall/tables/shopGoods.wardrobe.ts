/*
 * Fills the Makeup page with chat bubbles, effects, lights and hall scenes. The rows have no
 * `goods_type`, so each `goods_reward` is the item itself. A skin with several prices has a row
 * for each: goods 439 and 440 both give item 20523, for 380 diamonds or for 1800 in money. Rows
 * are grouped by kind and not by id, and the ids from 431 to 459 are all taken, so a new skin
 * needs an id outside that range.
 */
import { ShopCurrency, ShopType } from '../../src/core/constants/shopGoods.ts';
import type { Goods } from './shopGoods.ts';

/**
 * An equal name doesn't mean an equal item. Goods 438, for coins, have the name and icon of 439
 * but give item 20524 instead of 20523, and the two bamboo halls 443 and 444 give 20543 and 20541.
 * Compare `goods_reward` before changing or merging such rows. Two rows have the price 0 for
 * different reasons: 436 is free, while the currency of 442 is `activity`, and its text tells
 * players that it comes from a limited-time activity.
 */
const { free, diamond, coin, activity, money } = ShopCurrency;
/**
 * Spread first in every row, so a row could replace either field by naming it again, though none
 * does. Moving all these skins to another page therefore takes one change here, but the skins of
 * the other tables that use `ShopType.Makeup` would stay behind.
 */
const inShop = { shop_id: ShopType.Makeup, goods_nums: 1 };

/** Skins, some at several prices. */
// biome-ignore format: a table
export const shopGoods: Goods[] = [
  { ...inShop, goods_id: 431, currency: coin, goods_price: 20000, goods_name: '灯笼聊天框', goods_reward: 20501, goods_icon: 'art://chat-bubble-lantern' },
  { ...inShop, goods_id: 432, currency: diamond, goods_price: 120, goods_name: '竹影聊天框', goods_reward: 20502, goods_icon: 'art://chat-bubble-bamboo' },
  { ...inShop, goods_id: 433, currency: diamond, goods_price: 380, goods_name: '星夜聊天框', goods_reward: 20503, goods_icon: 'art://chat-bubble-night' },
  { ...inShop, goods_id: 434, currency: diamond, goods_price: 188, goods_name: '落花特效', goods_reward: 20511, goods_icon: 'art://scene-petal' },
  { ...inShop, goods_id: 435, currency: diamond, goods_price: 588, goods_name: '金光特效', goods_reward: 20512, goods_icon: 'art://light-rays' },
  { ...inShop, goods_id: 436, currency: free, goods_price: 0, goods_name: '清风特效', goods_reward: 20521, goods_icon: 'art://element-wind' },
  { ...inShop, goods_id: 437, currency: coin, goods_price: 50000, goods_name: '碧波特效', goods_reward: 20522, goods_icon: 'art://scene-lotus' },
  { ...inShop, goods_id: 438, currency: coin, goods_price: 30000, goods_name: '烈焰特效', goods_info: '胡牌时烈焰腾空', goods_reward: 20524, goods_icon: 'art://element-fire' },
  { ...inShop, goods_id: 439, currency: diamond, goods_price: 380, goods_name: '烈焰特效', goods_info: '胡牌时烈焰腾空', goods_reward: 20523, goods_icon: 'art://element-fire' },
  { ...inShop, goods_id: 440, currency: money, goods_price: 1800, goods_name: '烈焰特效', goods_info: '胡牌时烈焰腾空', goods_reward: 20523, goods_icon: 'art://element-fire' },
  { ...inShop, goods_id: 446, currency: diamond, goods_price: 188, goods_name: '春桃特效', goods_reward: 20561, goods_icon: 'art://scene-tree-blossom' },
  { ...inShop, goods_id: 447, currency: diamond, goods_price: 188, goods_name: '地火特效', goods_reward: 20562, goods_icon: 'art://flame-small' },
  { ...inShop, goods_id: 448, currency: diamond, goods_price: 288, goods_name: '天雷特效', goods_reward: 20563, goods_icon: 'art://item-energy' },
  { ...inShop, goods_id: 449, currency: diamond, goods_price: 288, goods_name: '无影脚特效', goods_reward: 20564, goods_icon: 'art://throw-slipper' },
  { ...inShop, goods_id: 450, currency: diamond, goods_price: 588, goods_name: '轩辕剑特效', goods_reward: 20565, goods_icon: 'art://win-sword' },
  { ...inShop, goods_id: 451, currency: diamond, goods_price: 588, goods_name: '神掌特效', goods_reward: 20566, goods_icon: 'art://win-palm' },
  { ...inShop, goods_id: 452, currency: diamond, goods_price: 688, goods_name: '机甲特效', goods_reward: 20567, goods_icon: 'art://pet-robot' },
  { ...inShop, goods_id: 453, currency: diamond, goods_price: 288, goods_name: '南瓜灯特效', goods_reward: 20568, goods_icon: 'art://win-pumpkin' },
  { ...inShop, goods_id: 454, currency: diamond, goods_price: 688, goods_name: '祥龙特效', goods_reward: 20569, goods_icon: 'art://beast-dragon' },
  { ...inShop, goods_id: 441, currency: diamond, goods_price: 88, goods_name: '流火光效', goods_reward: 20531, goods_icon: 'style://light-fire' },
  { ...inShop, goods_id: 442, currency: activity, goods_price: 0, goods_name: '冰晶光效', goods_info: '限时活动获取', goods_reward: 20532, goods_icon: 'style://light-ice' },
  { ...inShop, goods_id: 455, currency: diamond, goods_price: 88, goods_name: '流翠光效', goods_reward: 20571, goods_icon: 'style://light-jade' },
  { ...inShop, goods_id: 456, currency: diamond, goods_price: 128, goods_name: '紫霞光效', goods_reward: 20572, goods_icon: 'style://light-violet' },
  { ...inShop, goods_id: 457, currency: diamond, goods_price: 128, goods_name: '桃红光效', goods_reward: 20573, goods_icon: 'style://light-rose' },
  { ...inShop, goods_id: 458, currency: diamond, goods_price: 88, goods_name: '琥珀光效', goods_reward: 20574, goods_icon: 'style://light-amber' },
  { ...inShop, goods_id: 459, currency: diamond, goods_price: 188, goods_name: '月华光效', goods_reward: 20575, goods_icon: 'style://light-moon' },
  { ...inShop, goods_id: 443, currency: coin, goods_price: 20000, goods_name: '竹林', goods_reward: 20543, goods_icon: 'resources://bigImg/hall-bamboo-day' },
  { ...inShop, goods_id: 444, currency: diamond, goods_price: 300, goods_name: '竹林', goods_reward: 20541, goods_icon: 'resources://bigImg/hall-bamboo-day' },
  { ...inShop, goods_id: 445, currency: diamond, goods_price: 680, goods_name: '雪镇', goods_reward: 20542, goods_icon: 'resources://bigImg/hall-snow-day' },
];
