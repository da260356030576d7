/*
 * Gives three activities an entry id each; `toAct` receives the activity's own `act_id`, which
 * differs from the id of the row.
 */
import type { TableRows } from '../resources.ts';

export const FESTIVAL_TASKS = 91;
export const DICE_BOARD = 92;
export const JIGSAW = 93;

/** Links to single activities. */
export const systemUI: TableRows<'systemUI'>['rows'] = [
  { id: FESTIVAL_TASKS, uiName: 'toAct', args: { act_id: 1009 }, des: '花灯节' },
  { id: DICE_BOARD, uiName: 'toAct', args: { act_id: 905 }, des: '掷骰寻宝' },
  { id: JIGSAW, uiName: 'toAct', args: { act_id: 2118 }, des: '奇遇拼图' },
];
