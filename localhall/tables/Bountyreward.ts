import { COINS, DIAMONDS, DOUBLE_CARD, MEGAPHONE } from '../items.ts';
import type { TableRows } from '../resources.ts';

/** The item that gives the portrait frame 金冠. */
const CROWN = 20004;

type Row = TableRows<'Bountyreward'>['rows'][number];

const LEVEL_COUNT = 20;

/** The free reward of a level. No level lacks one, because the client asks players to claim rewards at each new level. */
function freeRewardOf(level: number): Partial<Row> {
  if (level % 4 === 3) return { normal_gift: [DOUBLE_CARD], normal_num: [1] };
  return { normal_gift: [COINS], normal_num: [1000 * level] };
}

const isHighlighted = (level: number) => level % 5 === 0;

/**
 * The reward of a level for players who have bought the pass. Highlighted levels give more, and some levels give
 * nothing.
 */
function paidRewardOf(level: number): Partial<Row> {
  if (level === LEVEL_COUNT) return { high_gift: [CROWN], high_num: [1] };
  if (isHighlighted(level)) return { high_gift: [DIAMONDS, DOUBLE_CARD], high_num: [10 * level, 3] };
  if (level % 7 === 6) return {};
  if (level % 2) return { high_gift: [COINS], high_num: [4000 * level] };
  return { high_gift: [MEGAPHONE], high_num: [2] };
}

/** The levels of the bounty pass. */
export const Bountyreward: TableRows<'Bountyreward'> = {
  id: 'id',
  rows: Array.from({ length: LEVEL_COUNT }, (_, index) => {
    const level = index + 1;
    return {
      id: level,
      bounty_lv: level,
      if_highlight: Number(isHighlighted(level)),
      ...freeRewardOf(level),
      ...paidRewardOf(level),
    };
  }),
};
