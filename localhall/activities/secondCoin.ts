import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { ClaimState } from '../../src/core/wire/ClaimState.ts';
import type { SecondCoinData } from '../../src/hall/activities/others/secondCoin.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { coinRoomRow } from '../coinRoomRow.ts';
import { dailyPlayerData } from '../days.ts';
import { refuse } from '../handler.ts';
import { addAndShowItems } from '../handlers/bagItems.ts';
import type { Player } from '../Players.ts';
import { rewardOf } from '../rewards.ts';
import { ActivityError } from '../tables/activityErrors.ts';

const { ActTypeSecondCoin: act_type } = ActiveType;
/** The number of the activity that opens after a hand. */
const AFTER_HAND_OFFER = 1091;
const GIFT_REWARD = 421;
const TRIAL_ROOM = 1001;

/**
 * How many hands the player has played today in rooms with the same rule set as `TRIAL_ROOM`, whether they have seen the
 * offer after one of them, and whether they have claimed the gift.
 */
const stateOf = (player: Player) =>
  dailyPlayerData(player, 'secondCoin', () => ({ hands: 0, isOfferSeen: false }), { isClaimed: false });

const isTrialGame = (room: number) => coinRoomRow(room)?.playId === coinRoomRow(TRIAL_ROOM).playId;

export const activities: LocalActivity[] = [
  {
    act_id: AFTER_HAND_OFFER,
    act_type,
    act_name: '体验金',
    scenes: ['AFTER_HAND'],
    isForRoom: isTrialGame,
    // Due until the player has seen it, because players who start the next hand at once see no offers.
    isDue: (player) => {
      const { isOfferSeen, isClaimed } = stateOf(player);
      return !isOfferSeen && !isClaimed;
    },
  },
  { act_id: 1092, act_type, act_name: '体验金', scenes: ['LEAVING_COIN_ROOM', 'COIN_LOBBY_OPENED'] },
];

export const kinds: ActivityKinds = {
  [act_type]: {
    data: (player, { act_id }): SecondCoinData => {
      const state = stateOf(player);
      const isAfterHand = act_id === AFTER_HAND_OFFER;
      // The client only loads the data when it opens the offer.
      if (isAfterHand) state.isOfferSeen = true;

      // Players who leave the table are asked to try the other rule set only after their first hand of the day, and not
      // if they have just seen the offer for it.
      const isOfferedAtTable = isAfterHand || (state.hands <= 1 && !state.isOfferSeen);
      return {
        status: state.isClaimed ? ClaimState.CLAIMED : ClaimState.CLAIMABLE,
        trigger_room_list: [{ room_id: isOfferedAtTable ? TRIAL_ROOM : 0, recommend_room_id: 1101 }],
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
