import { globalData } from '../../core/state/GlobalData.ts';
import type { mjClientBase } from './mjClientBase.ts';

type ClearableTable = Pick<mjClientBase, 'gameDesk'> & {
  offer?: Pick<mjClientBase['offer'], 'close'>;
  data: { init?(seats: number): void };
};

/**
 * Clears everything that belongs to a hand: the open offer, the table's data and the tiles. `data.init` is missing in
 * card games, which clear their data themselves.
 */
export function clearTable({ offer, data, gameDesk }: ClearableTable, seats: number = globalData.pNumMax): void {
  offer?.close();
  data.init?.(seats);
  gameDesk.on_init();
}
