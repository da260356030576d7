/*
 * Builds the hall's general tasks, which by default give coins alone. Each `goto` is the id of a
 * `systemUI` row; the blood lobby's is imported, so that the link follows if that id changes. A
 * `Fid` names the preceding task of a series, as 302 does with 301.
 */
import { COINS } from '../items.ts';
import type { Row, TableRows } from '../resources.ts';
import { TaskRequirement } from '../taskRequirement.ts';
import { BLOOD_LOBBY } from './systemUI.ts';

/**
 * `extraFields` is spread last and so replaces the coin reward. A task with another reward has to
 * pass both `itemId` and `itemCount`, because they belong together by index: task 203 passes 0
 * coins and ends up with five of item 904.
 */
const task = (
  id: number,
  requirement: number,
  taskDes: string,
  Parameter1: number,
  coins: number,
  extraFields: Partial<Row<'taskList'>> = {},
) => ({
  id,
  requirement,
  taskDes,
  Parameter1,
  itemId: [COINS],
  itemCount: [coins],
  ...extraFields,
});

/** The hundreds of an id tell whether a task is daily (1), weekly (2) or for growth (3). */
export const taskList: TableRows<'taskList'> = {
  id: 'id',
  rows: [
    task(101, TaskRequirement.days, '今日登录游戏大厅', 1, 1000),
    task(102, TaskRequirement.coinHands, '在任意金币场完成3局对局', 3, 3000, { goto: 1 }),
    task(103, TaskRequirement.bloodWins, '在血战到底中胡牌2次', 2, 5000, { goto: BLOOD_LOBBY }),
    task(104, TaskRequirement.friendsHands, '在好友房完成1局对局', 1, 2000, { goto: 7 }),
    task(105, TaskRequirement.coinsWon, '今日赢得50000金币', 50000, 8000, { goto: 1, itemId: [7], itemCount: [2] }),
    task(201, TaskRequirement.days, '本周累计登录5天', 5, 20000),
    task(202, TaskRequirement.hands, '本周完成30局对局', 30, 30000, { goto: 1 }),
    task(203, TaskRequirement.tournaments, '本周参加3场比赛', 3, 0, { goto: 8, itemId: [904], itemCount: [5] }),
    task(301, TaskRequirement.hands, '累计完成10局对局', 10, 5000, { goto: 1 }),
    task(302, TaskRequirement.hands, '累计完成50局对局', 50, 10000, { Fid: 301, goto: 1 }),
    task(303, TaskRequirement.hands, '累计完成100局对局', 100, 0, { Fid: 302, goto: 1, itemId: [1], itemCount: [60] }),
    task(304, TaskRequirement.tournaments, '参加1场比赛', 1, 0, { goto: 8, itemId: [904], itemCount: [5] }),
  ],
};
