/*
 * Builds the rows for skins that a player can own: chat bubbles, effects, tile glows, hall
 * backgrounds and titles. Each row goes through `dress`, which fills in the fields that they share
 * and adds a duration only for temporary skins. A skin that exists in both forms has two rows with
 * different item ids but the same `effectParameter`, as with 20523 and 20524, so that parameter
 * can't serve as a unique key.
 */
import type { TableRows } from '../resources.ts';

/**
 * When `days` is 0, the spread gets 0 and adds no properties, so a permanent item has neither
 * `duringType` nor `duringTime`. With 7, as for 20524, the row gains `duringType: 2` and
 * `duringTime: 7`. `days` comes last because of its default: permanent rows simply leave it out.
 */
const dress = (
  itemId: number,
  itemName: string,
  effectParameter: number,
  itemIcon: string,
  itemDes: string,
  days = 0,
) => ({
  itemId,
  itemName,
  itemIcon,
  itemType: 7,
  effectParameter,
  itemDes,
  ...(days && { duringType: 2, duringTime: days }),
});

/** Items that grant skins, permanently or for some days. */
// biome-ignore format: a table
export const itemList: TableRows<'itemList'>['rows'] = [
  dress(20501, '灯笼聊天框', 2120002, 'art://chat-bubble-lantern', '说话也喜气洋洋'),
  dress(20502, '竹影聊天框', 2120003, 'art://chat-bubble-bamboo', '竹影婆娑，言语清雅'),
  dress(20503, '星夜聊天框', 2120004, 'art://chat-bubble-night', '把悄悄话写在夜空里'),
  dress(20511, '落花特效', 3000002, 'art://scene-petal', '碰杠胡时落英缤纷'),
  dress(20512, '金光特效', 3000003, 'art://light-rays', '碰杠胡时金光四射'),
  dress(20521, '清风特效', 8000002, 'art://element-wind', '胡牌时清风拂面'),
  dress(20522, '碧波特效', 8000003, 'art://scene-lotus', '胡牌时碧波生莲'),
  dress(20523, '烈焰特效', 8000004, 'art://element-fire', '胡牌时烈焰腾空'),
  dress(20524, '烈焰特效', 8000004, 'art://element-fire', '胡牌时烈焰腾空', 7),
  dress(20561, '春桃特效', 8000005, 'art://scene-tree-blossom', '胡牌时桃花纷飞'),
  dress(20562, '地火特效', 8000006, 'art://flame-small', '胡牌时地火升腾'),
  dress(20563, '天雷特效', 8000007, 'art://item-energy', '胡牌时天雷滚滚'),
  dress(20564, '无影脚特效', 8000008, 'art://throw-slipper', '胡牌时一脚定乾坤'),
  dress(20565, '轩辕剑特效', 8000009, 'art://win-sword', '胡牌时神剑出鞘'),
  dress(20566, '神掌特效', 8000010, 'art://win-palm', '胡牌时神掌天降'),
  dress(20567, '机甲特效', 8000011, 'art://pet-robot', '胡牌时机甲助阵'),
  dress(20568, '南瓜灯特效', 8000012, 'art://win-pumpkin', '胡牌时南瓜灯亮'),
  dress(20569, '祥龙特效', 8000013, 'art://beast-dragon', '胡牌时祥龙献瑞'),
  dress(20531, '流火光效', 13000002, 'style://light-fire', '打出的牌带着火光'),
  dress(20532, '冰晶光效', 13000003, 'style://light-ice', '打出的牌泛着寒光'),
  dress(20571, '流翠光效', 13000004, 'style://light-jade', '打出的牌泛着翠光'),
  dress(20572, '紫霞光效', 13000005, 'style://light-violet', '打出的牌披着紫霞'),
  dress(20573, '桃红光效', 13000006, 'style://light-rose', '打出的牌映着桃红'),
  dress(20574, '琥珀光效', 13000007, 'style://light-amber', '打出的牌暖如琥珀'),
  dress(20575, '月华光效', 13000008, 'style://light-moon', '打出的牌洒满月光'),
  dress(20541, '竹林', 800002, 'resources://bigImg/hall-bamboo-day', '风过竹林，茶香满座'),
  dress(20542, '雪镇', 800003, 'resources://bigImg/hall-snow-day', '围炉听雪，打牌正好'),
  dress(20543, '竹林', 800002, 'resources://bigImg/hall-bamboo-day', '风过竹林，茶香满座', 3),
  dress(20551, '百战老将', 1700002, 'art://item-medal-silver', '百战不殆的称号'),
  dress(20552, '雀坛名宿', 1700003, 'art://item-medal-gold', '常胜之人的称号'),
];
