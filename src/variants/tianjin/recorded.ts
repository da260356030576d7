import type { MoveReaders } from '../../table/replay/moveReaders.ts';
import { tdh as messages } from './messages.ts';

/** In the recording, there is a tile for each seat, whose value is the stake that the player has chosen. */
export const recordStakes = (stakes: readonly number[]) => ({ paiArr: stakes.map((paiVal) => ({ paiVal })) });

export const moveReaders: MoveReaders = {
  [messages.OPT_NOTICE_PIAO]: ({ paiArr }) =>
    messages.create(messages.OPT_NOTICE_PIAO, { piaoArr: paiArr.map(({ paiVal: stake }) => stake) }),
};
