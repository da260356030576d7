/*
 * Gives the texts for the room options of game 4117.
 */
import type { TableRows } from '../resources.ts';
import { choices } from './gameRoomRule.ts';

/**
 * Values and texts are paired by position: a `cap` of 2 reads '128倍封顶', and `horsePairs` starts at
 * 1.
 */
export const gameRoomRule: TableRows<'gameRoomRule'>['rows'] = [
  choices(4117, 'raises', [0, 1, 2, 3, 4], '不漂', '首局漂', '每局漂', '定漂1', '定漂2'),
  choices(4117, 'showsAll', [0, 1], '暗铺', '全亮'),
  choices(4117, 'horses', [0, 1, 2, 3], '不买马', '自摸买马', '亮倒自摸买马', '买独马'),
  choices(4117, 'horsePairs', [1, 2], '两马', '四马'),
  choices(4117, 'cap', [0, 1, 2], '32倍封顶', '64倍封顶', '128倍封顶'),
  choices(4117, 'countsDice', [1], '上楼'),
];
