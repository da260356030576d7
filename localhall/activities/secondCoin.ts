import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import type { SecondCoinData } from '../../src/hall/activities/others/secondCoin.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { coinRoomRow } from '../coinRoomRow.ts';
import { dailyPlayerData } from '../days.ts';
import { refuse } from '../handler.ts';
import { addAndShowItems } from '../handlers/bagItems.ts';
import type { Player } from '../Players.ts';
import { ClaimState, rewardOf } from '../rewards.ts';
import { ActivityError } from '../tables/activityErrors.ts';

const { ActTypeSecondCoin: act_type } = ActiveType;
const GIFT_REWARD = 421;
const TRIAL_ROOM = 1001;

/**
 * How many hands the player has played today in rooms with the same rule set as `TRIAL_ROOM`, and whether they have
 * claimed the gift.
 */
const stateOf = (player: Player) => dailyPlayerData(player, 'secondCoin', () => ({ hands: 0 }), { isClaimed: false });

const isTrialGame = (room: number) => coinRoomRow(room)?.playId === coinRoomRow(TRIAL_ROOM).playId;

export const activities: LocalActivity[] = [
  { act_id: 1091, act_type, act_name: '体验金', scenes: ['AFTER_HAND', 'LEAVING_COIN_ROOM', 'COIN_LOBBY_OPENED'] },
];

export const kinds: ActivityKinds = {
  [act_type]: {
    data: (player): SecondCoinData => {
      const { isClaimed, hands } = stateOf(player);
      return {
        status: isClaimed ? ClaimState.CLAIMED : ClaimState.CLAIMABLE,
        // Makes the window open automatically after the first hand of a day, but not after every settlement.
        trigger_room_list: [{ room_id: hands > 1 ? 0 : TRIAL_ROOM, recommend_room_id: 1101 }],
        gift_id: GIFT_REWARD,
      };
    },
    played: (_hall, player, { room }) => {
      if (isTrialGame(room)) stateOf(player).hands++;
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
