import { PROP } from '../../src/puzzles/maketen/rules/tiles.ts';
import type { TableRows } from '../resources.ts';

/** The prop tile that each item adds to the endless make-ten game. */
export const PROP_ITEMS: Record<number, number | undefined> = { 3041: PROP.double, 3042: PROP.delay, 3043: PROP.bomb };

const commonFields = { itemUnit: '个', itemType: 1, showType: 1, labelType: 1 };

// biome-ignore format: a table
export const itemList: TableRows<'itemList'>['rows'] = [
  { itemId: 3041, ...commonFields, itemName: '双倍牌', itemIcon: 'art://tiles/tile-60', itemDes: '凑十无尽模式：牌堆中多四张双倍牌，消除后一段时间得分翻倍' },
  { itemId: 3042, ...commonFields, itemName: '延时牌', itemIcon: 'art://tiles/tile-61', itemDes: '凑十无尽模式：牌堆中多四张延时牌，消除后连击时间更长' },
  { itemId: 3043, ...commonFields, itemName: '炸弹牌', itemIcon: 'art://tiles/tile-62', itemDes: '凑十无尽模式：牌堆中多四张炸弹牌，消除时炸掉周围的牌' },
];
