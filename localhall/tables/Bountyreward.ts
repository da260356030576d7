import { COINS, DIAMONDS } from '../items.ts';
import type { TableRows } from '../resources.ts';

const CROWN = 20004;

type Row = TableRows<'Bountyreward'>['rows'][number];

/**
 * Every fifth level has a bigger reward for players with the card. Some levels have no free reward, others none for the
 * card.
 */
function rowOf(id: number): Row {
  const isBig = id % 5 === 0;
  const free: Partial<Row> = id % 4 === 3 ? {} : { normal_gift: [COINS], normal_num: [1000 * id] };
  const paid: Partial<Row> = isBig
    ? { high_gift: [DIAMONDS, 901], high_num: [10 * id, 3] }
    : id % 7 === 6
      ? {}
      : { high_gift: [id % 2 ? COINS : 902], high_num: [id % 2 ? 4000 * id : 2] };
  const last: Partial<Row> = id === 20 ? { high_gift: [CROWN], high_num: [1] } : {};
  return { id, bounty_lv: id, if_highlight: Number(isBig), ...free, ...paid, ...last };
}

/** The levels of the bounty pass. */
export const Bountyreward: TableRows<'Bountyreward'> = {
  id: 'id',
  rows: Array.from({ length: 20 }, (_, at) => rowOf(at + 1)),
};
