import { MiniGameError } from '../../src/core/constants/miniGames.ts';
import type { TableRows } from '../resources.ts';

export const miniGameErrors: TableRows<'errorCode'>['rows'] = [
  // Shown as a toast, or in a dialog that offers to get more of the items.
  { id: MiniGameError.SHORT, type: 1, errorInfo: '您的道具不足，快去获取吧' },
  { id: MiniGameError.RESET, type: 1, errorInfo: '活动数据已重置' },
  { id: MiniGameError.NO_TURN, type: 1, errorInfo: '翻牌次数不足' },
];
