import type { TableRows } from '../resources.ts';

export const gameInfo: TableRows<'gameInfo'>['rows'] = [
  { gameid: 4127, name: '红中麻将', rule_url_new: 'ab_rule://rule_4127', rule2_url: 'ab_rule://rule_4127' },
  { gameid: 4142, name: '疯狂红中', rule_url_new: 'ab_rule://rule_4142', rule2_url: 'ab_rule://rule_4142' },
];
