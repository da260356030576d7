import type { TableRows } from '../resources.ts';

export const gameInfo: TableRows<'gameInfo'>['rows'] = [
  { gameid: 4137, name: '次胡麻将', rule_url_new: 'ab_rule://rule_4137', rule2_url: 'ab_rule://rule_4137' },
];
