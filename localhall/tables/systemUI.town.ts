/*
 * Maps three ids to the town, its street view and its ranking, all without arguments.
 */
import type { TableRows } from '../resources.ts';

export const TOWN_RANKING = 233;

export const systemUI: TableRows<'systemUI'>['rows'] = [
  { id: 231, uiName: 'toTown', args: [], des: '小镇' },
  { id: 232, uiName: 'uitownmain', args: [], des: '小镇街景' },
  { id: TOWN_RANKING, uiName: 'UiRank', args: [], des: '小镇排行' },
];
