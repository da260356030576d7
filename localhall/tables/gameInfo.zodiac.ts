import type { TableRows } from '../resources.ts';

const rules = (gameid: number) => ({ rule_url_new: `ab_rule://rule_${gameid}`, rule2_url: `ab_rule://rule_${gameid}` });

export const gameInfo: TableRows<'gameInfo'>['rows'] = [
  { gameid: 4123, name: '多宝血流', ...rules(4123) },
  { gameid: 4146, name: '十二生肖', ...rules(4146) },
  { gameid: 4150, name: '十二星座', ...rules(4150) },
];
