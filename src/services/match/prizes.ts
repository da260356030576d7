import { formatItemNum } from '../../core/tools/numbers.ts';
import type { Prop } from '../../core/wire/Prop.ts';
import { rewardOf } from '../player/items.ts';

/**
 * Returns the prizes for a place as lists show them: abbreviated from 10,000 on, and without a number for a single
 * item.
 */
export const prizesOf = (rewardId: number): Prop[] =>
  rewardOf(rewardId).map(({ prop_id, prop_num }) => ({
    prop_id,
    prop_num: Number(prop_num) > 1 ? formatItemNum(prop_id, prop_num, 2, 2) : '',
  }));
