import { formatItemNum } from '../../core/tools/numbers.ts';
import type { Prop } from '../../core/wire/Prop.ts';
import { rewardOf } from '../player/items.ts';

/**
 * Returns the prizes for a place in a tournament as lists show them: numbers are abbreviated from 10,000 on, and left
 * out for a single item.
 */
export const prizesOf = (rewardId: number): Prop[] =>
  rewardOf(rewardId).map(({ prop_id, prop_num }) => ({
    prop_id,
    prop_num: Number(prop_num) > 1 ? formatItemNum(prop_id, prop_num, 2, 2) : '',
  }));
