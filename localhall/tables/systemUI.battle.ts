/*
 * Maps the exported id 291 to `UiGoldMain_other`, with one empty argument.
 */
import type { TableRows } from '../resources.ts';

export const BATTLE_ROOMS = 291;

export const systemUI: TableRows<'systemUI'>['rows'] = [
  { id: BATTLE_ROOMS, uiName: 'UiGoldMain_other', args: [{}], des: '红中血流' },
];
