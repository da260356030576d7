/*
 * Gives refused purchases and orders their error ids and the messages that belong to them. Code
 * can refer to an error by its key in `ShopError`, while `shopErrors` supplies the matching rows
 * for the `errorCode` table.
 */
import type { TableRows } from '../resources.ts';

/** Error ids for refused purchases and orders. */
export const ShopError = {
  NO_MORE_ADVERTS: 1019000,
  NO_SUCH_GOODS: 1019001,
  SOLD_OUT: 1019002,
  TOO_EXPENSIVE: 1019003,
  FOR_MONEY: 1019004,
  NO_SUCH_ORDER: 1019005,
  VIP_TOO_LOW: 1019006,
  PASS_TOO_LOW: 1019007,
  DAILY_LIMIT: 1019008,
} as const;

/**
 * Each key above has one row here. A new key needs its own row as well, or its id has no message
 * in this list.
 */
export const shopErrors: TableRows<'errorCode'>['rows'] = [
  { id: ShopError.NO_MORE_ADVERTS, type: 1, errorInfo: '今日次数已用完，明天再来吧' },
  { id: ShopError.NO_SUCH_GOODS, type: 1, errorInfo: '商品不存在或已下架' },
  { id: ShopError.SOLD_OUT, type: 1, errorInfo: '已达到购买上限' },
  { id: ShopError.TOO_EXPENSIVE, type: 1, errorInfo: '余额不足，无法购买' },
  { id: ShopError.FOR_MONEY, type: 1, errorInfo: '该商品无法这样购买' },
  { id: ShopError.NO_SUCH_ORDER, type: 1, errorInfo: '订单不存在' },
  { id: ShopError.VIP_TOO_LOW, type: 1, errorInfo: '贵族等级不足' },
  { id: ShopError.PASS_TOO_LOW, type: 1, errorInfo: '雀神令等级不足' },
  { id: ShopError.DAILY_LIMIT, type: 1, errorInfo: '超过每日充值限制，无法购买' },
];
