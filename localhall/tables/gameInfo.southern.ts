import type { TableRows } from '../resources.ts';

const rules = (gameid: number) => ({ rule_url_new: `ab_rule://rule_${gameid}`, rule2_url: `ab_rule://rule_${gameid}` });

export const gameInfo: TableRows<'gameInfo'>['rows'] = [
  { ...rules(4133), gameid: 4133, name: '贵阳捉鸡' },
  { ...rules(4136), gameid: 4136, name: '长沙麻将' },
  { ...rules(4149), gameid: 4149, name: '长沙赖子' },
];
