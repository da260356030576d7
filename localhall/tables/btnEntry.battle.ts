/*
 * Defines the hall button that leads to `BATTLE_ROOMS`, with the tag "新".
 */
import type { TableRows } from '../resources.ts';
import { BATTLE_ROOMS } from './systemUI.battle.ts';

export const btnEntry: TableRows<'btnEntry'>['rows'] = [
  { id: 10, goto: BATTLE_ROOMS, icon: 'hall_icon://game-dragons', lastruleid: [], systemid: 0, tipsname: '新' },
];
