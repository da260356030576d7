import type { TableRows } from '../resources.ts';

const rules = (gameid: number) => ({ rule_url_new: `ab_rule://rule_${gameid}`, rule2_url: `ab_rule://rule_${gameid}` });

const TITLES: Record<string, string> = { leave: '血战到底', stay: '血流成河' };

/** Pages with their titles, for the lobby and for players who sit down at the game for the first time. */
export function explained(pages: Record<string, string>) {
  const [pictures, titles] = [Object.keys(pages).map((name) => `rules://${name}`), Object.values(pages)];
  return { rule_img: pictures, rule_img_des: titles, ingamerule_img: pictures, ingamerule_img_des: titles };
}

/** The pages that explain a blood battle. The last one tells what happens to winners. */
const pages = (last: string) => explained({ swap: '换三张', missing: '定缺', [last]: TITLES[last]! });

export const gameInfo: TableRows<'gameInfo'> = {
  id: 'gameid',
  rows: [
    { gameid: 1066, name: '大众麻将', ...rules(1066) },
    {
      gameid: 4041,
      name: '血战到底',
      ...rules(4041),
      assistantTips: [1, 5, -1],
      ...pages('leave'),
    },
    { gameid: 4064, name: '血流成河', ...rules(4064), ...pages('stay') },
    { gameid: 4132, name: '大同拐三角', ...rules(4132) },
    { gameid: 4135, name: '杭州麻将', ...rules(4135) },
  ],
};
