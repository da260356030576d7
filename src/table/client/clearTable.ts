import { globalData } from '../../core/state/GlobalData.ts';
import type { mjClientBase } from './mjClientBase.ts';

type Cleared = Pick<mjClientBase, 'gameDesk'> & {
  offer?: Pick<mjClientBase['offer'], 'close'>;
  data: { init?(seats: number): void };
};

/** Nothing of a hand is left: no question, no record, no tiles. Cards have a record of their own. */
export function clearTable({ offer, data, gameDesk }: Cleared, seats: number = globalData.pNumMax): void {
  offer?.close();
  data.init?.(seats);
  gameDesk.on_init();
}
