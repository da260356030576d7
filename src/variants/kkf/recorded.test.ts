import { expect, test } from 'vitest';
import { kkf } from './messages.ts';
import { MESSAGE_RECORDERS, readWildKind } from './recorded.ts';

test('a replay shows the recorded kind of the wild tile, and none if only the usual flag was recorded', () => {
  const record = MESSAGE_RECORDERS[kkf.OPT_FAN_LAIZI]!;
  const flip = { laizp: 32, laiz: 33, GudingGang: 5, GudingGang2: 7 };
  const kinds = [0, 1, 2, 3, 4];
  expect(kinds.map((IsFengLai) => readWildKind(record({ ...flip, IsFengLai })))).toEqual(kinds);

  const tiles = [32, 33].map((paiVal) => ({ paiVal, paiflg: 1, paiIndex: 0, paifrom: 0 }));
  expect(readWildKind({ pSite: 0, paiArr: tiles })).toBe(0);
});
