/*
 * Lists a low and a middle room for each of two mahjong games. No preset is overridden, so both
 * games have stakes of 50 and 500.
 */
import type { TableRows } from '../resources.ts';
import { common, low, middle } from './roomRule.mahjong.ts';

const declared = { ...common, gameid: 4128, playId: 420, rulename: '山西报听' };
const withWild = { ...common, gameid: 4134, playId: 421, rulename: '山西混牌报听' };

export const roomRule: TableRows<'roomRule'>['rows'] = [
  { roomid: 2101, ...declared, ...low },
  { roomid: 2102, ...declared, ...middle },
  { roomid: 2111, ...withWild, ...low },
  { roomid: 2112, ...withWild, ...middle },
];
