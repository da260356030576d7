/*
 * Gathers the texts for the local server's errors into one table, with the general errors first
 * and those of the request groups after them.
 */
import { BROKEN_HANDLER, NO_SUCH_PLAYER, TOO_POOR, UNKNOWN_MESSAGE, WRONG_FIELDS } from '../errorIds.ts';
import type { TableRows } from '../resources.ts';

type Rows = TableRows<'errorCode'>['rows'];

/** Each group of requests defines its errors in a file of its own. */
const families = import.meta.glob<Record<string, unknown>>('./*Errors.ts', { eager: true });

/**
 * From each matching module, only exported arrays are taken as rows, so the objects that hold the
 * ids are dropped.
 */
export const errorCode: TableRows<'errorCode'> = {
  id: 'id',
  rows: [
    { id: TOO_POOR, type: 1, errorInfo: '货币不足' },
    { id: NO_SUCH_PLAYER, type: 1, errorInfo: '该玩家不存在' },
    { id: UNKNOWN_MESSAGE, type: 1, errorInfo: '本地服务器不认识该消息' },
    { id: BROKEN_HANDLER, type: 1, errorInfo: '本地服务器处理消息时出错' },
    { id: WRONG_FIELDS, type: 1, errorInfo: '请求内容有误' },
    ...Object.values(families).flatMap((family) => Object.values(family).filter(Array.isArray).flat() as Rows),
  ],
};
