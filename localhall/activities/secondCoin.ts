import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { coinRoomRow } from '../coinRoomRow.ts';
import { dailyPlayerData } from '../days.ts';
import { refuse } from '../handler.ts';
import { addAndShowItems } from '../handlers/bagItems.ts';
import type { Player } from '../Players.ts';
import { rewardOf } from '../rewards.ts';
import { ActivityError } from '../tables/activityErrors.ts';

const { ActTypeSecondCoin: act_type } = ActiveType;
const GIFT_REWARD = 421;
const TRIAL_ROOM = 1001;

const stateOf = (player: Player) => dailyPlayerData(player, 'secondCoin', () => ({ hands: 0 }), { isClaimed: false });

export const activities: LocalActivity[] = [{ act_id: 1091, act_type, act_name: '体验金', scenes: [3, 42, 43] }];

export const kinds: ActivityKinds = {
  [act_type]: {
    data: (player) => {
      const { isClaimed, hands } = stateOf(player);
      return {
        status: isClaimed ? 2 : 1,
        // Makes the window open automatically after the first hand of a day, but not after every settlement.
        trigger_room_list: [{ room_id: hands > 1 ? 0 : TRIAL_ROOM, recommend_room_id: 1101 }],
        gift_id: GIFT_REWARD,
      };
    },
    played: (_hall, player, { room }) => {
      if (coinRoomRow(room)?.playId === coinRoomRow(TRIAL_ROOM).playId) stateOf(player).hands++;
    },
    claim: (hall, player) => {
      const state = stateOf(player);
      if (state.isClaimed) return refuse(ActivityError.NOTHING_TO_CLAIM);
      state.isClaimed = true;
      addAndShowItems(hall, player, rewardOf(GIFT_REWARD));
      return {};
    },
  },
};
