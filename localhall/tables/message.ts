import type { TableRows } from '../resources.ts';

/** The texts above the hands that streamers share. */
export const message: TableRows<'message'> = {
  id: 'id',
  rows: [
    { id: 1, text: '这把牌，值得看三遍！' },
    { id: 2, text: '说好的清一色，来了' },
    { id: 3, text: '今晚加餐！' },
    { id: 4, text: '耐心等，总会来的' },
  ],
};
