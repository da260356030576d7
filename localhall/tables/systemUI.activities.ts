import type { TableRows } from '../resources.ts';

export const FESTIVAL_TASKS = 91;

/** Links to single activities. */
export const systemUI: TableRows<'systemUI'>['rows'] = [
  { id: FESTIVAL_TASKS, uiName: 'toAct', args: { act_id: 1009 }, des: '花灯节' },
];
