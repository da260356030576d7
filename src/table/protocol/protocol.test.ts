/*
 * Checks table messages and seat numbering against values worked out by hand. A draft is encoded
 * by its layout, and the bytes are either compared directly or decoded again, which also shows the
 * lengths that the encoder filled in. The seat cases convert between seats, screen positions and
 * winds, partly in both directions.
 */
import { expect, test } from 'vitest';
import { Opt_Enum_MJ } from './codes.ts';
import { common } from './common.ts';
import { i8, i16, type Layout, list } from './layouts.ts';
import { readAnswer, requests, tableAnswer, tableRequest } from './requests.ts';
import { seatAt, viewOf, windAt, windOf } from './seats.ts';
import { defineTableMessages } from './TableMessages.ts';

/** Returns a record in which every list has two items. */
function fillLayout(layout: Layout): Record<string, unknown> {
  const names = Object.keys(layout);
  return Object.fromEntries(
    names.map((name, at) => {
      // Lists have an `item`: scalar items, recognized by `read`, become 0 and 1, while nested
      // layouts are filled recursively. The field right before a list holds its length, so it gets
      // 2 to agree with the two items.
      const part = layout[name]!;
      if ('item' in part) return [name, [0, 1].map((k) => ('read' in part.item ? k : fillLayout(part.item)))];
      const next = layout[names[at + 1]!];
      return [name, typeof part.none === 'string' ? '清一色:杠' : next && 'item' in next ? 2 : 5];
    }),
  );
}

test('every common table message decodes to what was encoded', () => {
  for (const [name, layout] of Object.entries(common.layouts)) {
    const body = fillLayout(layout);
    const id = common[name as keyof typeof common.layouts];
    expect(common.DecodeMsg(id, common.encode(id, body)), name).toEqual(body);
  }
});

test('numbers are written with their exact width, little-endian and without gaps', () => {
  const offer = {
    pSite: 2,
    operIndex: 258,
    optArr: [{ operCode: Opt_Enum_MJ.OPT_CHU_PAI, flgAuto: 2, paiArr: [{ paiVal: 21 }] }],
  };

  // 258 is 2 + 1 × 256, hence the bytes 2, 1. The next 1 is the length of `optArr`, and the 1
  // before 21 that of `paiArr`; the offer gives neither. The final 0 is a field it leaves out.
  expect([...common.encode(common.OPT_OPERLIST, offer)]).toEqual([2, 2, 1, 1, 200, 0, 2, 1, 21, 0]);
  expect([...tableAnswer(Opt_Enum_MJ.OPT_PENG, { pSite: 1, operIndex: 7, paiArr: [5, 5] }).Encode()]).toEqual([
    1, 7, 0, 2, 5, 5,
  ]);

  // 300 is 256 + 44, and a single byte keeps only the 44, which is 0x2c.
  expect([...tableRequest(requests.OPT_RECONECT, { uid: 300 }).Encode()]).toEqual([0x2c]);
  expect([...tableRequest(requests.PRESET_TILES, { pSite: 1, isClear: 1 }).Encode()]).toEqual([1, 1, 0]);
  expect([...common.encode(common.OPT_JIA_PIAO, {})]).toEqual([0]);
});

test('message sets can add, change and remove messages of another set', () => {
  // A bare layout keeps the id of the message it replaces, while a pair brings its own id.
  const own = common
    .with({ OPT_JIA_PIAO: { piao: i8 }, COUNTED: [600, { count: i16, values: list(i8) }], BIRDS: [301, { bird: i8 }] })
    .without('HAND_RANKING');

  expect(own.OPT_JIA_PIAO).toBe(common.OPT_JIA_PIAO);
  expect(own.DecodeMsg(own.OPT_JIA_PIAO, Uint8Array.of(3))).toEqual({ piao: 3 });
  expect(own.DecodeMsg(own.COUNTED, Uint8Array.of(2, 0, 7, 9))).toEqual({ count: 2, values: [7, 9] });
  // Both calls return a new set, so `common` doesn't gain `COUNTED`.
  expect([own.layoutOf(common.HAND_RANKING), common.layoutOf(own.COUNTED)]).toEqual([undefined, undefined]);
  // `BIRDS` has the id of `LAZHUANG_START`, and therefore replaces it.
  expect([own.BIRDS, 'LAZHUANG_START' in own]).toEqual([common.LAZHUANG_START, false]);
});

test('the length of a list can be given by an earlier field', () => {
  // `kinds` gives the length although `other` stands in between. Left out of the draft, it is
  // written as 1, the number of values.
  const messages = defineTableMessages({ COUNTED: [1, { kinds: i8, other: i8, values: list(i8, 'kinds') }] });
  expect(messages.encode(messages.COUNTED, { values: [4] })).toEqual(Uint8Array.of(1, 0, 4));
});

test('the server distinguishes answers to offers from acknowledgements', () => {
  expect(
    readAnswer(
      Opt_Enum_MJ.OPT_PENG,
      tableAnswer(Opt_Enum_MJ.OPT_PENG, { pSite: 1, operIndex: 7, paiArr: [5] }).Encode(),
    ),
  ).toEqual({
    pSite: 1,
    operIndex: 7,
    paiNum: 1,
    paiArr: [5],
  });
  expect(readAnswer(common.OPT_FA_PAI, new Uint8Array())).toBeNull();
});

// `views` is indexed by seat, `shown` by position. With two seats and owner 1, position 0 is seat
// 1 in the west; position 1 is empty and gets (2 + 1) % 4 = 3, north.
test.each([
  { seats: 4, owner: 2, views: [2, 3, 0, 1], shown: '西北东南' },
  { seats: 4, owner: 0, views: [0, 1, 2, 3], shown: '东南西北' },
  { seats: 3, owner: 0, views: [0, 1, 3], shown: '东南北西' },
  { seats: 3, owner: 1, views: [3, 0, 1], shown: '南西北东' },
  { seats: 3, owner: 2, views: [1, 3, 0], shown: '西东北南' },
  { seats: 2, owner: 1, views: [2, 0], shown: '西北东南' },
])('computes the positions and winds of $seats players as seen from seat $owner', ({ seats, owner, views, shown }) => {
  expect(views.map((_, seat) => viewOf(seat, seats, owner))).toEqual(views);
  expect([0, 1, 2, 3].map((view) => '东南西北'[windAt(view, seats, owner)]).join('')).toBe(shown);
  expect(views.map((view) => seatAt(view, seats, owner))).toEqual(views.map((_, seat) => seat));
  expect([viewOf(seats, seats, owner), windOf(-1, seats)]).toEqual([-1, -1]);
});
