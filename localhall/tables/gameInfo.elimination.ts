/*
 * Describes game 6002 by illustrated pages alone, without rules addresses.
 */
import type { TableRows } from '../resources.ts';

const PAGES = { take: '滑动选牌', hand: '凑齐手牌', wild: '花牌百搭' };

/**
 * Pictures and titles match because both follow the order of PAGES.
 */
export const gameInfo: TableRows<'gameInfo'>['rows'] = [
  {
    gameid: 6002,
    name: '麻将消消乐',
    rule_img: Object.keys(PAGES).map((name) => `rules://${name}`),
    rule_img_des: Object.values(PAGES),
  },
];
