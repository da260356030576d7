import type { Row, TableRows } from '../resources.ts';

const entry = (id: number, icon: string, overrides: Partial<Row<'btnEntry'>> = {}) => ({
  id,
  goto: id,
  icon: `hall_icon://game-${icon}`,
  lastruleid: [],
  systemid: 0,
  tipsname: '',
  ...overrides,
});

/** The games on the hall's main screen. */
export const btnEntry: TableRows<'btnEntry'> = {
  id: 'id',
  rows: [
    entry(1, 'mahjong', { tipsname: '热门' }),
    entry(2, 'kawuxing', { tipsname: '新区' }),
    entry(3, 'doudizhu'),
    entry(4, 'guandan', { goto: 14 }),
    entry(5, 'ten'),
    entry(6, 'chess'),
    entry(7, 'friends'),
    entry(8, 'trophy'),
    // The button for the tasks, in the bar at the bottom of the hall's main screen.
    entry(9, 'mahjong'),
  ],
};
