import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import type { MoveReaders } from '../../table/replay/moveReaders.ts';
import { BLACK } from './chickens.ts';
import { messages } from './messages.ts';

/** In the recording, the tile's flag says whether the chicken (bonus tile) was discarded or claimed. */
export const recordFirstChicken = ({ pSite, paiVal, jipaiFlg }: MessageOf<typeof messages.FIRST_CHICKEN>) => ({
  pSite,
  paiArr: [{ paiVal, paiflg: jipaiFlg }],
});

export const moveReaders: MoveReaders = {
  [messages.FIRST_CHICKEN]: ({ pSite, paiArr: [{ paiVal, paiflg: jipaiFlg }] }) =>
    messages.create(messages.FIRST_CHICKEN, { pSite, paiVal, jipaiFlg, isWugu: Number(paiVal === BLACK) }),
};
