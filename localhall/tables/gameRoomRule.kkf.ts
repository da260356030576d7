import type { TableRows } from '../resources.ts';
import { choices } from './gameRoomRule.ts';

export const gameRoomRule: TableRows<'gameRoomRule'>['rows'] = [
  choices(411800, [0, 1], '不封顶', '金顶封顶'),
  choices(411801, [1], '连赖翻番'),
  choices(411802, [1], '见风连赖'),
  choices(411803, [1], '将赖翻倍'),
  choices(411804, [1], '豹子翻倍'),
  choices(411805, [1], '七皮十杠'),
  choices(411806, [1], '海捞'),
  choices(411807, [1], '去万'),
  choices(411808, [1], '去风'),
  choices(411809, [1], '随机换座'),
];
