import type { Badge, SeatMarks } from '../../table/client/mjDataBase.ts';
import { flowData } from '../../table/flow/flowData.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { PICTURES } from './cards.ts';

export class flhsData extends flowData {
  /** By seat and kind. Written on arrival, so a restored table, which comes later, must not empty them. */
  cards: number[][] = [];

  override seatMarks(seat: Seat): SeatMarks {
    const held = this.cards[seat] ?? [];
    const badges = held.flatMap((count, kind) =>
      Array.from({ length: count }, (_, at): Badge => ({ words: `${kind}.${at}`, art: PICTURES[kind] })),
    );
    return { ...super.seatMarks(seat), badges };
  }
}
