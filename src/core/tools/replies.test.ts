import { beforeEach, expect, test } from 'vitest';
import { FakeHall } from '../../../testing/fakeHall.ts';
import { D } from '../config/D.ts';
import { successOrNull, successOrShowFailure, successOrShowRefusal } from './replies.ts';

let hall: FakeHall;

beforeEach(() => {
  hall = new FakeHall();
  D.errorCode = { 7: { type: 1, errorInfo: '金币不足' } };
});

const LOST = '您的数据迷路了，赶快重新试试吧~';

test.each([
  ['a success', { ret: 1, err_id: 0 }, true, [], []],
  ['another code for success', { ret: 2 }, true, [], []],
  ['a reply without a result code', { err_id: 0 }, true, [], []],
  ['a refusal', { ret: 0, err_id: 7 }, false, ['金币不足'], ['金币不足']],
  ['an error in spite of the code for success', { ret: 1, err_id: 7 }, false, ['金币不足'], ['金币不足']],
  ['a refusal without a reason', { ret: 0 }, false, [LOST], [LOST]],
  ['no reply', null, false, [], [LOST]],
])('%s', (_, reply, isSuccess, refusals, failures) => {
  const result = isSuccess ? reply : null;
  const toastsAfter = (check: (reply: object | null) => object | null) => {
    hall.toasts.length = 0;
    expect(check(reply)).toBe(result);
    return [...hall.toasts];
  };
  expect([successOrNull, successOrShowRefusal, successOrShowFailure].map(toastsAfter)).toEqual([
    [],
    refusals,
    failures,
  ]);
});
