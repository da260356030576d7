import type { TableRows } from '../resources.ts';

/** The columns with the addresses of a game's rules, in friend rooms and everywhere else. */
export function rulesText(gameid: number) {
  const address = `ab_rule://rule_${gameid}`;
  return { rule_url_new: address, rule2_url: `${address}_friends` };
}

/**
 * The columns with the illustrated pages that explain a game, in its lobby and to players who sit down at it for the
 * first time. `pages` contains the title of each picture.
 */
export function rulesPages(pages: Record<string, string>) {
  const pictures = Object.keys(pages).map((name) => `rules://${name}`);
  const titles = Object.values(pages);
  return { rule_img: pictures, rule_img_des: titles, ingamerule_img: pictures, ingamerule_img_des: titles };
}

/**
 * The first rules pages of the blood battles below, in which a hand goes on after a win. Each game adds a page about
 * what happens to the winner.
 */
const BLOOD_PAGES = { swap: '换三张', missing: '定缺' };

/**
 * An assistant with at least two stars recommends a discard if the player hesitates for five seconds. The message stays
 * until the player moves.
 */
const withTips = { assistantTips: [1, 5, -1] } as const;

export const gameInfo: TableRows<'gameInfo'> = {
  id: 'gameid',
  rows: [
    { gameid: 1066, name: '大众麻将', ...rulesText(1066), ...withTips },
    {
      gameid: 4041,
      name: '血战到底',
      ...rulesText(4041),
      ...withTips,
      ...rulesPages({ ...BLOOD_PAGES, leave: '血战到底' }),
    },
    {
      gameid: 4064,
      name: '血流成河',
      ...rulesText(4064),
      ...withTips,
      ...rulesPages({ ...BLOOD_PAGES, stay: '血流成河' }),
    },
    { gameid: 4132, name: '大同拐三角', ...rulesText(4132), ...withTips },
    { gameid: 4135, name: '杭州麻将', ...rulesText(4135), ...withTips },
  ],
};
