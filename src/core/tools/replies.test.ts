/*
 * Checks how a server reply is judged and which messages the player sees. The first table passes
 * replies directly to the three functions and compares the returned value and the toasts of a fake
 * hall. The second sends requests through the fake hall, so it also covers what `request` does to
 * a reply before `successOrNull` judges it. A fresh hall before every test keeps replies and
 * toasts apart.
 */
import { beforeEach, expect, test } from 'vitest';
import { FakeHall } from '../../../testing/fakeHall.ts';
import { request } from '../../net/request.ts';
import { D } from '../config/D.ts';
import { Hall } from '../wire/hallMessages.ts';
import { successOrNull, successOrShowFailure, successOrShowRefusal } from './replies.ts';

let hall: FakeHall;

beforeEach(() => {
  hall = new FakeHall();
  // Only code 7 has a text here; refusals without a code show the general text instead.
  D.errorCode = { 7: { type: 1, errorInfo: '金币不足' } };
});

const LOST = '您的数据迷路了，赶快重新试试吧~';

// The last two columns list the toasts of `successOrShowRefusal` and `successOrShowFailure`.
test.each([
  ['a reply with result code 1 counts as a success', { ret: 1, err_id: 0 }, true, [], []],
  ['a reply with another result code counts as a refusal', { ret: 2 }, false, [LOST], [LOST]],
  ['a reply without a result code counts as a refusal', { err_id: 0 }, false, [LOST], [LOST]],
  [
    'a refusal returns null and shows the text of its error code, except in `successOrNull`',
    { ret: 0, err_id: 7 },
    false,
    ['金币不足'],
    ['金币不足'],
  ],
  [
    'a reply with an error code counts as a refusal, even if its result code is 1',
    { ret: 1, err_id: 7 },
    false,
    ['金币不足'],
    ['金币不足'],
  ],
  [
    'a refusal without an error code shows a general error text, except in `successOrNull`',
    { ret: 0 },
    false,
    [LOST],
    [LOST],
  ],
  ['a missing reply returns null, and only `successOrShowFailure` shows an error for it', null, false, [], [LOST]],
])('%s', (_, reply, isSuccess, refusals, failures) => {
  const result = isSuccess ? reply : null;
  const toastsAfter = (check: (reply: object | null) => object | null) => {
    hall.toasts.length = 0;
    // A success must return the very object that was passed in, not a copy.
    expect(check(reply)).toBe(result);
    // Copied, because the next check empties the same array.
    return [...hall.toasts];
  };

  expect([successOrNull, successOrShowRefusal, successOrShowFailure].map(toastsAfter)).toEqual([
    [],
    refusals,
    failures,
  ]);
});

test.each([
  ['a request for the town succeeds even if its reply has no result code', 'getVault', { capacity: 5 }, true],
  ['a request for the own town can be refused without an error code', 'getOwnTown', { ret: 0 }, false],
  ['an action in another town succeeds with any result code', 'takeFromOtherVault', { ret: 0, err_id: 0 }, true],
  ['a request for a club succeeds with any result code except 0', 'shareWithClub', { ret: 2 }, true],
  ['a player can leave a club with any result code except 0', 'leaveClub', { ret: 2 }, true],
  ['a request for a club is refused if its reply has no result code', 'shareWithClub', {}, false],
  ['other requests only succeed if their reply has a result code', 'getClaimableLevels', {}, false],
  ['the list of tournaments can have another result code than 1', 'getTournaments', { ret: 2 }, true],
  ['the list of tournaments is refused if its reply has no result code', 'getTournaments', {}, false],
  ['a player is only enrolled in a tournament if the result code is 1', 'enrolInTournament', { ret: 2 }, false],
] as const)('%s', async (_, name, reply, isSuccess) => {
  hall.replies[name] = reply;
  // `successOrNull` accepts only `ret` 1, so `{ capacity: 5 }` can pass only if `request` has set
  // the result code to suit the kind of request.
  expect(!!successOrNull(await request(Hall[name]))).toBe(isSuccess);
});
