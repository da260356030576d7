import type { TableRows } from '../resources.ts';

const FIRST_ID = 70001;

/**
 * For each medal: the street that it requires, then the cards that the player has to collect for it, with their stars
 * and pictures.
 */
export const CARDS: readonly (readonly [
  street: number,
  ...(readonly [name: string, stars: number, icon: string])[],
])[] = [
  [1, ['招手猫', 1, 'cat-greeting'], ['瞌睡猫', 1, 'cat-sleeping'], ['送礼猫', 2, 'cat-gift']],
  [1, ['迎客熊猫', 1, 'panda-greeting'], ['邻家兔', 1, 'rabbit-greeting'], ['小狐仙', 2, 'fox-happy']],
  [2, ['荷塘', 1, 'scene-lotus'], ['花枝', 2, 'scene-branch'], ['春树', 2, 'scene-tree-blossom']],
  [3, ['风', 2, 'element-wind'], ['林', 3, 'element-forest'], ['火', 3, 'element-fire'], ['山', 4, 'element-mountain']],
  [
    4,
    ['圆灯笼', 2, 'scene-lantern-round'],
    ['长灯笼', 2, 'scene-lantern-long'],
    ['庙会鼓', 3, 'stage-drum'],
    ['月亮船', 4, 'boat-moon'],
    ['龙舟', 5, 'boat-dragon-small'],
  ],
  [
    5,
    ['雀圣', 3, 'game-mahjong'],
    ['牌王', 3, 'game-doudizhu'],
    ['棋仙', 4, 'game-chess'],
    ['玄武', 4, 'beast-tortoise'],
    ['白虎', 5, 'beast-tiger'],
    ['朱雀', 5, 'beast-phoenix'],
  ],
];

/** All cards, in the order of their medals. */
export const townCards = CARDS.flatMap(([condition, ...cards], medal) =>
  cards.map(([name, star, icon]) => ({ medal: medal + 1, condition, name, star, icon })),
).map((card, at) => ({ ...card, Id: FIRST_ID + at }));

export const card: TableRows<'card'> = {
  id: 'Id',
  rows: townCards.map(({ Id, star, condition }) => ({ Id, star, condition })),
};
