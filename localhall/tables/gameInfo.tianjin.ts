import type { TableRows } from '../resources.ts';
import { rulesPages, rulesText } from './gameInfo.ts';

const RAISE = { raise: '坐庄与拉庄' };
const PLAIN = { ...RAISE, turned: '混牌与自摸' };

/** Describes one of the Tianjin games. `rulesOf` is the id of another game if it is played by that game's rules. */
const row = (gameid: number, name: string, pages: Record<string, string>, rulesOf = gameid) => ({
  gameid,
  name,
  ...rulesText(rulesOf),
  ...rulesPages(pages),
});

export const gameInfo: TableRows<'gameInfo'>['rows'] = [
  row(1079, '刮大风', { ...PLAIN, winds: '刮大风' }),
  row(1080, '天津上台', { ...PLAIN, levels: '独暴与上台' }),
  row(4010, '天津麻将', PLAIN),
  row(4023, '刮大风', { ...PLAIN, winds: '刮大风' }, 1079),
  row(4024, '天津上台', { ...PLAIN, levels: '独暴与上台' }, 1080),
  row(4035, '天津下炮', { turned: '混牌与自摸' }),
  row(4098, '天津翻倍', { ...PLAIN, letGo: '过胡' }),
];
