import type { TableRows } from '../resources.ts';

/**
 * The last rank in each group of ranks that get the same reward. The make-ten game has no reward for the last group.
 */
export const BANDS = [1, 2, 3, 10, 50, 100];
const TITLES = ['第1名', '第2名', '第3名', '第4-10名', '第11-50名'];
/** Coins for first place, by kind of ranking. */
const TOP_REWARDS = [0, 100_000, 50_000, 50_000];

/** Rewards for the rankings of the make-ten game. `rankType` 1 is the season, 2 are the points, and 3 is the time. */
export const RankrewardConfig: TableRows<'RankrewardConfig'> = {
  id: 'id',
  rows: [1, 2, 3].flatMap((rankType) =>
    TITLES.map((rank_title, at) => ({
      id: 10 * rankType + at,
      rankType,
      rank_title,
      itemId: at < 3 ? [2, 3002, 3029] : [2, 3002],
      itemCount: [TOP_REWARDS[rankType]! / 2 ** at, 50 - 10 * at, 5 - at],
    })),
  ),
};
