/*
 * Compares encoded messages of the Tianjin tables with fixed bytes, then decodes them again. The
 * fixed bytes matter because a field moved in a layout would change encoding and decoding alike,
 * and the content would still come back intact.
 */
import { expect, test } from 'vitest';
import type { TableMessages } from '../../table/protocol/TableMessages.ts';
import { gdf, tdh, tg, tjfk } from './messages.ts';

const tile = (paiVal: number, paiflg = 1) => ({ paiVal, paiflg });
/**
 * A discard with the value 6 and the level 3. After the seat, they are encoded as the count 02,
 * then 06 00 02 and 03 00 02: value, flag and owner.
 */
const tilesOfSeat2 = [6, 3].map((paiVal) => ({ paiVal, paiflg: 0, paiOwner: 2 }));
const raised = { la_jiArr: [1, 0, 2, 1], laiziArr: [tile(12, 2), tile(13)] };
const winds = [tile(1, 2), tile(2), tile(3), tile(4)];
/**
 * Numbers of four bytes start with the lowest: 12,345 becomes 39 30 00 00, and -250 becomes 06 ff
 * ff ff.
 */
const points = { pSite: 1, fen: 12_345, change: -250 };

test.each<[string, TableMessages<any>, number, object, string]>([
  [
    'the declaration of a ready hand at a certain level',
    tg,
    tg.SHANG_DA_TAI,
    { pSite: 2, paiArr: tilesOfSeat2 },
    '020206000203000200',
  ],
  [
    'the state after a reconnect with declared hands',
    tg,
    tg.Reconect_SELF,
    { ...raised, tingdataArr: [{ shangtaiNum: 1 }, {}, { isdubao: 1 }, {}] },
    '000401000201020c020d01040001000001000000',
  ],
  [
    'the state after a reconnect with multipliers for passed-up wins',
    tjfk,
    tjfk.Reconect_SELF,
    { ...raised, jiabei: [0, 2, 0, 8] },
    '000401000201020c020d010400000000020000000000000008000000',
  ],
  [
    'the announcement that all winds are wild',
    gdf,
    gdf.OPT_FAN_LAIZI,
    { paiIndex: 83, laizp: 1, paiflg: 2, paiArr: winds, touzArr: [3, 5] },
    '530102040102020103010401020305',
  ],
  [
    'the state after a reconnect with wild winds',
    gdf,
    gdf.Reconect_SELF,
    { la_jiArr: [0, 1, 0, 2], laiziArr: winds, laizp: 1 },
    '00040001000204010202010301040101',
  ],
  [
    'the state after a reconnect with the players’ stakes',
    tdh,
    tdh.Reconect_SELF,
    { infoList: [{ piao: 2 }, { PiaoOver: 1 }, { piao: 4 }, {}] },
    '040200000104000000',
  ],
  [
    'a result whose scores consist of several parts',
    tdh,
    tdh.OPT_RESULT,
    { scoreArr: [points], showtime: 3, fendArr: [{ fendArr: [-200, -50, 0] }] },
    '01013930000006ffffff000003010338ffffffceffffff00000000',
  ],
])('%s keeps its content when the message is encoded and decoded', (_, messages, id, draft, hex) => {
  const bytes = messages.encode(id, draft);
  expect(Buffer.from(bytes).toString('hex')).toBe(hex);
  // The decoded message may contain more than the draft, because fields that the draft leaves out
  // come back too.
  expect(messages.DecodeMsg(id, bytes)).toMatchObject(draft);
});
