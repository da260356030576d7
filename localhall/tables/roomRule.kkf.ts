/*
 * Lists the rooms of two related mahjong games, built by spreading shared presets.
 */
import { ruleWith } from '../../src/services/rooms/roomOptions.ts';
import type { TableRows } from '../resources.ts';
import { common, low, middle, threeHands } from './roomRule.mahjong.ts';

const kkf = { ...common, gameid: 4118, playId: 443, rulename: '开口翻' };
const fkkkf = { ...common, gameid: 4120, playId: 444, rulename: '疯狂开口翻' };

const playsOn = { roomrule: ruleWith(4120, { playsOn: 1 }) };

/**
 * Later spreads win: in 2233, `threeHands` replaces the name and level of `low` but keeps its
 * stake of 50. Only 2241 gets `playsOn`; the others keep the empty `roomrule`.
 */
export const roomRule: TableRows<'roomRule'>['rows'] = [
  { roomid: 2231, ...kkf, ...low },
  { roomid: 2232, ...kkf, ...middle },
  // Some rules compare a hand with the previous one of the same players.
  { roomid: 2233, ...kkf, ...low, ...threeHands },
  { roomid: 2241, ...fkkkf, ...low, ...playsOn },
  { roomid: 2242, ...fkkkf, ...middle },
];
