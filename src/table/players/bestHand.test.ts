/*
 * Checks that best hands survive the trip from hexadecimal text and back, that bad text gives
 * null, and how the standing tiles are sorted.
 */
import { expect, test } from 'vitest';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import { decodePaiData, encodePaiData, standingTiles } from './bestHand.ts';

const TEXT = '0100020a0005010a0001cc0004200a200a200a200a000900e6b885e4b880e889b2';

test('a decoded best hand encodes back to the same text', () => {
  const hand = decodePaiData(TEXT)!;
  expect(hand).toMatchObject({ lpaiVal: 10, txt: '清一色', cpgArr: [{ operCode: Opt_Enum_MJ.OPT_AGANG, painum: 4 }] });
  expect(standingTiles(hand)).toEqual([{ val: 5, flg: 1 }]);
  expect(encodePaiData(hand)).toBe(TEXT);
});

// '0000' has the length 0, so it reads as an empty hand; 'zz' makes a single byte, too short for
// the length.
test.each(['', undefined, '0000', '01000d0a', 'zz'])(
  'decoding the text %j, which isn’t a valid hand, returns null',
  (text) => {
    expect(decodePaiData(text)).toBeNull();
  },
);

test('the tiles of a best hand are listed with wild tiles first, and with the winning tile removed only once', () => {
  const tile = (val: number, flg = 0) => ({ val, flg });
  const handspaiArr = [tile(12), tile(11), tile(12), tile(11, 1), tile(11, 2)];
  const hand = decodePaiData(encodePaiData({ handspaiArr, lpaiVal: 12 }))!;
  // Only the first 12 is removed; flags 2, 1 and 0 then decide the order before the values.
  expect(standingTiles(hand)).toEqual([tile(11, 2), tile(11, 1), tile(11), tile(12)]);
});
