import type { Seat } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { BLACK } from './chickens.ts';
import type { messages } from './messages.ts';

/** A player has discarded the first chicken (bonus tile) of its kind, or another player has claimed it. */
export type FirstChicken = MessageOf<typeof messages.FIRST_CHICKEN>;

/** The same in a recorded hand. It can only store tiles, so the flag of the tile contains which of the two it was. */
interface RecordedChicken {
  pSite: Seat;
  paiArr: readonly { paiVal: number; paiflg: number }[];
}

export const recordFirstChicken = ({ pSite, paiVal, jipaiFlg }: FirstChicken): RecordedChicken => ({
  pSite,
  paiArr: [{ paiVal, paiflg: jipaiFlg }],
});

/** Reads a message from the server or from a recorded hand. */
export function readFirstChicken(
  message: FirstChicken | RecordedChicken,
): Pick<FirstChicken, 'pSite' | 'jipaiFlg' | 'isWugu'> {
  if (!('paiArr' in message)) return message;
  const { paiVal, paiflg: jipaiFlg } = message.paiArr[0]!;
  return { pSite: message.pSite, jipaiFlg, isWugu: Number(paiVal === BLACK) };
}
