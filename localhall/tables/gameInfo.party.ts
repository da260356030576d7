import type { TableRows } from '../resources.ts';

export const gameInfo: TableRows<'gameInfo'>['rows'] = [
  { gameid: 4143, name: '麻将斗地主', rule_url_new: 'ab_rule://rule_4143', rule2_url: 'ab_rule://rule_4143' },
  { gameid: 4119, name: '自走麻将' },
];
