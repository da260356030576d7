import { ShopCurrency } from '../../src/core/constants/shopGoods.ts';
import type { Goods } from './shopGoods.ts';

const { diamond, money } = ShopCurrency;
/** Goods that make the player a member of a streamer's club for thirty days. They contain no items. */
const card = { shop_id: 0, goods_type: 2, goods_reward: 0, goods_nums: 0 };

export const shopGoods: Goods[] = [
  { ...card, goods_id: 25101, goods_name: '清风粉丝灯牌', currency: money, goods_price: 600 },
  { ...card, goods_id: 25102, goods_name: '小满粉丝灯牌', currency: diamond, goods_price: 60 },
  { ...card, goods_id: 25103, goods_name: '南山粉丝灯牌', currency: diamond, goods_price: 120 },
  { ...card, goods_id: 25104, goods_name: '月牙儿粉丝灯牌', currency: diamond, goods_price: 60 },
  { ...card, goods_id: 25105, goods_name: '灯市粉丝灯牌', currency: diamond, goods_price: 30 },
];
