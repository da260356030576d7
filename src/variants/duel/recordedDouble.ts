import type { Seat } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import type { messages } from './messages.ts';

/** A player has doubled the value of the next win. */
export type Double = MessageOf<typeof messages.OPT_JIABEI>;

/** The same in a recorded hand. It can only store tiles, so the multipliers are stored in the fields of one. */
interface RecordedDouble {
  pSite: Seat;
  paiArr: readonly { paiVal: number; paiflg: number }[];
}

export const recordDouble = ({ pSite, beiShu, maxbeiShu }: Double): RecordedDouble => ({
  pSite,
  paiArr: [{ paiVal: beiShu, paiflg: maxbeiShu }],
});

/** Reads a message from the server or from a recorded hand. */
export function readDouble(message: Double | RecordedDouble): Double {
  if (!('paiArr' in message)) return message;
  const { paiVal: beiShu, paiflg: maxbeiShu } = message.paiArr[0]!;
  return { pSite: message.pSite, beiShu, maxbeiShu };
}
