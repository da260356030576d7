/*
 * Names the ids with which requests about assistants are refused, and turns each into a row of the
 * `errorCode` table with its Chinese message. Code refers to the constants, so an id and its text
 * stay linked even if the number changes.
 */
import type { TableRows } from '../resources.ts';

/** Error ids for refused requests about assistants. */
export const AssistantError = {
  NOT_YOURS: 1041001,
  NO_STAR_YET: 1041002,
  TOO_EXPENSIVE: 1041003,
  NO_PRESENTS_TODAY: 1041004,
  NO_SUCH_ITEM: 1041005,
  FULL: 1041006,
  AWAY: 1041007,
  BAD_STAKE: 1041008,
  TIRED: 1041009,
  NOT_AWAY: 1041010,
  NO_REPORT: 1041011,
  NO_ADVERTS_TODAY: 1041012,
  NOT_TO_BE_WATCHED: 1041013,
} as const;

/**
 * Each id above has exactly one row, which the type doesn't enforce. `AWAY` and `NOT_AWAY` are
 * opposites: one refuses because the assistant is out, the other because it isn't.
 */
export const assistantErrors: TableRows<'errorCode'>['rows'] = [
  { id: AssistantError.NOT_YOURS, type: 1, errorInfo: '您还没有这位助理' },
  { id: AssistantError.NO_STAR_YET, type: 1, errorInfo: '助理还不能升星' },
  { id: AssistantError.TOO_EXPENSIVE, type: 1, errorInfo: '您没有足够的资源' },
  { id: AssistantError.NO_PRESENTS_TODAY, type: 1, errorInfo: '今日打赏次数已用完' },
  { id: AssistantError.NO_SUCH_ITEM, type: 1, errorInfo: '您的道具不足' },
  { id: AssistantError.FULL, type: 1, errorInfo: '已经满了，请稍后再使用' },
  { id: AssistantError.AWAY, type: 1, errorInfo: '助理正在派遣中' },
  { id: AssistantError.BAD_STAKE, type: 1, errorInfo: '携带的金币不符合要求' },
  { id: AssistantError.TIRED, type: 1, errorInfo: '助理体力不足，无法派遣' },
  { id: AssistantError.NOT_AWAY, type: 1, errorInfo: '助理不在派遣中' },
  { id: AssistantError.NO_REPORT, type: 1, errorInfo: '没有可以领取的战报' },
  { id: AssistantError.NO_ADVERTS_TODAY, type: 1, errorInfo: '今日次数已用完' },
  { id: AssistantError.NOT_TO_BE_WATCHED, type: 1, errorInfo: '当前无法观战' },
];
