import type { TableRows } from '../resources.ts';
import { explained } from './gameInfo.ts';

const rules = (gameid: number) => ({ rule_url_new: `ab_rule://rule_${gameid}`, rule2_url: `ab_rule://rule_${gameid}` });

export const gameInfo: TableRows<'gameInfo'>['rows'] = [
  { gameid: 4128, name: '山西报听', ...rules(4128), ...explained({ mustDeclare: '报听' }) },
  { gameid: 4134, name: '山西混牌报听', ...rules(4134), ...explained({ mustDeclare: '报听', next: '混牌' }) },
];
