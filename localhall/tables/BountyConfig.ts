import type { TableRows } from '../resources.ts';

/** Seasons of the bounty pass, with the goods that are its card and what that is praised for. */
export const BountyConfig: TableRows<'BountyConfig'> = {
  id: 'id',
  rows: [
    {
      id: 1,
      shop_id: [9821, 9822],
      reward_show1: [1, 2, 901, 902, 20004],
      reward_num1: [200, 150000, 12, 8, 1],
      reward_show2: [2, 901],
      reward_num2: [20000, 2],
    },
  ],
};
