import { Hall } from '../../src/core/wire/hallMessages.ts';
import { ChangeReason } from '../changeReasons.ts';
import { type Handlers, refuse } from '../handler.ts';
import { type Player, playerData, seconds } from '../Players.ts';
import { ActivityError } from '../tables/activityErrors.ts';
import { addItems, type Prop } from './bagItems.ts';

/** The `reward_type` for players who have watched an advertisement. */
const BY_ADVERT = 2;

interface ClaimedReward {
  reward_time: number;
  props: Prop[];
}

const lastRewardOf = (player: Player) => playerData<{ reward?: ClaimedReward }>(player, 'lastReward', () => ({}));

/**
 * Allows the player to claim this reward once more. Returns a timestamp that identifies the reward in the client's
 * request.
 */
export function rememberReward(player: Player, props: Prop[]): number {
  const reward_time = seconds();
  lastRewardOf(player).reward = { reward_time, props };
  return reward_time;
}

export const handlers: Handlers = {
  multiplyReward: ({ hall, player, fields: { reward_time, reward_type } }) => {
    const remembered = lastRewardOf(player);
    const { reward } = remembered;
    if (!reward || reward.reward_time !== reward_time || reward_type !== BY_ADVERT) {
      return refuse(ActivityError.NOTHING_TO_CLAIM);
    }

    delete remembered.reward;
    addItems(hall, player, reward.props);
    hall.emitPlayerEvent('received', player, ChangeReason.ACTIVITY, reward.props);
    hall.push(player.user_id, Hall.rewardReceived, { window_type: 0, data: reward.props, extra_compensate: [] });

    return {};
  },
};
