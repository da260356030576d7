import { BROKEN_HANDLER, NO_SUCH_PLAYER, UNKNOWN_MESSAGE } from '../errorIds.ts';
import type { TableRows } from '../resources.ts';
import { playerErrors } from './playerErrors.ts';

export const errorCode: TableRows<'errorCode'> = {
  id: 'id',
  rows: [
    { id: NO_SUCH_PLAYER, type: 1, errorInfo: '该玩家不存在' },
    { id: UNKNOWN_MESSAGE, type: 1, errorInfo: '本地服务器不认识该消息' },
    { id: BROKEN_HANDLER, type: 1, errorInfo: '本地服务器处理消息时出错' },
    ...playerErrors,
  ],
};
