import type { TableRows } from '../resources.ts';

const rules = 'ab_rule://rule_4041';

const TITLES: Record<string, string> = { swap: '换三张', missing: '定缺', leave: '血战到底', stay: '血流成河' };

/** What a blood battle has to be explained with; the last page says what becomes of winners. */
function pages(last: string) {
  const names = ['swap', 'missing', last];
  const [pictures, titles] = [names.map((name) => `rules://${name}`), names.map((name) => TITLES[name]!)];
  return { rule_img: pictures, rule_img_des: titles, ingamerule_img: pictures, ingamerule_img_des: titles };
}

export const gameInfo: TableRows<'gameInfo'> = {
  id: 'gameid',
  rows: [
    { gameid: 1066, name: '大众麻将' },
    { gameid: 4010, name: '天津麻将' },
    {
      gameid: 4041,
      name: '血战到底',
      rule_url_new: rules,
      rule2_url: rules,
      assistantTips: [1, 5, -1],
      ...pages('leave'),
    },
    { gameid: 4064, name: '血流成河', ...pages('stay') },
    { gameid: 4132, name: '大同拐三角', rule_url_new: 'ab_rule://rule_4132', rule2_url: 'ab_rule://rule_4132' },
    { gameid: 4135, name: '杭州麻将', rule_url_new: 'ab_rule://rule_4135', rule2_url: 'ab_rule://rule_4135' },
    { gameid: 4128, name: '山西报听' },
    { gameid: 4134, name: '山西混牌报听' },
  ],
};
