/*
 * Defines ids for refused tournament requests and the row with the text for each one. The rows
 * take their ids from the constants, so an id is changed in one place, and a new constant needs
 * its own row to have a text.
 */
import type { TableRows } from '../resources.ts';

/** Error ids for refused requests about tournaments. */
export const MatchError = {
  NO_SUCH_MATCH: 1048001,
  ENROLLED: 1048002,
  OTHER_IS_NEAR: 1048003,
  NOT_ENROLLED: 1048004,
  TOO_EXPENSIVE: 1048005,
  BEGINS: 1048006,
  NO_TABLE: 1048007,
  NOT_FIT: 1048008,
  NOT_OPEN: 1048009,
  FULL: 1048010,
} as const;

/**
 * Only `OTHER_IS_NEAR` has type 2: its text asks whether to enrol anyway, while the others just
 * state a reason.
 */
export const matchErrors: TableRows<'errorCode'>['rows'] = [
  { id: MatchError.NO_SUCH_MATCH, type: 1, errorInfo: '比赛不存在或已结束' },
  { id: MatchError.ENROLLED, type: 1, errorInfo: '您已报名比赛' },
  { id: MatchError.OTHER_IS_NEAR, type: 2, errorInfo: '您报名的另一场比赛即将开始，仍要报名这一场吗？' },
  { id: MatchError.NOT_ENROLLED, type: 1, errorInfo: '您还没有报名该比赛' },
  { id: MatchError.TOO_EXPENSIVE, type: 1, errorInfo: '报名费不足' },
  { id: MatchError.BEGINS, type: 1, errorInfo: '比赛即将开始，无法退出' },
  { id: MatchError.NO_TABLE, type: 1, errorInfo: '没有可进入的牌桌' },
  { id: MatchError.NOT_FIT, type: 1, errorInfo: '未达到报名条件' },
  { id: MatchError.NOT_OPEN, type: 1, errorInfo: '现在不能报名' },
  { id: MatchError.FULL, type: 1, errorInfo: '报名人数已满' },
];
