/*
 * Supplies skin items for the shop, each pointing to an `itemDress` row through `effectParameter`.
 */
import type { TableRows } from '../resources.ts';

/**
 * Item 20007 grants the same frame as 20002, but adds a `duringTime` of 7, not a count of seconds.
 */
const dress = (itemId: number, itemName: string, effectParameter: number, icon: string, itemDes: string) => ({
  itemId,
  itemName,
  itemIcon: `art://${icon}`,
  itemType: 7,
  effectParameter,
  itemDes,
});

/** Skins that the shop sells. */
export const itemList: TableRows<'itemList'>['rows'] = [
  {
    ...dress(20007, '灯笼头像框', 2000002, 'frame-lantern', '挂上灯笼，好运相随'),
    duringType: 2,
    duringTime: 7,
  },
  dress(20301, '川妹子', 700101, 'face-06', '用四川话报牌'),
  dress(20401, '灯市', 800001, 'scene-lantern-round', '把大厅搬到灯市里'),
];
