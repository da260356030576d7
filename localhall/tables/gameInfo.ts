import type { TableRows } from '../resources.ts';

const rules = 'ab_rule://rule_4041';

export const gameInfo: TableRows<'gameInfo'> = {
  id: 'gameid',
  rows: [
    { gameid: 1066, name: '大众麻将' },
    { gameid: 4010, name: '天津麻将' },
    { gameid: 4041, name: '血战到底', rule_url_new: rules, rule2_url: rules },
    { gameid: 4064, name: '血流成河' },
    { gameid: 4132, name: '大同拐三角' },
    { gameid: 4135, name: '杭州麻将' },
    { gameid: 4115, name: '神兽宝藏' },
  ],
};
