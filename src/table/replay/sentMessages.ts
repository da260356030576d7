import type { TableMessages } from '../protocol/TableMessages.ts';
import type { RecordedMove, ReplayedMessage } from './moveReaders.ts';
import type { ReplayOper, ReplayPai } from './replayFile.ts';

/** The bytes that fit into the fields of a recorded tile. */
const TILE_BYTES = 4;
/** The number of tiles in a recorded event is a signed byte. */
const MAX_TILES = 127;
/** In place of a tile's value, this marks an event that contains a message. No real tile has this value. */
const MESSAGE_MARK = -1;

/**
 * Records a message exactly as it was sent, so that replays can show it with the table's usual step. Recorded events can
 * only contain tiles, so the message's bytes are stored in the fields of tiles. The first tile marks such an event and
 * says how many bytes of the last tile are unused.
 */
export function recordMessage(messages: TableMessages<any>, id: number, draft: object): ReplayOper {
  const bytes = messages.encode(id, draft);
  const tileCount = Math.ceil(bytes.length / TILE_BYTES);
  if (tileCount >= MAX_TILES) throw new Error(`message ${messages.nameOf(id)} is too long for a recording`);

  const unusedBytes = tileCount * TILE_BYTES - bytes.length;
  const mark: ReplayPai = { paiVal: MESSAGE_MARK, paiflg: 0, paiIndex: unusedBytes, paifrom: 0 };
  const tiles = Array.from({ length: tileCount }, (_, index): ReplayPai => {
    const start = index * TILE_BYTES;
    const [paiVal = 0, paiflg = 0, paiIndex = 0, paifrom = 0] = bytes.subarray(start, start + TILE_BYTES);
    return { paiVal, paiflg, paiIndex, paifrom };
  });

  return { operCode: id, pSite: 0, paiArr: [mark, ...tiles] };
}

/** Returns the message that `recordMessage` has stored in an event, or null if the event contains a move. */
export function readSentMessage(messages: TableMessages<any>, event: RecordedMove): ReplayedMessage | null {
  const { operCode: id, paiArr } = event;
  const [{ paiVal: mark, paiIndex: unusedBytes }, ...tiles] = paiArr;
  if (mark !== MESSAGE_MARK) return null;

  const allBytes = Uint8Array.from(
    tiles.flatMap(({ paiVal, paiflg, paiIndex, paifrom }) => [paiVal, paiflg, paiIndex, paifrom]),
  );
  const message = messages.DecodeMsg(id, allBytes.subarray(0, allBytes.length - unusedBytes));
  return message && { id, message };
}
