import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { isRecorded, type RecordedValues } from '../../table/replay/recordedValues.ts';
import type { messages } from './messages.ts';

/** A player has doubled the value of the next win. */
export type Double = MessageOf<typeof messages.OPT_JIABEI>;

export const recordDouble = ({ pSite, beiShu, maxbeiShu }: Double): RecordedValues => ({
  pSite,
  paiArr: [{ paiVal: beiShu, paiflg: maxbeiShu }],
});

/** Reads a message from the server or from a recorded hand. */
export function readDouble(message: Double | RecordedValues): Double {
  if (!isRecorded(message)) return message;
  const { paiVal: beiShu, paiflg: maxbeiShu } = message.paiArr[0]!;
  return { pSite: message.pSite, beiShu, maxbeiShu };
}
