/*
 * Lists two games whose four rooms all give key items in `godBeastItem.ts`.
 */
import type { TableRows } from '../resources.ts';

export const gameRule: TableRows<'gameRule'>['rows'] = [
  { ruleid: 450, gameid: 4040, rulename: '二人麻将', roomid: [2301, 2302] },
  { ruleid: 451, gameid: 4113, rulename: '元素血流', roomid: [2311, 2312] },
];
