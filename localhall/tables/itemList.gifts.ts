/*
 * Supplies items whose effect lasts for a set time. The cards that top up a balance hold the
 * validity in `duringTime`, but the weekly and monthly cards 954 and 955 hold it in `timeValue`,
 * together with `timeType` 1. The two fields can't be swapped between these rows.
 */
import type { TableRows } from '../resources.ts';

/**
 * In seconds: 86,400. So `7 * DAY` is 604,800 and `30 * DAY` is 2,592,000.
 */
const DAY = 24 * 3600;

/** Items that refill a balance automatically when it runs low, and cards that are valid for a limited time. */
// biome-ignore format: a table
export const itemList: TableRows<'itemList'>['rows'] = [
  { itemId: 110, itemName: '加倍周卡', itemUnit: '张', itemIcon: 'art://item-card-double', itemType: 9, duringTime: 7 * DAY, showType: 1, labelType: 1, itemDes: '七日内在新手场和中级场免费加倍' },
  { itemId: 951, itemName: '金币畅玩卡', itemUnit: '次', itemIcon: 'art://item-coin-pile', itemType: 41, effectParameter: 20_000, duringTime: DAY, timeValue: 5, showType: 1, labelType: 4, itemDes: '金币不足时自动补足，24小时内有效' },
  { itemId: 952, itemName: '金币周畅玩卡', itemUnit: '次', itemIcon: 'art://item-coin-some', itemType: 41, effectParameter: 50_000, duringTime: 7 * DAY, timeValue: 10, showType: 1, labelType: 4, itemDes: '金币不足时自动补足，七日有效' },
  { itemId: 953, itemName: '穗贝畅玩卡', itemUnit: '次', itemIcon: 'art://item-crystal-pile', itemType: 42, effectParameter: 300, duringTime: DAY, timeValue: 5, showType: 1, labelType: 4, itemDes: '穗贝不足时自动补足，24小时内有效' },
  { itemId: 954, itemName: '周卡', itemUnit: '张', itemIcon: 'art://item-week-card', itemType: 99, timeType: 1, timeValue: 7 * DAY },
  { itemId: 955, itemName: '月卡', itemUnit: '张', itemIcon: 'art://item-month-card', itemType: 99, timeType: 1, timeValue: 30 * DAY },
];
