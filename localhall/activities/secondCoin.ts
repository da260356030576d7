import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { refuse } from '../handler.ts';
import { reward } from '../handlers/bagItems.ts';
import { own, type Player } from '../Players.ts';
import { rewardOf } from '../rewards.ts';
import { ActivityError } from '../tables/activityErrors.ts';

const { ActTypeSecondCoin: act_type } = ActiveType;
const GIFT = 421;

const keptOf = (player: Player) => own(player, 'secondCoin', () => ({ isClaimed: false }));

export const activities: LocalActivity[] = [{ act_id: 1091, act_type, act_name: '体验金', scenes: [3, 42, 43] }];

export const kinds: ActivityKinds = {
  [act_type]: {
    data: (player) => ({
      status: keptOf(player).isClaimed ? 2 : 1,
      trigger_room_list: [{ room_id: 1001, recommend_room_id: 1101 }],
      gift_id: GIFT,
    }),
    claim: (hall, player) => {
      const kept = keptOf(player);
      if (kept.isClaimed) return refuse(ActivityError.NOTHING_TO_CLAIM);
      kept.isClaimed = true;
      reward(hall, player, rewardOf(GIFT));
      return {};
    },
  },
};
