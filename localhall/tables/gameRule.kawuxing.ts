/*
 * Lists five games with their rooms, the lowest first.
 */
import type { TableRows } from '../resources.ts';

/**
 * `ruleid` is the table's key and is unrelated to `gameid`: rule set 2 belongs to game 4131.
 */
export const gameRule: TableRows<'gameRule'>['rows'] = [
  { ruleid: 2, gameid: 4131, rulename: '卡五星', roomid: [1201, 1202], isnew: 1 },
  { ruleid: 12, gameid: 4099, rulename: '上楼卡五星', roomid: [1211, 1212], isnew: 1 },
  { ruleid: 13, gameid: 4126, rulename: '胡分卡五星', roomid: [1221], isnew: 1 },
  { ruleid: 14, gameid: 4144, rulename: '悬赏卡五星', roomid: [1231, 1232], isnew: 1 },
  { ruleid: 17, gameid: 4066, rulename: '十堰卡五星', roomid: [1236] },
];
