import type { TableRows } from '../resources.ts';

export const TEN_LEVELS = 51;
export const TEN_MATCHES = 52;

/** Windows of the make-ten game, in which players choose a mode. */
export const systemUI: TableRows<'systemUI'>['rows'] = [
  { id: TEN_LEVELS, uiName: 'c10ttlSelectCustoms', args: [], des: '凑十普通模式' },
  { id: TEN_MATCHES, uiName: 'c10ttlNetPlay', args: [], des: '凑十双人对战' },
];
