import type { TableRows } from '../resources.ts';
import { ASSISTANT } from './systemUI.assistants.ts';

/** Using one of these items opens the window of the assistants. */
const bag = { itemType: 11, useType: 1, showType: 1, labelType: 1, effectType: 1, effectParameter: ASSISTANT };

/** Food, reading and presents for assistants. */
// biome-ignore format: a table
export const itemList: TableRows<'itemList'>['rows'] = [
  { ...bag, itemId: 24001, itemName: '牌谱', itemUnit: '本', itemIcon: 'art://item-book', itemDes: '助理读后增加20点经验值', goodsId: 24111 },
  { ...bag, itemId: 24002, itemName: '名家牌谱', itemUnit: '本', itemIcon: 'art://item-book-master', itemDes: '助理读后增加100点经验值', goodsId: 24112 },
  { ...bag, itemId: 24003, itemName: '小点心', itemUnit: '份', itemIcon: 'art://item-snack', itemDes: '助理吃后恢复20点体力', goodsId: 24113 },
  { ...bag, itemId: 24004, itemName: '提神茶', itemUnit: '杯', itemIcon: 'art://prize-teaset', itemDes: '助理喝后恢复60点体力', goodsId: 24114 },
  { ...bag, itemId: 24005, itemName: '拨浪鼓', itemUnit: '个', itemIcon: 'art://item-toy', itemDes: '增加10点亲密度，元宝最喜欢', goodsId: 24115 },
  { ...bag, itemId: 24006, itemName: '好茶', itemUnit: '罐', itemIcon: 'art://item-tea', itemDes: '增加20点亲密度，墨竹最喜欢', goodsId: 24116 },
  { ...bag, itemId: 24007, itemName: '花束', itemUnit: '束', itemIcon: 'art://item-flower', itemDes: '增加30点亲密度，金算最喜欢', goodsId: 24117 },
  { ...bag, itemId: 24008, itemName: '蛋糕', itemUnit: '个', itemIcon: 'art://item-cake', itemDes: '增加50点亲密度，玉灯最喜欢', goodsId: 24118 },
];
