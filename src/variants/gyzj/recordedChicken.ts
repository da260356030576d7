import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { isRecorded, type RecordedValues } from '../../table/replay/recordedValues.ts';
import { BLACK } from './chickens.ts';
import type { messages } from './messages.ts';

/** A player has discarded the first chicken (bonus tile) of its kind, or another player has claimed it. */
export type FirstChicken = MessageOf<typeof messages.FIRST_CHICKEN>;

/** In the recording, the tile's flag says whether the chicken was discarded or claimed. */
export const recordFirstChicken = ({ pSite, paiVal, jipaiFlg }: FirstChicken): RecordedValues => ({
  pSite,
  paiArr: [{ paiVal, paiflg: jipaiFlg }],
});

/** Reads a message from the server or from a recorded hand. */
export function readFirstChicken(
  message: FirstChicken | RecordedValues,
): Pick<FirstChicken, 'pSite' | 'jipaiFlg' | 'isWugu'> {
  if (!isRecorded(message)) return message;
  const { paiVal, paiflg: jipaiFlg } = message.paiArr[0]!;
  return { pSite: message.pSite, jipaiFlg, isWugu: Number(paiVal === BLACK) };
}
