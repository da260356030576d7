import type { TableRows } from '../resources.ts';

export const gameInfo: TableRows<'gameInfo'>['rows'] = [
  { gameid: 1001, name: '斗地主', rule_url_new: 'ab_rule://rule_1001', rule2_url: 'ab_rule://rule_1001' },
  { gameid: 4124, name: '掼蛋', rule_url_new: 'ab_rule://rule_4124', rule2_url: 'ab_rule://rule_4124' },
];
