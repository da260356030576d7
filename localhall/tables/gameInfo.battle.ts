import type { TableRows } from '../resources.ts';

const rules = 'ab_rule://rule_4148';

export const gameInfo: TableRows<'gameInfo'>['rows'] = [
  { gameid: 4148, name: '红中血流', rule_url_new: rules, rule2_url: rules },
];
