import type { ReplayOper, ReplayPai } from './replayFile.ts';

/**
 * A recorded move. Recordings can only store tiles, so in some moves the fields of the tiles contain other values.
 */
export interface RecordedMove extends ReplayOper {
  paiArr: [ReplayPai, ...ReplayPai[]];
}

/** A message in the form in which the server sends it to the table. */
export interface ReplayedMessage {
  id: number;
  message: any;
}

/**
 * Functions that convert recorded moves back into the server's messages, by operation code. A move can stand for several
 * messages.
 */
export type MoveReaders = Readonly<Record<number, (move: RecordedMove) => ReplayedMessage | ReplayedMessage[]>>;
