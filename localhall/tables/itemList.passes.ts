import type { TableRows } from '../resources.ts';

/** The coin of the season pass, and its experience, which is never kept in the bag. */
export const itemList: TableRows<'itemList'>['rows'] = [
  {
    itemId: 21,
    itemName: '雀神币',
    itemUnit: '枚',
    itemIcon: 'art://item-pass-coin',
    itemType: 1,
    showType: 1,
    labelType: 2,
    itemDes: '可在雀神令的等级商店兑换商品',
  },
  { itemId: 9898, itemName: '雀神令经验', itemIcon: 'art://item-experience', itemType: 98, itemDes: '提升雀神令等级' },
];
