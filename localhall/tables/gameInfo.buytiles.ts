import type { TableRows } from '../resources.ts';

const rules = 'ab_rule://rule_4145';

export const gameInfo: TableRows<'gameInfo'>['rows'] = [
  { gameid: 4145, name: '买牌', rule_url_new: rules, rule2_url: rules },
];
