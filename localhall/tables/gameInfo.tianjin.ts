import type { TableRows } from '../resources.ts';

export const gameInfo: TableRows<'gameInfo'>['rows'] = [
  { gameid: 1079, name: '刮大风' },
  { gameid: 1080, name: '天津上台' },
  { gameid: 4098, name: '天津翻倍' },
  { gameid: 4023, name: '刮大风' },
  { gameid: 4024, name: '天津上台' },
  { gameid: 4035, name: '天津下炮' },
];
