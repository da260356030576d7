import type { Handlers } from '../handler.ts';
import { seconds } from '../Players.ts';

type Row = [time: number, ...fields: unknown[]];

const HOUR = 3600;

/** Columns, and the row of an hour, by kind of record: logins, items, payments. */
const KINDS: Record<number, { keys: string[]; row(time: number, i: number): Row }> = {
  1: { keys: ['时间', '登录方式', '城市'], row: (time, i) => [time, i % 3 ? '自动登录' : '手动登录', '武汉市'] },
  2: { keys: ['时间', '物品', '变化'], row: (time, i) => [time, '金币', i % 2 ? '+3000' : '-1200'] },
  3: { keys: ['时间', '商品', '金额'], row: (time) => [time, '60钻石', '6元'] },
};

export const handlers: Handlers = {
  117045: ({ fields: { type, begin_time, end_time, count } }) => {
    const { keys, row } = KINDS[type] ?? KINDS[1]!;
    const values: Row[] = [];
    const last = Math.floor(Math.min(end_time - 1, seconds()) / HOUR);
    for (let hour = last; hour * HOUR >= begin_time && values.length < count; hour--)
      values.push(row(hour * HOUR, hour));
    return { keys, values };
  },
};
