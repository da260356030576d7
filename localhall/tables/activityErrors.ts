import type { TableRows } from '../resources.ts';

export const ActivityError = { OVER: 1008001, NOTHING_TO_CLAIM: 1008002 } as const;

export const activityErrors: TableRows<'errorCode'>['rows'] = [
  { id: ActivityError.OVER, type: 1, errorInfo: '活动已结束' },
  { id: ActivityError.NOTHING_TO_CLAIM, type: 1, errorInfo: '没有可领取的奖励' },
];
