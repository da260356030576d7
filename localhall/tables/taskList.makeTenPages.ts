/*
 * Builds the task rows of the make-ten game from short argument lists. `task` looks up the
 * requirement in `LINKS` to find the window to open, so tasks with the same requirement lead to
 * the same place. Login tasks have no link there, and their `goto` is undefined. In the permanent
 * series, each later row gets a `Fid` with the id of the row before it, such as 902 for 903, so
 * renumbering a task means changing its successor too.
 */
import { STAMINA } from '../../src/puzzles/shared/propIds.ts';
import { COINS } from '../items.ts';
import type { TableRows } from '../resources.ts';
import { TaskRequirement } from '../taskRequirement.ts';
import { TEN_LEVELS, TEN_MATCHES } from './systemUI.makeTenPages.ts';

/** Where players can do what the tasks require. */
const LINKS: Record<number, number | undefined> = {
  [TaskRequirement.tenGames]: TEN_LEVELS,
  [TaskRequirement.tenProps]: TEN_LEVELS,
  [TaskRequirement.tenMatches]: TEN_MATCHES,
  [TaskRequirement.tenWins]: TEN_MATCHES,
};

/**
 * `itemId` and `itemCount` are parallel lists, so both must test the same limit. It is inclusive:
 * task 805 gives 3000 coins and 10 stamina, while task 804, with 2000, gives coins alone.
 * `taskValue` stays 0 for the permanent tasks, which leave it out.
 */
const task = (id: number, requirement: number, Parameter1: number, taskDes: string, coins: number, taskValue = 0) => ({
  ...{ id, requirement, Parameter1, taskDes, taskValue, goto: LINKS[requirement] },
  // Larger rewards include stamina.
  itemId: coins >= 3000 ? [COINS, STAMINA] : [COINS],
  itemCount: coins >= 3000 ? [coins, 10] : [coins],
});

/** Daily (8xx), permanent (9xx) and weekly (10xx) tasks of the make-ten game. */
export const taskList: TableRows<'taskList'>['rows'] = [
  task(801, TaskRequirement.days, 1, '今日登录', 1000, 10),
  task(802, TaskRequirement.tenGames, 3, '开始3局凑十', 2000, 30),
  task(803, TaskRequirement.tenProps, 2, '使用2次道具', 2000, 20),
  task(804, TaskRequirement.tenMatches, 1, '完成1局双人对战', 2000, 20),
  task(805, TaskRequirement.tenWins, 1, '赢得1局双人对战', 3000, 20),
  task(1001, TaskRequirement.days, 4, '本周登录4天', 5000, 30),
  task(1002, TaskRequirement.tenGames, 20, '本周开始20局凑十', 10000, 40),
  task(1003, TaskRequirement.tenWins, 5, '本周赢得5局双人对战', 10000, 50),
  task(901, TaskRequirement.tenGames, 10, '累计开始10局凑十', 3000),
  { ...task(902, TaskRequirement.tenGames, 100, '累计开始100局凑十', 10000), Fid: 901 },
  { ...task(903, TaskRequirement.tenGames, 500, '累计开始500局凑十', 50000), Fid: 902 },
  task(911, TaskRequirement.tenWins, 1, '赢得首局双人对战', 2000),
  { ...task(912, TaskRequirement.tenWins, 20, '累计赢得20局双人对战', 10000), Fid: 911 },
  { ...task(913, TaskRequirement.tenWins, 100, '累计赢得100局双人对战', 50000), Fid: 912 },
  task(921, TaskRequirement.tenProps, 10, '累计使用10次道具', 2000),
  { ...task(922, TaskRequirement.tenProps, 100, '累计使用100次道具', 10000), Fid: 921 },
  task(931, TaskRequirement.days, 7, '累计登录7天', 5000),
  { ...task(932, TaskRequirement.days, 30, '累计登录30天', 20000), Fid: 931 },
];
