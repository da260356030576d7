/*
 * Runs a daily prize wheel: it reports how many draws are left for each way of getting one, and a
 * claim checks or charges for a draw, counts it and adds a random prize to the player's bag. The
 * report and the claim share one record per player and day, so a counted draw shows up in the next
 * report. Diamond draws are counted too, but only the price limits them.
 */
import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { c10WheelShowType } from '../../src/core/constants/miniGames.ts';
import type { WheelData } from '../../src/hall/activities/minigames/wheels/uiActC10Wheel.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { dailyPlayerData } from '../days.ts';
import { refuse } from '../handler.ts';
import { addItems, takeItems } from '../handlers/bagItems.ts';
import { DIAMONDS } from '../items.ts';
import type { Player } from '../Players.ts';
import { randomBelow } from '../random.ts';
import { rewardOf } from '../rewards.ts';
import { ActivityError } from '../tables/activityErrors.ts';

const { ActTypeC10Wheel: act_type } = ActiveType;
const { FREE, AD, SHARE, DIAMOND } = c10WheelShowType;

const PRIZES = 5000;
const CELLS = 10;
const PRICE = 20;
/** How many times a day the player can draw a prize from the wheel without diamonds, for each way to get a draw. */
const DAILY_DRAWS: Record<number, number> = { [FREE]: 1, [AD]: 1, [SHARE]: 1 };

const drawsOf = (player: Player): Record<number, number> => dailyPlayerData(player, 'c10Wheel', () => ({ by: {} })).by;

/**
 * A source without a daily limit, such as DIAMOND or the default take_type of -1, gets 0 here, so
 * it can't pass as a free draw.
 */
const drawsLeft = (player: Player, source: number) => (DAILY_DRAWS[source] ?? 0) - (drawsOf(player)[source] ?? 0);

export const activities: LocalActivity[] = [{ act_id: 2126, act_type, act_name: '幸运转盘', scenes: ['HALL'] }];

export const kinds: ActivityKinds = {
  [act_type]: {
    data: (player): WheelData => ({
      reward: PRIZES,
      jewel_num: PRICE,
      raffle_num: [
        ...[FREE, AD, SHARE].map((type) => ({
          type,
          remain_num: drawsLeft(player, type),
          total_num: DAILY_DRAWS[type]!,
        })),
        { type: DIAMOND, remain_num: 0, total_num: -1 },
      ],
    }),
    claimable: (player) => drawsLeft(player, FREE),
    claim: (hall, player, { take_type = -1 }) => {
      // Diamonds are taken at this point, while the other ways are only checked, so nothing after
      // this may refuse the claim.
      const isPaid =
        take_type === DIAMOND
          ? takeItems(hall, player, [{ prop_id: DIAMONDS, prop_num: PRICE }])
          : drawsLeft(player, take_type) > 0;
      if (!isPaid) return refuse(ActivityError.NOTHING_TO_CLAIM);

      const draws = drawsOf(player);
      draws[take_type] = (draws[take_type] ?? 0) + 1;

      // Rewards are numbered from PRIZES + 1: a random 0 gives 5001 and a random 9 gives 5010.
      const reward_new = rewardOf(PRIZES + 1 + randomBelow(CELLS));
      addItems(hall, player, reward_new);

      return { reward_new };
    },
  },
};
