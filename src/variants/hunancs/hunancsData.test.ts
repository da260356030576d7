/*
 * Checks how `choose` treats a tap when a kong of the tapped tile is offered beside a discard, and
 * when it is the only option.
 */
import { expect, test } from 'vitest';
import { tiles, tileValues } from '../../table/board/notation.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import { messages } from './messages.ts';
import { hunancsData } from './table.ts';

test('tapping a tile discards it, but never makes a kong that turns up tiles from the wall', () => {
  const option = (operCode: number, text: string) => {
    const paiArr = tileValues(text).map((paiVal) => ({ paiVal, paiflg: 0 }));
    return { operCode, flgAuto: 0, paiNum: paiArr.length, paiArr };
  };

  const discard = option(Opt_Enum_MJ.OPT_CHU_PAI, '3筒');
  const data = new hunancsData();

  // `toBe` compares identity, so the very option object from the list has to come back, not an
  // equal copy.
  expect(data.choose(tiles('3筒')[0]!, [discard, option(messages.OPENING_CONCEALED_KONG, '3333筒')])).toBe(discard);
  expect(data.choose(tiles('3筒')[0]!, [option(messages.OPENING_CONCEALED_KONG, '3333筒')])).toBe(null);
});
