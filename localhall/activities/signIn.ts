import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { Hall } from '../../src/core/wire/hallMessages.ts';
import type { SignData } from '../../src/hall/activities/signIn/uiActSignIn.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { today } from '../days.ts';
import { refuse } from '../handler.ts';
import { rememberReward } from '../handlers/activityRewards.ts';
import { addItems } from '../handlers/bagItems.ts';
import { type Player, playerData } from '../Players.ts';
import { rewardOf } from '../rewards.ts';
import { ActivityError } from '../tables/activityErrors.ts';

const { ActTypeSign: act_type } = ActiveType;

/** The rewards for signing in on seven days, which needn't be consecutive, as rows of `rewardConfig`. */
const REWARDS = [201, 202, 201, 202, 201, 202, 407];

/**
 * How many of the seven rewards the player has received, and the day of the last one. After the seventh, the count
 * starts again on the next day.
 */
function signInStateOf(player: Player) {
  const signs = playerData(player, 'signIn', () => ({ days: 0, last: 0 }));
  if (signs.days === REWARDS.length && signs.last < today()) signs.days = 0;
  return signs;
}

export const activities: LocalActivity[] = [
  {
    act_id: 1001,
    act_type,
    act_name: '每日签到',
    scenes: ['HALL', 'LATER_LOGIN', 'FIRST_LOGIN', 'FREE_COINS', 'FRIENDS_HALL', 'FRIENDS_TABLE', 'MAKE_TEN_LEFT'],
  },
];

export const kinds: ActivityKinds = {
  [act_type]: {
    data: (player): SignData => {
      const { days: sign_days, last } = signInStateOf(player);
      return { sign_days, sign_today: Number(last < today()), sign_reward: REWARDS };
    },
    claimable: (player) => Number(signInStateOf(player).last < today()),
    isOver: (player) => signInStateOf(player).last >= today(),
    claim: (hall, player) => {
      const signs = signInStateOf(player);
      if (signs.last >= today()) return refuse(ActivityError.NOTHING_TO_CLAIM);

      const props = rewardOf(REWARDS[signs.days]);
      Object.assign(signs, { days: signs.days + 1, last: today() });
      addItems(hall, player, props);

      // The popup with the reward for signing in offers the same reward again for watching an advertisement.
      const offers = { reward_type: [1, 2], reward_multiple: [0, 2], reward_time: rememberReward(player, props) };
      hall.push(player.user_id, Hall.rewardReceived, { window_type: 0, data: props, extra_compensate: [], ...offers });

      return { reward: [] };
    },
  },
};
