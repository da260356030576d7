import type { TableRows } from '../resources.ts';

const COINS = 2;

const task = (id: number, taskDes: string, Parameter1: number, coins: number, more: object = {}) => ({
  id,
  taskDes,
  Parameter1,
  itemId: [COINS],
  itemCount: [coins],
  ...more,
});

/** The hundreds of an id say whether the task is of the day, of the week or for growing; `counts` is what brings it on. */
export const taskList: TableRows<'taskList'> = {
  id: 'id',
  rows: [
    task(101, '今日登录游戏大厅', 1, 1000, { counts: 'days' }),
    task(102, '在任意金币场完成3局对局', 3, 3000, { counts: 'inCoinRooms', goto: 1 }),
    task(103, '在血战到底中胡牌2次', 2, 5000, { counts: 'wonToTheEnd', goto: 401 }),
    task(104, '在好友房完成1局对局', 1, 2000, { counts: 'withFriends', goto: 7 }),
    task(105, '累计赢得50000金币', 50000, 8000, { counts: 'coins', itemId: [7], itemCount: [2] }),
    task(201, '本周累计登录5天', 5, 20000, { counts: 'days' }),
    task(202, '本周完成30局对局', 30, 30000, { counts: 'played', goto: 1 }),
    task(203, '本周参加3场比赛', 3, 0, { counts: 'matches', goto: 8, itemId: [904], itemCount: [5] }),
    task(301, '累计完成10局对局', 10, 5000, { counts: 'played' }),
    task(302, '累计完成50局对局', 50, 10000, { counts: 'played', Fid: 301, goto: 1 }),
    task(303, '累计完成100局对局', 100, 0, { counts: 'played', Fid: 302, goto: 1, itemId: [1], itemCount: [60] }),
    task(304, '参加1场比赛', 1, 0, { counts: 'matches', goto: 8, itemId: [904], itemCount: [5] }),
  ],
};
