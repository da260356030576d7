import type { TableRows } from '../resources.ts';
import { common, low } from './roomRule.mahjong.ts';

export const roomRule: TableRows<'roomRule'>['rows'] = [
  { roomid: 2201, ...common, gameid: 4127, playId: 440, rulename: '红中麻将', ...low },
];
