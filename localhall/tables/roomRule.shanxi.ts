import type { TableRows } from '../resources.ts';
import { common, low } from './roomRule.mahjong.ts';

export const roomRule: TableRows<'roomRule'>['rows'] = [
  { roomid: 2101, ...common, gameid: 4128, playId: 420, rulename: '山西报听', ...low },
  { roomid: 2111, ...common, gameid: 4134, playId: 421, rulename: '山西混牌报听', ...low },
];
