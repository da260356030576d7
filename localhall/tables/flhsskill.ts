import type { TableRows } from '../resources.ts';

/**
 * For all element cards: how many of a kind players can collect by summoning them, and by how many thousandths the fire
 * and mountain cards change a payment.
 */
const common = { Maximum: 3, buff_num: 1, buff_up: 200, buff_down: 200 };

export const flhsskill: TableRows<'flhsskill'> = {
  id: 'flhs_id',
  rows: [
    { ...common, flhs_id: 0, title: '风：没有听牌时，从接下来的两张牌中摸到更有用的一张' },
    { ...common, flhs_id: 1, title: '林：听牌以后，从接下来的四张牌中寻找能胡的牌' },
    { ...common, flhs_id: 2, title: '火：胡牌时多赢百分之二十' },
    { ...common, flhs_id: 3, title: '山：别人胡牌时少输百分之二十，也能挡住火' },
  ],
};
