/*
 * Sets up a shot of `uiActDigReward` over the hall, with activity id 899.
 */
import { overHall } from '../../../../demo/enterHall.ts';

export const shots = { uiActDigReward: overHall('uiActDigReward', { act_id: 899 }) };
