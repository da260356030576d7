import type { TableRows } from '../resources.ts';
import { choices } from './gameRoomRule.ts';

export const gameRoomRule: TableRows<'gameRoomRule'>['rows'] = [
  choices(411700, [0, 1, 2, 3, 4], '不漂', '首局漂', '每局漂', '定漂1', '定漂2'),
  choices(411703, [0, 1, 3, 6], '不买马', '买1马', '买3马', '买6马'),
];
