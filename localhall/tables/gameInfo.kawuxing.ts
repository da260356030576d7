import type { TableRows } from '../resources.ts';

export const gameInfo: TableRows<'gameInfo'>['rows'] = [
  { gameid: 4131, name: '卡五星' },
  { gameid: 4099, name: '上楼卡五星' },
  { gameid: 4117, name: '疯狂卡五星' },
  { gameid: 4126, name: '胡分卡五星' },
  { gameid: 4147, name: '疯狂卡五星' },
];
