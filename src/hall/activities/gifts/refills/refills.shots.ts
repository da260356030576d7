/*
 * Tells how to bring up each refill window: two through `openedByButton`, the third directly
 * through `overHall` with sample data.
 */
import { serverTime } from '../../../../core/tools/serverTime.ts';
import { overHall } from '../../../../demo/enterHall.ts';
import { openedByButton } from '../../base/openedByButton.ts';

/**
 * In seconds and 20 hours ahead, so that `remainingUsesText` still has time left to show.
 */
const end_time = serverTime.now() / 1000 + 20 * 3600;
const reward = [{ prop_id: 2, prop_num: 18_000 }];

export const shots = {
  uiActLimitlessGift: openedByButton(1916, 999),
  uiActLimitlessGift_Get: overHall('uiActLimitlessGift_Get', { reward, end_time, count: 4 }),
  uiActInfinitePlay: openedByButton(1942, 999),
};
