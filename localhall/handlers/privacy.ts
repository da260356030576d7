import type { Handlers } from '../handler.ts';
import { seconds } from '../Players.ts';

type Row = [time: number, ...fields: unknown[]];

const HOUR = 3600;
const [PLAYED, BOUGHT] = [1, 2];
const COINS = 2;
/** Of `shopGoods`. */
const DIAMONDS = 101;

/** Columns, and the row of an hour, by kind of record: logins, items, payments, diamonds. */
const KINDS: Record<number, { keys: string[]; row(time: number, i: number): Row }> = {
  1: { keys: ['loginTime', 'logoutTime', 'onlineTime'], row: (time) => [time, time + 1500, 1500] },
  2: {
    keys: ['useTime', 'eventType', 'propName', 'num'],
    row: (time, i) => [time, PLAYED, COINS, i % 2 ? 3000 : -1200],
  },
  3: { keys: ['payTime', 'reason', 'money'], row: (time) => [time, DIAMONDS, 6] },
  5: { keys: ['useTime', 'eventType', 'num'], row: (time) => [time, BOUGHT, 60] },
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
