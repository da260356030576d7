import type { TableRows } from '../resources.ts';

/** Why requests about tournaments are refused. */
export const MatchError = {
  NO_SUCH_MATCH: 1048001,
  ENROLLED: 1048002,
  NOT_ENROLLED: 1048004,
  TOO_EXPENSIVE: 1048005,
  BEGINS: 1048006,
  NO_TABLE: 1048007,
} as const;

export const matchErrors: TableRows<'errorCode'>['rows'] = [
  { id: MatchError.NO_SUCH_MATCH, type: 1, errorInfo: '比赛不存在或已结束' },
  { id: MatchError.ENROLLED, type: 1, errorInfo: '您已报名比赛' },
  { id: MatchError.NOT_ENROLLED, type: 1, errorInfo: '您还没有报名该比赛' },
  { id: MatchError.TOO_EXPENSIVE, type: 1, errorInfo: '报名费不足' },
  { id: MatchError.BEGINS, type: 1, errorInfo: '比赛即将开始，无法退出' },
  { id: MatchError.NO_TABLE, type: 1, errorInfo: '没有可进入的牌桌' },
];
