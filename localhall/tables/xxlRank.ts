import type { TableRows } from '../resources.ts';

const TITLES = ['第1名', '第2名', '第3名', '第4-10名', '第11-50名', '第51-100名'];
const COINS = [50_000, 30_000, 20_000, 10_000, 5000, 2000];
const DIAMONDS = [100, 60, 30];

/** The rewards for the elimination game's rankings by points (2) and by time (3). */
export const xxlRank: TableRows<'xxlRank'> = {
  id: 'id',
  rows: [2, 3].flatMap((rankType) =>
    TITLES.map((rank_title, at) => ({
      id: 10 * rankType + at,
      rankType,
      rank_title,
      itemId: DIAMONDS[at] ? [2, 1] : [2],
      itemCount: DIAMONDS[at] ? [COINS[at]!, DIAMONDS[at]] : [COINS[at]!],
    })),
  ),
};
