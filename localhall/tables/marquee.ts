import type { TableRows } from '../resources.ts';

/** Templates of announcements. Each "{$}" is replaced by a value of the push message. */
export const marquee: TableRows<'marquee'> = {
  id: 'id',
  rows: [
    { id: 1, text1: '恭喜 {$} 在{$}打出{$}，赢得 {$} 金币，手气真旺！' },
    { id: 2, text1: '灯会进行中，每天登录都有好礼，祝各位玩家把把好牌！' },
  ],
};
