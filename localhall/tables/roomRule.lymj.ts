/*
 * Lists a low and a middle room of one mahjong game, using the shared presets unchanged.
 */
import type { TableRows } from '../resources.ts';
import { common, low, middle } from './roomRule.mahjong.ts';

const lymj = { ...common, gameid: 4137, playId: 442, rulename: '次胡麻将' };

export const roomRule: TableRows<'roomRule'>['rows'] = [
  { roomid: 2221, ...lymj, ...low },
  { roomid: 2222, ...lymj, ...middle },
];
