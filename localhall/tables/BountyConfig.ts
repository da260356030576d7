import type { TableRows } from '../resources.ts';
import { mergeProps, propsOf } from '../rewards.ts';
import { Bountyreward } from './Bountyreward.ts';
import { rewardConfig } from './rewardConfig.passes.ts';

const CARD_GIFT = 9822;

const levelRewards = mergeProps(Bountyreward.rows.flatMap(({ high_gift, high_num }) => propsOf(high_gift, high_num)));
const cardGift = rewardConfig.find(({ reward_id }) => reward_id === CARD_GIFT)!;

/**
 * The seasons of the bounty pass. `shop_id` lists the goods that unlock the paid rewards (`reward_show1`) and also give
 * the items in `reward_show2` at once.
 */
export const BountyConfig: TableRows<'BountyConfig'> = {
  id: 'id',
  rows: [
    {
      id: 1,
      shop_id: [9821, 9822],
      reward_show1: levelRewards.map(({ prop_id }) => prop_id),
      reward_num1: levelRewards.map(({ prop_num }) => prop_num),
      reward_show2: cardGift.prop_ids,
      reward_num2: cardGift.prop_nums,
    },
  ],
};
