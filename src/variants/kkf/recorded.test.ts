/*
 * Checks that the kind of a wild tile survives recording: the recorder adds it to the tile's flag,
 * and the reader for the same message id subtracts it again.
 */
import { expect, test } from 'vitest';
import type { RecordedMove } from '../../table/replay/moveReaders.ts';
import { kkf } from './messages.ts';
import { MESSAGE_RECORDERS, moveReaders } from './recorded.ts';

test('a replay shows the recorded kind of the wild tile, and none if only the usual flag was recorded', () => {
  const record = MESSAGE_RECORDERS[kkf.OPT_FAN_LAIZI]!;
  const read = moveReaders[kkf.OPT_FAN_LAIZI]!;
  for (const IsFengLai of [0, 1, 2, 3, 4]) {
    const move = record({ laizp: 32, laiz: 33, GudingGang: 5, GudingGang2: 7, IsFengLai });
    expect(read(move as RecordedMove)).toMatchObject({ message: { IsFengLai } });
  }

  // The reader takes the kind from the second tile only, and a difference below 0 counts as 0.
  const tiles = [32, 33].map((paiVal) => ({ paiVal, paiflg: 1, paiIndex: 0, paifrom: 0 }));
  expect(read({ paiArr: tiles } as object as RecordedMove)).toMatchObject({ message: { IsFengLai: 0 } });
});
