/*
 * Builds the task rows of the bounty pass. They name no items; what a task is worth is in
 * `taskValue`. Each `goto` is the id of a `systemUI` row, such as 8 for the tournaments, and login
 * tasks have none.
 */
import type { Row, TableRows } from '../resources.ts';
import { TaskRequirement } from '../taskRequirement.ts';

/**
 * The hundreds digit of the id becomes `taskType2`, so an id can't be chosen freely: 60203 leaves
 * 203, which gives 2, for weekly. `extraFields` comes last and adds the link and, in a series, the
 * `Fid` of the preceding task.
 */
const task = (
  id: number,
  requirement: number,
  taskDes: string,
  Parameter1: number,
  taskValue: number,
  extraFields: Partial<Row<'taskList'>> = {},
) => ({
  id,
  requirement,
  taskDes,
  Parameter1,
  taskValue,
  taskType2: Math.floor((id % 1000) / 100),
  ...extraFields,
});

/** Tasks of the bounty pass: daily, weekly and for the season. */
export const taskList: TableRows<'taskList'>['rows'] = [
  task(60101, TaskRequirement.days, '今日登录游戏大厅', 1, 20),
  task(60102, TaskRequirement.hands, '今日完成2局对局', 2, 30, { goto: 1 }),
  task(60103, TaskRequirement.wins, '今日赢得1局对局', 1, 30, { goto: 1 }),
  task(60104, TaskRequirement.tournaments, '今日参加1场比赛', 1, 40, { goto: 8 }),
  task(60105, TaskRequirement.shares, '今日分享游戏', 1, 20, { goto: 11 }),
  task(60201, TaskRequirement.days, '本周登录3天', 3, 60),
  task(60202, TaskRequirement.hands, '本周完成20局对局', 20, 80, { goto: 1 }),
  task(60203, TaskRequirement.wins, '本周赢得10局对局', 10, 100, { goto: 1 }),
  task(60204, TaskRequirement.tournaments, '本周参加3场比赛', 3, 80, { goto: 8 }),
  task(60205, TaskRequirement.friendsHands, '本周在好友房完成2局', 2, 60, { goto: 7 }),
  task(60301, TaskRequirement.hands, '累计完成5局对局', 5, 50, { goto: 1 }),
  task(60302, TaskRequirement.hands, '累计完成30局对局', 30, 100, { Fid: 60301, goto: 1 }),
  task(60303, TaskRequirement.hands, '累计完成100局对局', 100, 200, { Fid: 60302, goto: 1 }),
  task(60304, TaskRequirement.wins, '累计赢得20局对局', 20, 150, { goto: 1 }),
  task(60305, TaskRequirement.days, '累计登录7天', 7, 50),
];
