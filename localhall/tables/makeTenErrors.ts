import type { TableRows } from '../resources.ts';

/** Error ids for refused requests about the make-ten game. */
export const MakeTenError = { NOT_YOUR_FLOOR: 1055001, NOT_THERE: 1055002 } as const;

export const makeTenErrors: TableRows<'errorCode'>['rows'] = [
  { id: MakeTenError.NOT_YOUR_FLOOR, type: 1, errorInfo: '您还没有到达该楼层' },
  { id: MakeTenError.NOT_THERE, type: 1, errorInfo: '对方已离开' },
];
