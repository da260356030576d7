/*
 * Maps three ids to the windows for two kinds of summoning and for exchanging prizes, all without
 * arguments.
 */
import type { TableRows } from '../resources.ts';

export const DRESS_SUMMON = 81;
export const PRIZE_EXCHANGE = 83;

export const systemUI: TableRows<'systemUI'>['rows'] = [
  { id: DRESS_SUMMON, uiName: 'uidresssummon', args: [], des: '装扮召唤' },
  { id: 82, uiName: 'uipanicsummon', args: [], des: '惊喜召唤' },
  { id: PRIZE_EXCHANGE, uiName: 'UiDuiHuanLayer', args: [], des: '兑奖中心' },
];
