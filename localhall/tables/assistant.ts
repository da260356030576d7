/*
 * Builds one row per character by spreading the shared settings first and adding its own name,
 * pictures, quality and shop id. `showListID` picks the row of `assisEffect` with the animations,
 * so 2 leads to the panda there.
 */
import type { TableRows } from '../resources.ts';

const common = {
  maxLevel: 5,
  giveCoinsLimit: 5,
  giveCoinsCost: [100, 200, 500, 1000],
  crusadeCost: [10],
  crusadeMinCost: 20,
  stopPunish: 5,
  crusadeBonusName: ['布福袋', '竹福袋', '锦福袋', '绣福袋', '金福袋'],
  crusadeBonusPic: ['red', 'green', 'blue', 'purple', 'gold'].map((color) => `art://item-lucky-bag-${color}`),
};

/** The characters that can accompany a player. */
export const assistant: TableRows<'assistant'> = {
  id: 'assistant_id',
  rows: [
    {
      ...common,
      assistant_id: 1,
      name: '元宝',
      desc: '茶楼里长大的小猫，认得每一张牌。最爱晒太阳和数金币。',
      headShow: 'art://cat-head',
      avatar: 'art://cat-greeting',
      BodyShow: 'art://cat-greeting',
      quality: 1,
      shopID: 0,
      showListID: 1,
    },
    {
      ...common,
      assistant_id: 2,
      name: '墨竹',
      desc: '慢条斯理的熊猫茶师。牌打得不快，却很少点炮。',
      headShow: 'art://face-17',
      avatar: 'art://panda-greeting',
      BodyShow: 'art://panda-greeting',
      quality: 2,
      shopID: 24102,
      showListID: 2,
    },
    {
      ...common,
      assistant_id: 3,
      name: '金算',
      desc: '拨着算盘的小狐狸，番数算得比谁都快，大牌从不手软。',
      headShow: 'art://face-18',
      avatar: 'art://fox-greeting',
      BodyShow: 'art://fox-greeting',
      quality: 2,
      shopID: 24103,
      showListID: 3,
    },
    {
      ...common,
      assistant_id: 4,
      name: '玉灯',
      desc: '提着灯笼的玉兔，运气好得连月亮都羡慕。带多少金币出门都行。',
      headShow: 'art://face-19',
      avatar: 'art://rabbit-greeting',
      BodyShow: 'art://rabbit-greeting',
      quality: 3,
      shopID: 24104,
      showListID: 4,
    },
  ],
};
