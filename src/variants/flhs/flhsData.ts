import { globalData } from '../../core/state/GlobalData.ts';
import type { Badge, SeatMarks } from '../../table/client/mjDataBase.ts';
import { flowData } from '../../table/flow/flowData.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { KINDS, PICTURES } from './cards.ts';
import { flhsKinds } from './winKinds.ts';

export class flhsData extends flowData {
  override readonly winKinds = flhsKinds;
  /** By seat and kind. Written on arrival, so a restored table, which comes later, must not empty them. */
  cards: number[][] = [];
  /** Cards that the player may still summon for nothing. */
  free = 0;

  heldBy(seat: Seat): number[] {
    return this.cards[seat] ?? KINDS.map(() => 0);
  }

  /** The player's own cards lie before him. */
  override seatMarks(seat: Seat): SeatMarks {
    const held = seat === globalData.mySite ? [] : this.heldBy(seat);
    const badges = held.flatMap((count, kind) =>
      Array.from({ length: count }, (_, at): Badge => ({ words: `${kind}.${at}`, art: PICTURES[kind] })),
    );
    return { ...super.seatMarks(seat), badges };
  }
}
