/*
 * Lists the prizes of exchange page 101, each made from shared fields plus its own id, picture,
 * item and price. It exports a plain array of rows, not a table with an `id` key, and takes only a
 * type from `awardList.ts`, so it doesn't load that module at run time.
 */
import { PrizeType } from '../../src/hall/shop/exchange/awards.ts';
import type { Award } from './awardList.ts';

/**
 * Rows spread these fields first, so what they write afterwards wins: prize 10106 raises
 * `personal_limit` from 1 to 20 and sets its type to 1, while 10107 uses 0 with type 4. The other
 * eight keep the limit of 1.
 */
const commonFields = {
  page_id: 101,
  prize_type: PrizeType.VIRTUAL,
  item_num: 1,
  cost_item_id: 10042,
  global_limit_type: 4,
  personal_limit: 1,
  personal_limit_type: 0,
};

/**
 * Prizes in exchange for fragments, which players get in the prize draw for skins. The first one is the special prize.
 */
// biome-ignore format: a table
export const awardList: Award[] = [
  { ...commonFields, prize_id: 10101, prize_name: '紫藤桌布', prize_icon: 'style://desk-wisteria', item_id: 20911, cost_item_num: 400 },
  { ...commonFields, prize_id: 10102, prize_name: '金冠头像框', prize_icon: 'art://frame-crown', item_id: 20004, cost_item_num: 240 },
  { ...commonFields, prize_id: 10103, prize_name: '灯市场景', prize_icon: 'art://scene-lantern-round', item_id: 20401, cost_item_num: 180 },
  { ...commonFields, prize_id: 10104, prize_name: '鎏金牌背', prize_icon: 'style://back-gold', item_id: 20206, cost_item_num: 180 },
  { ...commonFields, prize_id: 10105, prize_name: '朱砂牌背', prize_icon: 'style://back-cinnabar', item_id: 20205, cost_item_num: 60 },
  { ...commonFields, prize_id: 10108, prize_name: '青竹桌布', prize_icon: 'style://desk-bamboo', item_id: 20203, cost_item_num: 200 },
  { ...commonFields, prize_id: 10109, prize_name: '翠竹头像框', prize_icon: 'art://frame-bamboo', item_id: 20003, cost_item_num: 80 },
  { ...commonFields, prize_id: 10110, prize_name: '川妹子语音', prize_icon: 'art://face-06', item_id: 20301, cost_item_num: 120 },
  { ...commonFields, prize_id: 10106, prize_name: '召唤令', prize_icon: 'art://item-summon', item_id: 10041, cost_item_num: 10, personal_limit: 20, personal_limit_type: 1 },
  { ...commonFields, prize_id: 10107, prize_name: '加倍卡', prize_icon: 'art://item-card-double', item_id: 901, cost_item_num: 3, personal_limit: 0, personal_limit_type: 4 },
];
