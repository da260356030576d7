import type { Seat } from '../protocol/seats.ts';

/**
 * A message of a recorded hand that contains other values than tiles. Recordings can only store tiles, so these values
 * are stored in the fields of tiles.
 */
export interface RecordedValues {
  pSite: Seat;
  paiArr: readonly { paiVal: number; paiflg: number }[];
}

/** Whether a message comes from a recorded hand, not from the server. */
export const isRecorded = (message: object): message is RecordedValues => 'paiArr' in message;
