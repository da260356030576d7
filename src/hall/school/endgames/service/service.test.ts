/*
 * Tests how requests to the puzzle service are signed and encoded, and how the key countdown
 * advances. No request leaves the test: a fake `httpHelper` collects the arguments of each one in
 * `sent`.
 */
import { createHash } from 'node:crypto';
import { beforeEach, expect, test } from 'vitest';
import { hub } from '../../../../hub.ts';
import { createPuzzleServices } from '../puzzles.ts';
import { CanjuData } from './CanjuData.ts';

const md5 = (text: string) => createHash('md5').update(text).digest('hex');
let sent: unknown[][];

beforeEach(() => {
  sent = [];
  const send = async (...request: unknown[]) => void sent.push(request);
  // New services for each test, so a token that one test sets can't change the signatures in the
  // next.
  Object.assign(hub, createPuzzleServices(), { httpHelper: { send } });
});

test('the signature of a request contains its values in the order of their names, and the token, which isn’t sent', async () => {
  const login = { uid: 'tavo_7', area: '9998', stone: '0', chk: '' };
  // Sorted by name, the values are area 9998, an empty chk, stone 0 and uid tavo_7.
  expect(hub.canjuHttp.Raw(login)).toBe(md5('99980tavo_7'));
  hub.canjuData.u_token = 'secret';
  // Names are compared in lower case. Otherwise, `IDX` would come before `area` and the text would
  // begin with 21.
  expect(hub.canjuHttp.Raw({ IDX: 2, area: 1 })).toBe(md5('12secret'));
  await hub.canjuHttp.sendRequest('/a', { IDX: 2, area: 1 }, 'POST');
  expect(JSON.parse(String(sent[0]![2]))).toEqual({ IDX: 2, area: 1, sign: md5('12secret') });
});

test('GET requests to the puzzle service keep commas and colons in their query, and `setPowerByAd` without a number requests one key for puzzle stages', async () => {
  await hub.canjuHttp.sendRequest('/a', { stage: '{"m":[1,2]}' }, 'GET');
  // The signature covers the value before `encodeURI` escapes its braces, brackets and quotes.
  expect(sent[0]).toEqual(['GET', `/a?stage=%7B%22m%22:%5B1,2%5D%7D&sign=${md5('{"m":[1,2]}')}`]);
  await hub.canjuService.setPowerByAd();
  expect(sent[1]![1]).toMatch(/^setPowerByAd\?num=1&/);
});

// Each row has the state before one tick, then the expected keys and seconds. The 60 is
// `time_gap`: with 2 of 4 keys and 1 second left, a third key arrives and the countdown restarts.
test.each([
  [{ all_key: 3, u_keys: 2, time_left: 1 }, [3, 0]],
  [{ all_key: 4, u_keys: 2, time_left: 1 }, [3, 60]],
  [{ all_key: 4, u_keys: 2, time_left: 9 }, [2, 8]],
  [{ all_key: 2, u_keys: 2, time_left: 9 }, [2, 0]],
  [{ all_key: 4, u_keys: 2, time_left: 0 }, [2, 0]],
])('each second updates the number of keys for puzzle stages and the time until the next one: %j', (keys, after) => {
  const data = Object.assign(new CanjuData(), keys, { time_gap: 60 });
  data.powerTime();
  expect([data.u_keys, data.time_left]).toEqual(after);
});
