/*
 * Gives the texts for two options of game 4040, where 1 leaves tiles out.
 */
import type { TableRows } from '../resources.ts';
import { choices } from './gameRoomRule.ts';

export const gameRoomRule: TableRows<'gameRoomRule'>['rows'] = [
  choices(4040, 'noFlowers', [0, 1], '有花牌', '无花牌'),
  choices(4040, 'noTreasure', [0, 1], '有宝牌', '无宝牌'),
];
