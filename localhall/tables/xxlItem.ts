import { mjxxl_prop_id } from '../../src/puzzles/elimination/mjxxl_prop_id.ts';
import type { TableRows } from '../resources.ts';

const { shuffle, tip, exchange, undo } = mjxxl_prop_id;

/** For each prop (helping item) of the elimination game, the goods that contain one of it. */
export const xxlItem: TableRows<'xxlItem'> = {
  id: 'id',
  rows: [
    { id: shuffle, shopId: 811 },
    { id: tip, shopId: 813 },
    { id: exchange, shopId: 821 },
    { id: undo, shopId: 822 },
  ],
};
