import { formatItemNum } from '../../core/tools/numbers.ts';
import type { Prop } from '../../core/wire/Prop.ts';
import { rewardOf } from '../player/items.ts';

/** What a place wins, as lists of places tell it: in units from 10,000 on, and a single item without a number. */
export const prizesOf = (rewardId: number): Prop[] =>
  rewardOf(rewardId).map(({ prop_id, prop_num }) => ({
    prop_id,
    prop_num: Number(prop_num) > 1 ? formatItemNum(prop_id, prop_num, 2, 2) : '',
  }));
