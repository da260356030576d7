import { expect, test } from 'vitest';
import { common } from './common.ts';
import { i8, i16, type Layout, list } from './layouts.ts';
import { readRequest, tableAnswer, tableRequest } from './requests.ts';
import { seatAt, viewOf, windAt, windOf } from './seats.ts';
import { TableMessages } from './TableMessages.ts';

/** Returns a record in which every list has two items. */
function fillLayout(layout: Layout): Record<string, unknown> {
  const names = Object.keys(layout);
  return Object.fromEntries(
    names.map((name, at) => {
      const part = layout[name]!;
      if ('item' in part) return [name, [0, 1].map((k) => ('read' in part.item ? k : fillLayout(part.item)))];
      const next = layout[names[at + 1]!];
      return [name, typeof part.none === 'string' ? '清一色:杠' : next && 'item' in next ? 2 : 5];
    }),
  );
}

test('every message decodes to what was encoded', () => {
  for (const [id, layout] of Object.entries(common.layouts)) {
    const body = fillLayout(layout);
    expect(common.DecodeMsg(Number(id) as 500, common.encode(Number(id) as 500, body)), id).toEqual(body);
  }
});

test('numbers are written with their exact width, little-endian and without gaps', () => {
  const offer = { pSite: 2, operIndex: 258, optArr: [{ operCode: 200, flgAuto: 2, paiArr: [{ paiVal: 21 }] }] };
  expect([...common.encode(500, offer)]).toEqual([2, 2, 1, 1, 200, 0, 2, 1, 21, 0]);
  expect([...tableAnswer(202, { pSite: 1, operIndex: 7, paiArr: [5, 5] }).Encode()]).toEqual([1, 7, 0, 2, 5, 5]);
  expect([...tableRequest(503, { uid: 300 }).Encode()]).toEqual([0x2c]);
  expect([...tableRequest(399, { pSite: 1, isClear: 1 }).Encode()]).toEqual([1, 1, 0]);
  expect([...common.encode(115, {})]).toEqual([0]);
});

test('message sets can add, replace and remove layouts of another set', () => {
  const own = common.with({ 115: { piao: i8 }, 600: { count: i16, values: list(i8) } }).without(350);
  expect(own.DecodeMsg(600, Uint8Array.of(2, 0, 7, 9))).toEqual({ count: 2, values: [7, 9] });
  expect([own.DecodeMsg(350 as never, new Uint8Array(9)), common.DecodeMsg(600 as never, new Uint8Array(9))]).toEqual([
    null,
    null,
  ]);
  expect(
    new TableMessages({ 1: { kinds: i8, other: i8, values: list(i8, 'kinds') } }).encode(1, { values: [4] }),
  ).toEqual(Uint8Array.of(1, 0, 4));
});

test('the server distinguishes answers to offers from acknowledgements', () => {
  expect(readRequest(202, tableAnswer(202, { pSite: 1, operIndex: 7, paiArr: [5] }).Encode())).toEqual({
    pSite: 1,
    operIndex: 7,
    paiNum: 1,
    paiArr: [5],
  });
  expect(readRequest(110, new Uint8Array())).toBeNull();
});

test.each([
  { seats: 4, owner: 2, views: [2, 3, 0, 1], shown: '西北东南' },
  { seats: 4, owner: 0, views: [0, 1, 2, 3], shown: '东南西北' },
  { seats: 3, owner: 0, views: [0, 1, 3], shown: '东南北西' },
  { seats: 3, owner: 1, views: [3, 0, 1], shown: '南西北东' },
  { seats: 3, owner: 2, views: [1, 3, 0], shown: '西东北南' },
  { seats: 2, owner: 1, views: [2, 0], shown: '西北东南' },
])('positions and winds with $seats players, as seen from seat $owner', ({ seats, owner, views, shown }) => {
  expect(views.map((_, seat) => viewOf(seat, seats, owner))).toEqual(views);
  expect([0, 1, 2, 3].map((view) => '东南西北'[windAt(view, seats, owner)]).join('')).toBe(shown);
  expect(views.map((view) => seatAt(view, seats, owner))).toEqual(views.map((_, seat) => seat));
  expect([viewOf(seats, seats, owner), windOf(-1, seats)]).toEqual([-1, -1]);
});
