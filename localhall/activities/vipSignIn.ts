import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import type { VipSignData } from '../../src/hall/activities/signIn/uiActVipSignin.ts';
import { dayNumber } from '../../src/hall/activities/signIn/vipDigits.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { refuse } from '../handler.ts';
import { addItems } from '../handlers/bagItems.ts';
import { vipLevelOf } from '../handlers/userVip.ts';
import { COINS } from '../items.ts';
import { type Player, playerData, seconds } from '../Players.ts';
import { randomBelow } from '../random.ts';
import { ActivityError } from '../tables/activityErrors.ts';

const { ActTypeVipSignin: act_type } = ActiveType;
/**
 * Players win a random number of coins with the VIP sign-in. A higher VIP level adds a digit to this number: these are
 * the levels required for each digit, from the first to the last. Everybody gets three digits, because fewer coins
 * would be worth nothing.
 */
const DIGIT_LEVELS = [4, 2, 0, 0, 0];

/** The day of the player's last VIP sign-in, and the coins that it won. */
const lastSignInOf = (player: Player) => playerData(player, 'vipSignIn', () => ({ ymd: 0, value: 0 }));
const currentDay = () => dayNumber(1000 * seconds());

export const activities: LocalActivity[] = [{ act_id: 1133, act_type, act_name: '贵族签到', scenes: ['HALL'] }];

export const kinds: ActivityKinds = {
  [act_type]: {
    data: (player): VipSignData => ({ vip: DIGIT_LEVELS, ...lastSignInOf(player) }),
    claimable: (player) => Number(lastSignInOf(player).ymd !== currentDay()),
    claim: (hall, player) => {
      const last = lastSignInOf(player);
      if (last.ymd === currentDay()) return refuse(ActivityError.NOTHING_TO_CLAIM);

      const digits = DIGIT_LEVELS.filter((level) => level <= vipLevelOf(player)).length;
      const minValue = 10 ** (digits - 1);
      const value = minValue + randomBelow(9 * minValue);
      Object.assign(last, { ymd: currentDay(), value });

      const reward = [{ prop_id: COINS, prop_num: value }];
      addItems(hall, player, reward);

      return { reward };
    },
  },
};
