/*
 * Supplies the items of the town: pet supplies, tools for visiting other towns, and cards. Card
 * items are generated, first one for each star level and then one for each entry of `townCards`,
 * whose `Id` becomes the `itemId`. Card ids must therefore not clash with other items.
 */
import type { TableRows } from '../resources.ts';
import { townCards } from './card.ts';

/**
 * Only the written-out rows use this. Star cards take ids 11994 to 11998: three stars give 11994 +
 * 3 - 1 = 11996.
 */
const bag = { itemType: 1, showType: 1, labelType: 1 };
/** The first of five items that stand for cards of one to five stars. */
const FIRST_STARS = 11994;

// biome-ignore format: a table
export const itemList: TableRows<'itemList'>['rows'] = [
  { ...bag, itemId: 8, itemName: '能量瓶', itemUnit: '瓶', itemIcon: 'art://item-energy', itemDes: '为小镇宠物补充能量', goodsId: 23101 },
  { ...bag, itemId: 9, itemName: '宠物经验', itemUnit: '份', itemIcon: 'art://item-exp-star', itemDes: '让小镇宠物快快长大', goodsId: 23102 },
  { ...bag, itemId: 10, itemName: '攻击导弹', itemUnit: '枚', itemIcon: 'art://item-missile', itemDes: '到别人的小镇拆一座房子' },
  { ...bag, itemId: 11, itemName: '突袭炸弹', itemUnit: '枚', itemIcon: 'art://item-bomb', itemDes: '到别人的小镇抢锤子' },
  { ...bag, itemId: 12, itemName: '牌盒钥匙', itemUnit: '把', itemIcon: 'art://item-key', itemDes: '打开小镇卡牌商店里的牌盒' },
  { ...bag, itemId: 13, itemName: '赖子卡', itemUnit: '张', itemIcon: 'art://item-wild-card', itemDes: '可兑换一张缺少的小镇卡牌' },
  ...[1, 2, 3, 4, 5].map((stars) => ({ itemId: FIRST_STARS + stars - 1, itemName: `${stars}星卡牌`, itemUnit: '张', itemIcon: `town_card://${stars}`, itemType: 1, itemDes: '集齐一套可领取勋章奖励' })),
  ...townCards.map(({ Id, name, icon }) => ({ itemId: Id, itemName: name, itemUnit: '张', itemIcon: `art://${icon}`, itemType: 1, itemDes: '小镇卡牌' })),
];
