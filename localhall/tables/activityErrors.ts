/*
 * Pairs the ids of refused activity requests with the messages for them, as rows of the
 * `errorCode` table.
 */
import type { TableRows } from '../resources.ts';

export const ActivityError = {
  OVER: 1008001,
  NOTHING_TO_CLAIM: 1008002,
  NO_SUCH_ACTION: 1008003,
  NOT_YET: 1008004,
  WRONG_CODE: 1008015,
} as const;

/**
 * The compiler doesn't notice a missing row, so a new id above needs one here too.
 */
export const activityErrors: TableRows<'errorCode'>['rows'] = [
  { id: ActivityError.OVER, type: 1, errorInfo: '活动已结束' },
  { id: ActivityError.NOTHING_TO_CLAIM, type: 1, errorInfo: '没有可领取的奖励' },
  { id: ActivityError.NO_SUCH_ACTION, type: 1, errorInfo: '该活动不支持此操作' },
  { id: ActivityError.NOT_YET, type: 1, errorInfo: '尚未解锁' },
  { id: ActivityError.WRONG_CODE, type: 1, errorInfo: '口令不正确' },
];
