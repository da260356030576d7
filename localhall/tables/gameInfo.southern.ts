import type { TableRows } from '../resources.ts';

export const gameInfo: TableRows<'gameInfo'>['rows'] = [
  { gameid: 4133, name: '贵阳捉鸡' },
  { gameid: 4136, name: '长沙麻将' },
  { gameid: 4149, name: '长沙赖子' },
];
