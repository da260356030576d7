import type { TableRows } from '../resources.ts';
import { CARDS, townCards } from './card.ts';

/** The row id of `rewardConfig` for the first medal's reward. */
export const FIRST_MEDAL_REWARD = 23101;

const MEDALS = [
  ['喵星掌柜', 'rank-1-bronze'],
  ['街坊邻居', 'rank-2-silver'],
  ['四季花事', 'rank-3-gold'],
  ['风林火山', 'rank-4-platinum'],
  ['元宵灯会', 'rank-5-diamond'],
  ['牌坛传说', 'rank-7-king'],
] as const;

/** Medals, each for a complete set of cards. */
export const medal: TableRows<'medal'> = {
  id: 'Id',
  rows: MEDALS.map(([name, picture], at) => ({
    Id: at + 1,
    name,
    cards: townCards.filter((card) => card.medal === at + 1).map(({ Id }) => Id),
    condition: CARDS[at]![0],
    res: `art://${picture}`,
    reward: FIRST_MEDAL_REWARD + at,
  })),
};
