/*
 * Packs messages, compares them with fixed bytes and unpacks them again, which checks the head,
 * the message numbers and nested content together.
 */
import { expect, test } from 'vitest';
import { schema } from '../../../localhall/battleroom/schema.ts';
import { pack, unpack } from './frames.ts';
import type { BattleMessageName } from './schema.ts';

// Each hex string starts with `0007`, the head's length; then come type, session and req.
// `C2s_Game_end` is unnumbered: its 7 is sent as session 0, yet req stays 1. A negative `gold_num`
// takes ten bytes as a varint.
test.each<[name: BattleMessageName, body: object, session: number, hex: string]>([
  ['C2s_Xintiao', {}, 1, '000708d70110011801'],
  ['C2s_Game_end', {}, 7, '000708aa0110001801'],
  ['C2s_Rsp_Going_play_game', {}, 0, '0007089b0210001800'],
  [
    'S2c_Notice_newRound',
    { stype: 'ExchangeCards', time: 1700000012 },
    0,
    '000708c501100018000a0d45786368616e67654361726473108ce2cfaa06',
  ],
  [
    'S2c_Tip',
    {
      tip: [
        { op: 1 },
        { op: 4, args: { peng: { card1: 53, card2: 54 } } },
        { op: 5, args: { gangs: [{ card: 56, cards: [53, 54, 55], type: 8 }] } },
      ],
    },
    0,
    '000708ae01100018000a0208010a0a080412060a04083510360a0f0805120b1209083812033536371808',
  ],
  [
    'S2c_WlResult',
    {
      currencys: [
        { p_id: 100002, gold_num: -200 },
        { p_id: 100003, gold_num: 200 },
      ],
    },
    0,
    '000708c101100018000a0f08a28d0610b8feffffffffffffff010a0708a38d0610c801',
  ],
])('the message %s can be converted to bytes and back', (name, body, session, hex) => {
  const bytes = pack(schema, name, body, session);
  expect(Buffer.from(bytes).toString('hex')).toBe(hex);
  // Only a partial match, because a received record also has the fields that weren't sent.
  expect(unpack(schema, bytes)).toMatchObject({ name, message: body });
});
