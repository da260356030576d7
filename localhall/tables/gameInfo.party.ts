import type { TableRows } from '../resources.ts';
import { rulesText } from './gameInfo.ts';

/** Pages that players see before their first market game, and later when they open the rules. */
const pages = ['buy', 'merge', 'marked'].map((name) => `rules://${name}`);
const titles = ['买牌', '合成', '宝牌'];

export const gameInfo: TableRows<'gameInfo'>['rows'] = [
  { gameid: 4143, name: '麻将斗地主', ...rulesText(4143) },
  {
    gameid: 4119,
    name: '自走麻将',
    ...rulesText(4119),
    rule_img: pages,
    rule_img_des: titles,
    ingamerule_img: pages,
    ingamerule_img_des: titles,
  },
];
