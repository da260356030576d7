/*
 * Sends real requests through `http` and `HttpHelper` to a local server that echoes them, so a
 * test can compare what arrived with what was passed in. The tests for the mini-game platform
 * replace the global `wx` and set `env.miniGame` instead. Client and server run in one process and
 * share the clock `time`, which lets the server trigger the client's timeout. Text written to the
 * log collects in `logged`, which is emptied before each test.
 */
import { createHash } from 'node:crypto';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { HttpHelper } from './HttpHelper.ts';
import { http } from './http.ts';

/**
 * This clock only advances when the test server leaves a request without a response, so no other request can time out.
 */
const time = setClock(new VirtualClock());

/** Test server that returns what it has received. The path selects the status, or no response at all. */
const server = createServer(async (request, response) => {
  let body = '';
  for await (const chunk of request) body += chunk;

  const path = request.url!.slice(1).split('?')[0];
  // Advancing by the whole limit fires the client's pending timer, which aborts the request.
  // `TIMEOUT` is declared further down, but has its value by the time a request arrives.
  if (path === 'silence') return time.advance(TIMEOUT);

  const { method, headers } = request;
  // An empty path gives 0 and `text` gives NaN, so both fall back to 200.
  response.writeHead(Number(path) || 200);
  // `hall` is null so that tests can tell which methods drop such fields.
  response.end(path === 'text' ? 'secret' : JSON.stringify({ method, headers, body, hall: null }));
});
let address: string;
let logged: string;
const api = new HttpHelper();
const TIMEOUT = 500;

beforeAll(async () => {
  // With port 0, the system picks a free port, which is only known once the server listens.
  await new Promise<void>((done) => server.listen(0, '127.0.0.1', done));
  address = `http://127.0.0.1:${(server.address() as AddressInfo).port}/`;
});
afterAll(() => void server.close().closeAllConnections());
beforeEach(() => {
  logged = '';
  vi.spyOn(log, 'write').mockImplementation((_, parts) => {
    logged += parts.map(String).join(' ');
  });
});

// 304 counts as a success, although `ok` of a `fetch` response is only true from 200 to 299. In
// the last two cases no response arrives, so the status is 0 and there is no `body`.
test.each([
  ['201', { ok: 1, status: 201, statusText: 'Created', body: expect.any(String) }],
  ['304', { ok: 1, status: 304, statusText: 'Not Modified', body: '' }],
  ['404', { ok: 0, status: 404, statusText: 'Not Found', body: expect.any(String) }],
  ['silence', { ok: 0, status: 0, statusText: 'http timeout' }],
  ['/:none', { ok: 0, status: 0, statusText: expect.any(String) }],
])('a request to %s always ends with a result', async (path, result) => {
  // Without a host, `/:none` is no valid address in Node, so `fetch` itself fails and the server
  // is never reached.
  const url = path === '/:none' ? path : address + path;
  expect(await http.request('GET', url, { timeout: TIMEOUT })).toEqual(result);
});

test('a plain request returns the parsed JSON, or null if it fails or the response can’t be read', async () => {
  const reply = await api.request(address);
  expect(reply).toMatchObject({ method: 'GET', body: '' });
  expect(reply).not.toHaveProperty('hall');
  expect(await api.request(`${address}404?token=secret`)).toBeNull();
  // The reply is the bare word `secret`, which isn't JSON. A logged parser error could quote it.
  expect(await api.request(`${address}text`)).toBeNull();
  expect(logged).toContain('404');
  expect(logged).not.toContain('secret');
});

test('a JSON file keeps its fields that are null', async () => {
  expect(await api.getJsonFile(address, 5)).toMatchObject({ method: 'GET', hall: null });
});

