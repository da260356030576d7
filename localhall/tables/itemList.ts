import type { TableRows } from '../resources.ts';

/** `itemType`: 7 is a skin, 9 is used at a table, 39 gives unlimited stamina, 41 tops up coins. */
// biome-ignore format: a table
export const itemList: TableRows<'itemList'> = {
  id: 'itemId',
  rows: [
    { itemId: 1, itemName: '钻石', itemIcon: 'art://item-diamond', itemType: 1, itemDes: '可在商城购买各种道具' },
    { itemId: 2, itemName: '金币', itemIcon: 'art://item-coin', itemType: 1, itemDes: '进入金币场的凭证' },
    { itemId: 7, itemName: '锤子', itemIcon: 'art://item-hammer', itemType: 1, itemDes: '建造小镇时使用' },
    { itemId: 16, itemName: '穗贝', itemIcon: 'art://item-crystal', itemType: 1, itemDes: '进入穗贝场的凭证' },
    { itemId: 901, itemName: '加倍卡', goodsId: 301, itemUnit: '张', itemIcon: 'art://item-card-double', itemType: 9, showType: 1, labelType: 1, itemDes: '开局前使用，本局得分加倍' },
    { itemId: 902, itemName: '喇叭', itemUnit: '个', itemIcon: 'art://item-megaphone', itemType: 1, showType: 1, labelType: 1, itemDes: '庙会上的小喇叭，留作纪念' },
    { itemId: 903, itemName: '房卡', itemUnit: '张', itemIcon: 'art://item-room-card', itemType: 1, showType: 1, labelType: 1, itemDes: '好友房免费开放，房卡留作纪念' },
    { itemId: 904, itemName: '福券', itemUnit: '张', itemIcon: 'art://item-ticket', itemType: 1, showType: 1, labelType: 2, itemDes: '可用来报名门票赛' },
    { itemId: 905, itemName: '金币补给', itemUnit: '份', itemIcon: 'art://item-coin-pile', itemType: 41, effectParameter: 5000, showType: 1, labelType: 4, itemDes: '金币不足5000时自动补足' },
    { itemId: 911, itemName: '玄武钥匙', itemUnit: '把', itemIcon: 'art://item-key', itemType: 1, showType: 1, labelType: 1, itemDes: '集齐可开启玄武宝藏' },
    { itemId: 3008, itemName: '七日无限体力', itemIcon: 'art://item-energy-unlimited', itemType: 39, duringTime: 7 * 24 * 3600, showType: 1, labelType: 4, itemDes: '有效期内游戏不消耗体力' },
    { itemId: 20002, itemName: '灯笼头像框', itemIcon: 'art://frame-lantern', itemType: 7, effectParameter: 2000002, itemDes: '挂上灯笼，好运相随' },
    { itemId: 20003, itemName: '翠竹头像框', itemIcon: 'art://frame-bamboo', itemType: 7, effectParameter: 2000003, itemDes: '竹报平安' },
    { itemId: 20004, itemName: '金冠头像框', itemIcon: 'art://frame-crown', itemType: 7, effectParameter: 2000004, itemDes: '王者风范' },
    { itemId: 20101, itemName: '雀坛新秀', itemIcon: 'art://item-medal-bronze', itemType: 7, effectParameter: 1700001, itemDes: '初入牌坛的称号' },
    { itemId: 20201, itemName: '碧海桌布', itemIcon: 'style://desk-sea', itemType: 7, effectParameter: 6000002, itemDes: '换一种心情打牌' },
    { itemId: 20202, itemName: '胭脂桌布', itemIcon: 'style://desk-rouge', itemType: 7, effectParameter: 6000003, itemDes: '换一种心情打牌' },
    { itemId: 20203, itemName: '青竹桌布', itemIcon: 'style://desk-bamboo', itemType: 7, effectParameter: 6000004, itemDes: '换一种心情打牌' },
    { itemId: 20204, itemName: '青花牌背', itemIcon: 'style://back-porcelain', itemType: 7, effectParameter: 7000002, itemDes: '换一种心情打牌' },
    { itemId: 20205, itemName: '朱砂牌背', itemIcon: 'style://back-cinnabar', itemType: 7, effectParameter: 7000003, itemDes: '换一种心情打牌' },
    { itemId: 20206, itemName: '鎏金牌背', itemIcon: 'style://back-gold', itemType: 7, effectParameter: 7000004, itemDes: '换一种心情打牌' },
  ],
};
