/*
 * Pairs the id of each reason for refusing an exchange with the message for it.
 */
import type { TableRows } from '../resources.ts';

/** Error ids for prizes that can't be exchanged. */
export const ExchangeError = {
  NO_SUCH_PRIZE: 1019021,
  OUT_OF_STOCK: 1019022,
  AT_LIMIT: 1019023,
  TOO_EXPENSIVE: 1019024,
  LOCKED: 1019025,
  NO_ADDRESS: 1019026,
  OWNED: 1019027,
} as const;

/**
 * `errorCode.ts` finds these rows through the file name's ending and because they are an array. An
 * id that is added above needs a row here too, or the table has no text for it.
 */
export const exchangeErrors: TableRows<'errorCode'>['rows'] = [
  { id: ExchangeError.NO_SUCH_PRIZE, type: 1, errorInfo: '奖品不存在或已下架' },
  { id: ExchangeError.OUT_OF_STOCK, type: 1, errorInfo: '奖品补货中，请稍后再来' },
  { id: ExchangeError.AT_LIMIT, type: 1, errorInfo: '换购已达上限' },
  { id: ExchangeError.TOO_EXPENSIVE, type: 1, errorInfo: '数量不足，无法兑换' },
  { id: ExchangeError.LOCKED, type: 1, errorInfo: '等级不足，暂不能兑换' },
  { id: ExchangeError.NO_ADDRESS, type: 1, errorInfo: '请先填写收货地址' },
  { id: ExchangeError.OWNED, type: 1, errorInfo: '您已拥有该装扮' },
];
