import type { TableRows } from '../resources.ts';

export const systemUI: TableRows<'systemUI'>['rows'] = [
  { id: 231, uiName: 'toTown', args: [], des: '小镇' },
  { id: 232, uiName: 'uitownmain', args: [], des: '小镇街景' },
  { id: 233, uiName: 'UiRank', args: [], des: '小镇排行' },
];
