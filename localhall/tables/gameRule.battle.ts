import type { TableRows } from '../resources.ts';

/** The battle rooms have a lobby of their own, so no rooms are listed here. With this row, their hands are counted. */
export const gameRule: TableRows<'gameRule'>['rows'] = [
  { ruleid: 410, gameid: 4148, rulename: '红中血流', roomid: [] },
];
