import type { TableRows } from '../resources.ts';

const rules = 'ab_rule://rule_4003';

export const gameInfo: TableRows<'gameInfo'>['rows'] = [
  { gameid: 4003, name: '象棋', rule_url_new: rules, rule2_url: rules },
];
