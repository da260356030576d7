/*
 * Gives the texts for two on-or-off options of game 4133.
 */
import type { TableRows } from '../resources.ts';
import { choices } from './gameRoomRule.ts';

export const gameRoomRule: TableRows<'gameRoomRule'>['rows'] = [
  choices(4133, 'wild', [1], '一筒赖子'),
  choices(4133, 'asksToRaise', [1], '估卖'),
];
