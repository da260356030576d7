import type { TableRows } from '../resources.ts';

/** The ranks that players reach with achievement points, and their rewards. */
export const achieveRank: TableRows<'achieveRank'> = {
  id: 'id',
  rows: [
    { id: 1, rankPoint: 10, rankIcon: 'art://item-medal-bronze', rankName: '青铜成就', itemId: [2], itemCount: [5000] },
    { id: 2, rankPoint: 50, rankIcon: 'art://item-medal-silver', rankName: '白银成就', itemId: [901], itemCount: [5] },
    { id: 3, rankPoint: 150, rankIcon: 'art://item-medal-gold', rankName: '黄金成就', itemId: [1], itemCount: [50] },
    { id: 4, rankPoint: 400, rankIcon: 'art://game-trophy', rankName: '传奇成就', itemId: [20004], itemCount: [1] },
  ],
};
