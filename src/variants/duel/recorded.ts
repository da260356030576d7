/*
 * Converts doubling messages to the tile-based shape of recorded moves and back, and restores
 * treasure messages from the same shape.
 */
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import type { MoveReaders } from '../../table/replay/moveReaders.ts';
import { messages } from './messages.ts';

/**
 * The multiplier becomes a tile value and the limit its flag: 4 of 16 gives { paiVal: 4, paiflg:
 * 16 }.
 */
export const recordDouble = ({ pSite, beiShu, maxbeiShu }: MessageOf<typeof messages.OPT_JIABEI>) => ({
  pSite,
  paiArr: [{ paiVal: beiShu, paiflg: maxbeiShu }],
});

export const moveReaders: MoveReaders = {
  [messages.OPT_JIABEI]: ({ pSite, paiArr: [{ paiVal: beiShu, paiflg: maxbeiShu }] }) =>
    messages.create(messages.OPT_JIABEI, { pSite, beiShu, maxbeiShu }),
  [messages.OPT_BAIPAI_ERRENMJ]: ({ paiArr }) => messages.create(messages.OPT_BAIPAI_ERRENMJ, { baopaiArr: paiArr }),
};
