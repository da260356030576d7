import { MiniGameError } from '../../src/core/constants/miniGames.ts';
import type { TableRows } from '../resources.ts';

export const miniGameErrors: TableRows<'errorCode'>['rows'] = [
  // Asked as a question, too.
  { id: MiniGameError.SHORT, type: 1, errorInfo: '您的道具不足，是否前往获取？' },
  { id: MiniGameError.RESET, type: 1, errorInfo: '活动数据已重置' },
  { id: MiniGameError.NO_TURN, type: 1, errorInfo: '翻牌次数不足' },
];
