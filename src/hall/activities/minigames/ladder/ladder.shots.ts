/*
 * Opens the window with rewards for played games over the hall.
 */
import { overHall } from '../../../../demo/enterHall.ts';

export const shots = { uiActGameReward: overHall('uiActGameReward', { act_id: 2123 }) };
