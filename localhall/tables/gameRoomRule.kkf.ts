/*
 * Gives the texts for the room options of game 4118.
 */
import type { TableRows } from '../resources.ts';
import { choices } from './gameRoomRule.ts';

/**
 * An id is 411800 plus the option's position in the room's rule, so it doesn't depend on the order
 * here. Rows with the single value 1 have one text.
 */
export const gameRoomRule: TableRows<'gameRoomRule'>['rows'] = [
  choices(4118, 'hasLimit', [0, 1], '不封顶', '金顶封顶'),
  choices(4118, 'doublesSameWild', [1], '连赖翻番'),
  choices(4118, 'doublesWind', [1], '见风连赖'),
  choices(4118, 'doublesMiddle', [1], '将赖翻倍'),
  choices(4118, 'doublesEqualDice', [1], '豹子翻倍'),
  choices(4118, 'paysExtra', [1], '七皮十杠'),
  choices(4118, 'lastRound', [1], '海捞'),
  choices(4118, 'noCharacters', [1], '去万'),
  choices(4118, 'noWinds', [1], '去风'),
  choices(4118, 'randomSeats', [1], '随机换座'),
];
