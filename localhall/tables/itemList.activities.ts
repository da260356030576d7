import type { TableRows } from '../resources.ts';

/** Items that only activities give. */
export const itemList: TableRows<'itemList'>['rows'] = [
  {
    itemId: 37,
    itemName: '灯会令',
    itemUnit: '枚',
    itemIcon: 'art://item-festival',
    itemType: 1,
    showType: 1,
    labelType: 2,
    itemDes: '可在灯会商店兑换奖品',
    getInfo: '完成花灯节任务获得',
  },
];
