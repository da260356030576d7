import type { TableRows } from '../resources.ts';

/** A game with the pages that explain it, in the lobby and to players who sit down for the first time. */
function info(gameid: number, name: string, pages: Record<string, string>) {
  const [pictures, titles] = [Object.keys(pages).map((page) => `rules://${page}`), Object.values(pages)];
  const rules = `ab_rule://rule_${gameid}`;
  return {
    gameid,
    name,
    rule_url_new: rules,
    rule2_url: rules,
    rule_img: pictures,
    rule_img_des: titles,
    ingamerule_img: pictures,
    ingamerule_img_des: titles,
  };
}

const duel = { treasure: '花牌与宝牌', declare: '报听', double: '加倍' };

export const gameInfo: TableRows<'gameInfo'>['rows'] = [
  info(4040, '二人麻将', duel),
  info(4115, '神兽宝藏', { ...duel, run: '三局宝藏' }),
  info(4113, '元素血流', { elements: '元素卡', wind: '风与林', fire: '火与山' }),
];
