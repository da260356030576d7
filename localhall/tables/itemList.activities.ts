import type { TableRows } from '../resources.ts';
import { FESTIVAL_TASKS } from './systemUI.activities.ts';

/** Items that only activities give. */
export const itemList: TableRows<'itemList'>['rows'] = [
  {
    itemId: 37,
    itemName: '灯会令',
    itemUnit: '枚',
    itemIcon: 'art://item-festival',
    itemType: 11,
    showType: 1,
    labelType: 2,
    useType: 1,
    // Opens the page of the activity center that contains the shop.
    effectType: 1,
    effectParameter: FESTIVAL_TASKS,
    itemDes: '可在灯会商店兑换奖品',
    getInfo: '完成花灯节任务获得',
  },
];
