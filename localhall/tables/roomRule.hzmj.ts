/*
 * Lists a low and a middle room for each of two mahjong games.
 */
import { ruleWith } from '../../src/services/rooms/roomOptions.ts';
import type { TableRows } from '../resources.ts';
import { common, low, middle } from './roomRule.mahjong.ts';

const hzmj = { ...common, gameid: 4127, playId: 440, rulename: '红中麻将' };
const fkhzmj = { ...common, gameid: 4142, playId: 441, rulename: '疯狂红中' };

/**
 * Both option lists are built for game 4127 and also serve the rooms of 4142. They must be spread
 * after `common`, whose empty `roomrule` they replace.
 */
const [oneBird, fourBirds] = [{ roomrule: ruleWith(4127, {}) }, { roomrule: ruleWith(4127, { fourBirds: 1 }) }];

export const roomRule: TableRows<'roomRule'>['rows'] = [
  { roomid: 2201, ...hzmj, ...low, ...oneBird },
  { roomid: 2202, ...hzmj, ...middle, ...fourBirds },
  { roomid: 2211, ...fkhzmj, ...low, ...oneBird },
  { roomid: 2212, ...fkhzmj, ...middle, ...fourBirds },
];
