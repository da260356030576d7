/*
 * Lists a low and a middle room for each of three mahjong games.
 */
import type { TableRows } from '../resources.ts';
import { common, low, middle } from './roomRule.mahjong.ts';

const winds = { ...common, gameid: 1079, playId: 422, rulename: '刮大风' };
const levels = { ...common, gameid: 1080, playId: 423, rulename: '天津上台' };
const doubled = { ...common, gameid: 4098, playId: 424, rulename: '天津翻倍' };

/**
 * Names, balance limits, stakes and insurance come from the imported presets, so changing those
 * changes these six rooms too.
 */
export const roomRule: TableRows<'roomRule'>['rows'] = [
  { roomid: 2121, ...winds, ...low },
  { roomid: 2122, ...winds, ...middle },
  { roomid: 2131, ...levels, ...low },
  { roomid: 2132, ...levels, ...middle },
  { roomid: 2141, ...doubled, ...low },
  { roomid: 2142, ...doubled, ...middle },
];
