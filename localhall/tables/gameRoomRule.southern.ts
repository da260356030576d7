import type { TableRows } from '../resources.ts';
import { choices } from './gameRoomRule.ts';

export const gameRoomRule: TableRows<'gameRoomRule'>['rows'] = [
  choices(413306, [1], '一筒赖子'),
  choices(413308, [1], '估卖'),
];
