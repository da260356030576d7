import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { ActMainTagType } from '../../src/core/constants/activityKinds.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { dailyPlayerData } from '../days.ts';
import { refuse } from '../handler.ts';
import { addItems } from '../handlers/bagItems.ts';
import type { Player } from '../Players.ts';
import { multiplyProps, rewardOf } from '../rewards.ts';
import { ActivityError } from '../tables/activityErrors.ts';

const { ActTypeHongyunfudai: act_type } = ActiveType;
const noExtra = { after_type: 1, after_val: 0 };

/** The bags of a day. The last one is opened by sharing, which isn't possible on every platform. */
const BAGS = [
  { reward_id: 5501, receive_type: 1, after_actions: [{ after_type: 2, after_val: 2 }] },
  { reward_id: 5502, receive_type: 1, after_actions: [noExtra] },
  { reward_id: 5503, receive_type: 2, after_actions: [noExtra, { after_type: 3, after_val: 3 }] },
];

const bagsOf = (player: Player) => dailyPlayerData(player, 'luckyBags', () => ({ step: 0, isExtraDue: false }));

export const activities: LocalActivity[] = [
  { act_id: 2081, act_type, act_name: '鸿运福袋', scenes: [30], page: ActMainTagType.Welfare },
];

export const kinds: ActivityKinds = {
  [act_type]: {
    data: (player) => ({ bag_list: BAGS, receive_step: bagsOf(player).step }),
    claimable: (player) => Number(bagsOf(player).step < BAGS.length),
    isOver: (player) => bagsOf(player).step >= BAGS.length,
    claim: (hall, player, { after_id = 0, take_type = 0 }) => {
      const bags = bagsOf(player);
      const bag = BAGS[bags.step - (after_id ? 1 : 0)];
      const offer = bag?.after_actions.find(({ after_type }) => after_type > 1);
      const isDue = after_id ? bags.isExtraDue && offer?.after_type === after_id : bag?.receive_type === take_type;
      if (!bag || !isDue) return refuse(ActivityError.NOTHING_TO_CLAIM);
      const reward_new = after_id ? multiplyProps(rewardOf(bag.reward_id), offer!.after_val) : rewardOf(bag.reward_id);
      bags.isExtraDue = !after_id && !!offer;
      if (!after_id) bags.step++;
      addItems(hall, player, reward_new);
      return { reward_new };
    },
  },
};
