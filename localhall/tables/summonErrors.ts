import type { TableRows } from '../resources.ts';

/** Error ids for refused requests to take part in the prize draw for skins. */
export const SummonError = { OVER: 1005021, NO_TOKENS: 1005022 } as const;

export const summonErrors: TableRows<'errorCode'>['rows'] = [
  { id: SummonError.OVER, type: 1, errorInfo: '召唤活动已结束' },
  { id: SummonError.NO_TOKENS, type: 1, errorInfo: '召唤令不足' },
];
