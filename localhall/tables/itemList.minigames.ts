import type { TableRows } from '../resources.ts';

const item = (itemId: number, itemName: string, icon: string, itemUnit: string, itemDes: string, getInfo: string) => ({
  itemId,
  itemName,
  itemUnit,
  itemIcon: `art://item-${icon}`,
  itemType: 1,
  showType: 1,
  labelType: 2,
  itemDes,
  getInfo,
});

/** Items that are only used in mini games. */
export const itemList: TableRows<'itemList'>['rows'] = [
  item(25, '寻宝币', 'board-coin', '枚', '可在寻宝商店兑换道具', '完成寻宝任务获得'),
  item(11101, '拼图碎片', 'puzzle', '片', '用于揭开奇遇拼图', '每完成一局对局获得1片'),
  item(11102, '骰子', 'die', '个', '掷骰寻宝，点数随机', '完成寻宝任务获得'),
  item(11103, '黄金骰子', 'die-gold', '个', '掷骰寻宝，点数自选', '在寻宝商店兑换'),
];
