import type { TableRows } from '../resources.ts';

export const gameInfo: TableRows<'gameInfo'>['rows'] = [
  { gameid: 4118, name: '开口翻', rule_url_new: 'ab_rule://rule_4118', rule2_url: 'ab_rule://rule_4118' },
  { gameid: 4120, name: '疯狂开口翻', rule_url_new: 'ab_rule://rule_4120', rule2_url: 'ab_rule://rule_4120' },
];