test('special characters in a form’s values can’t add fields, and the signature leaves out empty values', async () => {
  const echo = async (fields: object, token?: string) =>
    (await api.requestToH5<{ headers: Record<string, string>; body: string }>(address, { ...fields }, true, token))!;
  // Each field covers one case: separators and non-ASCII text, undefined, parentheses, and an
  // empty text. Unsigned, only `none` is dropped; signed, `empty` is dropped too.
  const form = { tel: 'a&b=c 张', none: undefined, code: '(1)', empty: '' };
  const plain = await echo(form);

  expect(plain.headers.authorization).toBeUndefined();
  expect([...new URLSearchParams(plain.body)]).toEqual([
    ['tel', 'a&b=c 张'],
    ['code', '(1)'],
    ['empty', ''],
  ]);

  const { headers, body } = await echo(form, 'abc');
  // The fields are sorted by name, so `code` precedes `tel`, and parentheses are encoded as well.
  // The token ends the signed text but isn't sent in the body.
  const signed = 'code=%281%29&tel=a%26b%3Dc%20%E5%BC%A0&token=abc';

  // A name that was cut in the middle of an emoji.
  expect((await echo({ name: 'a\ud83d' }, 'abc')).body).toBe('name=a%EF%BF%BD');
  // Half an emoji must not make the signing or encoding of a POST throw either. The last argument
  // is true because the server's echo isn't scrambled.
  expect(await api.request(address, { name: 'a\ud83d' }, 1000, true)).toMatchObject({ method: 'POST' });
  expect(headers.authorization).toBe('Bearer abc');
  expect(headers.sign).toBe(createHash('md5').update(signed).digest('hex').toUpperCase());
  expect([...new URLSearchParams(body)]).toEqual([
    ['code', '(1)'],
    ['tel', 'a&b=c 张'],
  ]);
});

test('a server can read emojis in a call with any UTF-8 decoder', async () => {
  const reply = await api.request<{ body: string }>(address, { content: '好😀' }, TIMEOUT, true);
  // The body is a JSON array of scrambled bytes. Applying the same XOR mask again restores them.
  const bytes = api.getBytes_XOR(Uint8Array.from(JSON.parse(reply!.body)));
  // With `fatal`, the decoder throws on malformed bytes. 😀 has to arrive as the four bytes F0 9F
  // 98 80, not as two separately encoded halves.
  const text = new TextDecoder('utf-8', { fatal: true }).decode(bytes);
  expect(JSON.parse(text)).toMatchObject({ content: '好😀' });
});

test('a failure is reported without the query string and without the response’s contents', async () => {
  const TRACKBACK = vi.fn();
  hub.GExceptionReport = { TRACKBACK };
  expect(await api.requestToH5(`${address}500?tel=138`, {})).toBeNull();
  // `body` is empty although the server did send one, and the address has lost `?tel=138`.
  const record = { url: `${address}500`, status: 500, statusText: 'Internal Server Error', body: '' };
  expect(TRACKBACK).toHaveBeenCalledExactlyOnceWith('ERROR_HTTP', record);
});

test('on the mini-game platform, a failed request returns null', async () => {
  const request = ({ fail }: WechatMinigame.RequestOption) =>
    fail!({ errMsg: 'request:fail timeout' } as WechatMinigame.RequestFailCallbackErr);
  vi.stubGlobal('wx', { request });
  env.miniGame = true;

  const replies = [
    await api.getHttpJson(address),
    await api.getJsonFile(address, 7),
    await api.send('GET', address),
    await api.requestToH5(address, {}),
  ];

  // Reset before the assertion, so that a failure here doesn't leave later tests in mini-game
  // mode.
  env.miniGame = false;
  vi.unstubAllGlobals();
  expect(replies).toEqual(Array(4).fill(null));
});

test.each([
  ['accepts every status that means success', 201, { status: 0 }, { status: 0 }],
  ['leaves out fields that are null', 200, { city: '武汉市', area: null }, { city: '武汉市' }],
  ['returns null if the response is a web page', 200, '<html></html>', null],
])('on the mini-game platform, a request %s, as in a browser', async (_, statusCode, data, expected) => {
  // The platform has already parsed responses in JSON.
  const request = ({ success }: any) => success({ statusCode, data });
  vi.stubGlobal('wx', { request });
  env.miniGame = true;
  // An object from the platform is turned back into text and parsed again, which is what removes
  // `area`. The web page is already a text and fails to parse.
  const reply = await api.request(address);
  env.miniGame = false;
  vi.unstubAllGlobals();
  expect(reply).toEqual(expected);
});
