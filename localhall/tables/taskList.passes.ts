import type { TableRows } from '../resources.ts';

/** `first` is what a new player has done by coming here, `counts` what counts for it. */
const task = (id: number, taskDes: string, Parameter1: number, taskValue: number, first = 0, more: object = {}) => ({
  id,
  taskDes,
  Parameter1,
  taskValue,
  taskType2: Math.floor((id % 1000) / 100),
  first,
  ...more,
});

/** Tasks of the bounty pass: of the day, of the week and for growing. */
export const taskList: TableRows<'taskList'>['rows'] = [
  task(60101, '今日登录游戏大厅', 1, 20, 1, { counts: 'days' }),
  task(60102, '今日完成2局对局', 2, 30, 0, { counts: 'played', goto: 1 }),
  task(60103, '今日赢得1局对局', 1, 30, 0, { counts: 'won', goto: 1 }),
  task(60104, '今日参加1场比赛', 1, 40, 0, { goto: 8 }),
  task(60105, '今日分享游戏', 1, 20),
  task(60201, '本周登录3天', 3, 60, 1, { counts: 'days' }),
  task(60202, '本周完成20局对局', 20, 80, 0, { counts: 'played', goto: 1 }),
  task(60203, '本周赢得10局对局', 10, 100, 0, { counts: 'won', goto: 1 }),
  task(60204, '本周参加3场比赛', 3, 80, 0, { goto: 8 }),
  task(60205, '本周在好友房完成2局', 2, 60, 0, { goto: 7 }),
  task(60301, '累计完成5局对局', 5, 50, 0, { counts: 'played' }),
  task(60302, '累计完成30局对局', 30, 100, 0, { counts: 'played', Fid: 60301, goto: 1 }),
  task(60303, '累计完成100局对局', 100, 200, 0, { counts: 'played', Fid: 60302, goto: 1 }),
  task(60304, '累计赢得20局对局', 20, 150, 0, { counts: 'won', goto: 1 }),
  task(60305, '拥有3种装扮', 3, 50, 2, { goto: 10 }),
];
