import type { TableRows } from '../resources.ts';
import { DICE_BOARD, JIGSAW } from './systemUI.activities.ts';

const item = (itemId: number, itemName: string, icon: string, itemUnit: string, itemDes: string, getInfo: string) => ({
  itemId,
  itemName,
  itemUnit,
  itemIcon: `art://item-${icon}`,
  itemType: 11,
  useType: 1,
  showType: 1,
  labelType: 2,
  effectType: 1,
  itemDes,
  getInfo,
});

/** Items that are only used in mini games. Using one in the bag opens its game. */
// biome-ignore format: a table
export const itemList: TableRows<'itemList'>['rows'] = [
  { ...item(25, '寻宝币', 'board-coin', '枚', '可在寻宝商店兑换道具', '完成寻宝任务获得'), effectParameter: DICE_BOARD },
  { ...item(11101, '拼图碎片', 'puzzle', '片', '用于揭开奇遇拼图', '每完成一局对局获得1片'), effectParameter: JIGSAW },
  { ...item(11102, '骰子', 'die', '个', '掷骰寻宝，点数随机', '完成寻宝任务获得'), effectParameter: DICE_BOARD },
  { ...item(11103, '黄金骰子', 'die-gold', '个', '掷骰寻宝，点数自选', '在寻宝商店兑换'), effectParameter: DICE_BOARD },
];
