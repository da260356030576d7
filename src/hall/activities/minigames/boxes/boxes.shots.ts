/*
 * Opens each of the two box windows over the hall, with a fixed activity.
 */
import { overHall } from '../../../../demo/enterHall.ts';

export const shots = {
  uiActChristmas: overHall('uiActChristmas', { act_id: 2122 }),
  uiActDigBox: overHall('uiActDigBox', { act_id: 2134 }),
};
