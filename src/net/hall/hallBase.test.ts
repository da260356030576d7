/*
 * Checks the hall codec in both directions: requests are built and encoded to bytes, and raw
 * bodies are decoded into messages whose absent fields get defaults.
 */
import { expect, test } from 'vitest';
import { Hall } from '../../core/wire/hallMessages.ts';
import { createRequest, hallBase } from './hallBase.ts';

const text = (bytes: Uint8Array) => new TextDecoder().decode(bytes);

test('a request’s fields are in the defined order each time it is sent', () => {
  // `desk_id` is set first but sent second, because the constructor has already created the keys
  // in their defined order. Fields still undefined are left out of the JSON.
  const records = Object.assign(new hallBase.Msg_116060_C2S(), { desk_id: 7, count: 5 });
  expect([records.GetTM(), records.GetFuncID(), text(records.Encode())]).toEqual([
    1,
    116060,
    '{"__funcID":0,"count":5,"desk_id":7}',
  ]);

  const rename = createRequest(Hall.changeProfile, { opt: 2, name: '你 é' });
  // The second round would show doubly escaped text if encoding changed the request instead of a
  // copy.
  for (let i = 0; i < 2; i++) expect(text(rename.Encode())).toBe('{"__funcID":0,"opt":2,"name":"%u4F60%20%E9"}');
  expect(createRequest(Hall.getOwnUser).Encode()).toHaveLength(0);
  expect([...createRequest(Hall.keepAlive, { hbTime: 15 }).Encode()]).toEqual([15, 0, 0, 0]);
});

// In the first case the bytes 0, 1, 0, 0 give 1 × 256 = 256, lowest byte first. A 116005 reply
// with only `err_id` gets no empty `room_list`.
test.each([
  [6, Uint8Array.of(0, 1, 0, 0), { serverTime: 256 }],
  [117018, '{"ret":1,"name":"%u4F60%u597D"}', { ret: 1, name: '你好', gold_bean: 0 }],
  [104001, '{"ret":0}', { ret: 0 }],
  [116005, '{"ret":1}', { ret: 1, room_list: [] }],
  [116005, '{"err_id":7}', { err_id: 7 }],
  [100002, '{"ret":1}', { ret: 1, char_id: 0, is_first_login: 0, group_list: [] }],
  [
    17278,
    '{"group_list":[{"end_time":9}]}',
    { char_id: 0, group_list: [{ char_group_id: 0, start_time: 0, end_time: 9 }] },
  ],
  [16014, '{"time":9,"room_user":[{"uid":5},{}]}', { time: 9, room_user: [5, 0].map((uid) => ({ uid, state: 0 })) }],
  [30007, '{"name":"%u4F60","__proto__":{"a":1}}', { name: '%u4F60' }],
])('decodes the hall message %i', (id, body, message) => {
  const bytes = typeof body === 'string' ? new TextEncoder().encode(body) : body;
  expect(hallBase.msgAutoCode.DecodeMsg(id, bytes)).toStrictEqual(message);
});
