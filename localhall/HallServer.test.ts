/*
 * Runs a real `HallServer` on a temporary folder and drives it from outside, over HTTP and over
 * websockets. `beforeAll` starts the server and reads the client settings from it; `api` and
 * `Client` take their addresses and signing key from there, so neither works earlier. An HTTP
 * sign-in yields the session whose user id and token `Client` then puts into its frames. Most
 * tests share this one server with its players and handlers, so they use account names of their
 * own and put back any handler they replace.
 */
import { createHash } from 'node:crypto';
import { mkdirSync, mkdtempSync, readFileSync, writeFileSync } from 'node:fs';
import { request } from 'node:http';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, beforeEach, describe, expect, test, vi } from 'vitest';
import WebSocket from 'ws';
import { configHelper } from '../src/core/config/ConfigHelper.ts';
import { decodeText } from '../src/core/tools/encoded.ts';
import type { HallMessage } from '../src/core/wire/defineMessages.ts';
import { packFrame, xorBytes } from '../src/core/wire/frame.ts';
import { Hall } from '../src/core/wire/hallMessages.ts';
import { BODY_MASK, textToSign } from '../src/core/wire/httpApi.ts';
import { HEAD_SIZE, MessageHead } from '../src/core/wire/MessageHead.ts';
import { utf8Api } from '../src/core/wire/UTF8Api.ts';
import { log } from '../src/engine/log.ts';
import { waitFor } from '../testing/waitFor.ts';
import { UNKNOWN_MESSAGE, WRONG_FIELDS } from './errorIds.ts';
import { HallServer } from './HallServer.ts';
import { mergeModules } from './mergeModules.ts';
import { seconds } from './Players.ts';

const folder = mkdtempSync(join(tmpdir(), 'hall-'));
const playersFile = join(folder, 'players.json');
let hall: HallServer;
let config: any;

const fetchJson = async (url: string, body?: string) =>
  (await fetch(url, { method: body ? 'POST' : 'GET', body })).json();

beforeAll(async () => {
  for (const name of ['page/assets', 'art']) mkdirSync(join(folder, name), { recursive: true });
  // `secret.txt` lies next to `page` and `art`, not inside them, so the path tests can tell
  // whether a request gets out of the served folders. Each file has its own name as its content.
  const files = ['secret.txt', 'page/index.html', 'page/client.js', 'page/assets/hall-B1D5-GMW.js', 'art/cat.svg'];
  for (const name of files) writeFileSync(join(folder, name), name);
  hall = new HallServer({ root: folder, page: join(folder, 'page'), playersFile });
  await hall.start();
  // The address is known only once the server has started, because it may take another port than
  // the usual one. Reading the settings from the server itself makes the tests use the same
  // addresses and key as a client would.
  config = decodeText(await (await fetch(`${hall.address}/resources/appconfig_0.txt`)).text());
});
afterAll(() => hall.stop());
// Vitest calls a function that this hook returns as cleanup. A spy is a function, so `void` is
// needed to return nothing.
beforeEach(() => void vi.spyOn(log, 'write').mockReturnValue());

/**
 * The fields become JSON, then UTF-8 bytes, then masked bytes sent as a JSON array of numbers; the
 * reply goes the same way back. The default key is read at each call, so it doesn't matter that
 * `config` is still unset when this function is declared.
 */
async function api(com: number, task: number, fields: object = {}, key = config.HTTPKEY): Promise<any> {
  const form: Record<string, unknown> = { com: String(com), task: String(task), ...fields };
  // The text to sign is built before `sign` is assigned, so the signature doesn't cover itself.
  // Fields added after this line would go out unsigned.
  form.sign = createHash('md5').update(textToSign(form, key)).digest('hex').toUpperCase();
  const body = Array.from(xorBytes(utf8Api.encodeUtf8(JSON.stringify(form)), BODY_MASK));
  const reply = await fetchJson(config.HTTPREGISTER, JSON.stringify(body));
  return JSON.parse(utf8Api.decodeUtf8(xorBytes(Uint8Array.from(reply), BODY_MASK)));
}

/**
 * Sends neither a password nor a `loginType`, and may be repeated for the same guest, which gives
 * the same player a new session.
 */
const signIn = async (account: string) => (await api(1001, 1, { account, regType: 'guest' })).data;

/** A message that a test sends. Only its id is needed, so that tests can also send unknown messages. */
type Message = Pick<HallMessage, 'id'>;

/** A minimal client that talks to the server over a real websocket. */
class Client {
  readonly socket = new WebSocket(config.Server_Ip[0]);
  readonly open = new Promise((done) => this.socket.once('open', done));
  /**
   * The event passes the close code first, and a promise takes just its first argument, so this
   * resolves with the code, such as 1002.
   */
  readonly closed = new Promise<number>((done) => this.socket.once('close', done));
  /**
   * Of these two queues at least one is empty at any time: a message is stored only if nobody
   * waits, and a waiter is added only if no message is stored. That keeps messages in the order of
   * their arrival.
   */
  private readonly waiting: ((message: any) => void)[] = [];
  private readonly messages: any[] = [];

  constructor(readonly session: any) {
    this.socket.on('message', (data) => {
      const frame = new Uint8Array(data as Buffer);
      const head = new MessageHead();
      head.decode(frame);

      // `Check` and `Size` come from the header, so it has to be decoded before the body can be
      // unmasked and cut out.
      const body = xorBytes(frame, head.Check, HEAD_SIZE).subarray(HEAD_SIZE, HEAD_SIZE + head.Size);
      const message = { id: head.FuncId, callback: head.CallbackId, tm: head.TM, body };
      const next = this.waiting.shift();
      if (next) next(message);
      else this.messages.push(message);
    });
  }

  /**
   * The order matters: the HTTP sign-in supplies the token, the socket must be open before
   * anything can be sent, and other requests are refused until `logIn` has succeeded.
   */
  static async signedIn(account: string): Promise<Client> {
    const client = new Client(await signIn(account));
    await client.open;
    expect(await client.ask(Hall.logIn, { apk_id: 201 })).toMatchObject({ ret: 1 });
    return client;
  }

  frame({ id }: Message, body: Uint8Array, callback: number): Uint8Array {
    const { user_id: Uid, qe_token: Token } = this.session;
    return packFrame(
      Object.assign(new MessageHead(), { TM: 1, RT: 1, Id: 1, Uid, Token, CallbackId: callback, FuncId: id }),
      body,
    );
  }

  next(): Promise<any> {
    const message = this.messages.shift();
    return message ? Promise.resolve(message) : new Promise((done) => this.waiting.push(done));
  }

  /**
   * `message` and `callback` come last so that they win over body fields of the same name.
   */
  async nextJson(): Promise<any> {
    const { id, callback, body } = await this.next();
    return { ...JSON.parse(utf8Api.decodeUtf8(body)), message: id, callback };
  }

  /**
   * Without `fields` the body is empty, which differs from `{}`: a message that expects no body
   * refuses even an empty record. The next message to arrive must be the reply, so a test has to
   * read any pushed messages before it calls this.
   */
  async ask(message: Message, fields?: object): Promise<any> {
    this.socket.send(this.frame(message, utf8Api.encodeUtf8(fields ? JSON.stringify(fields) : ''), 7));
    const reply = await this.nextJson();
    expect(reply).toMatchObject({ message: message.id, callback: 7 });
    return reply;
  }
}

test('a player signs in and enters the hall', async () => {
  const client = new Client(await signIn('first'));
  expect(client.session).toMatchObject({ reg_type: 'guest', user_name: 'first' });
  expect(client.session.user_id).toBeGreaterThan(500000);
  await client.open;
  // The socket is open but hasn't logged in yet, so a valid token alone isn't enough for this
  // request.
  expect(await client.ask(Hall.getOwnUser)).toMatchObject({ ret: 0, err_id: 1002003 });
  expect(await client.ask(Hall.logIn, { apk_id: 201 })).toMatchObject({ ret: 1, server_time: seconds(), desk_id: 0 });
  hall.firstLogin(client.session.user_id);
  expect(await client.ask(Hall.completeLogin)).toMatchObject({ ret: 1, is_first_login: 1 });
  // The mark set by `firstLogin` is reported once; the second request already gets 0.
  expect(await client.ask(Hall.completeLogin)).toMatchObject({ ret: 1, is_first_login: 0 });
  client.socket.send(client.frame(Hall.keepAlive, Uint8Array.of(15, 0, 0, 0), 8));

  const { body } = await client.next();
  // `body` is a view into the whole frame, and its `buffer` would start at the header. `slice`
  // copies the body, so that offset 0 is its first byte.
  expect(new DataView(body.slice().buffer).getInt32(0, true)).toBe(seconds());
  // The name is sent in escaped form and comes back escaped anew: the plain space turns into
  // `%20`, while `%25` stays as it is and doesn't become `%2525`.
  expect(await client.ask(Hall.changeProfile, { opt: 2, name: '%u5F20 %25' })).toMatchObject({ ret: 1 });
  expect(await client.ask(Hall.getOwnUser)).toMatchObject({ ret: 1, err_id: 0, name: '%u5F20%20%25' });
});

test('unknown messages and failing handlers get an error reply', async () => {
  const client = await Client.signedIn('gaps');
  expect(await client.ask({ id: 199999 }, {})).toMatchObject({ ret: 0, err_id: UNKNOWN_MESSAGE });

  // The client looks up error texts in this table, so the id that the server sends must have an
  // entry there.
  const table = configHelper.parse_json(hall.resources.ab_config!.errorCode!);
  expect(table[UNKNOWN_MESSAGE].errorInfo).toContain('不认识');

  const { getMedals: handler } = hall.handlers;
  hall.handlers.getMedals = () => {
    throw new Error('broken');
  };

  // The handler throws, yet the request is answered and the shared server goes on running for the
  // tests that follow.
  expect(await client.ask(Hall.getMedals)).toMatchObject({ ret: 0 });
  hall.handlers.getMedals = handler;
});

// The bodies are raw text because some of them, such as the cut-off JSON, can't be made from an
// object. The long list has 1000 + 1 = 1001 entries, and the long name has 41 characters.
test.each<[string, Message, string]>([
  [
    'a number that is far too large is refused',
    Hall.getPrivacyRecords,
    '{"type":1,"begin_time":-9e15,"end_time":9e15,"count":9e15}',
  ],
  ['buying half an item is refused', Hall.buySeveralGoods, '{"goods_id":301,"buy_nums":0.5}'],
  ['buying a negative number of items is refused', Hall.buySeveralGoods, '{"goods_id":301,"buy_nums":-1}'],
  ['a text instead of a number is refused', Hall.markItemsSeen, '{"type":2,"prop_id":"length"}'],
  ['a list with one invalid entry is refused', Hall.getUsers, '{"user_id_list":[1,"__proto__"]}'],
  ['a list that is too long is refused', Hall.getUsers, `{"user_id_list":[${'1,'.repeat(1000)}1]}`],
  ['a name that is too long is refused', Hall.changeProfile, `{"opt":2,"name":"${'长'.repeat(41)}"}`],
  ['a missing field is refused', Hall.getUserDetails, '{}'],
  ['a number instead of a nested record is refused', Hall.getMails, '{"page_info":5}'],
  ['null instead of a record is refused', Hall.getPrivacyRecords, 'null'],
  ['invalid JSON is refused', Hall.getPrivacyRecords, '{"type'],
  ['a body is refused where none is expected', Hall.getOwnUser, '{}'],
  ['a missing body is refused', Hall.leaveDeskDuringHand, ''],
])('a request with invalid fields gets an error reply: %s', async (_, message, body) => {
  const client = await Client.signedIn('nonsense');
  client.socket.send(client.frame(message, utf8Api.encodeUtf8(body), 7));
  expect(await client.nextJson()).toMatchObject({ callback: 7, ret: 0, err_id: WRONG_FIELDS });
});

test('a handler receives only the fields in the message’s description, even if the client sends more', async () => {
  const client = await Client.signedIn('described');
  // Returns an empty record so that `ask` still gets a reply to wait for.
  const handlerSpy = vi.fn(() => ({}));
  const { getSceneActivities: handler } = hall.handlers;
  hall.handlers.getSceneActivities = handlerSpy;

  const parameters = { hall: '0' };
  // `__funcID` and `more` are not in the description of this message, so they must be gone when
  // the handler is called, while the nested record arrives whole.
  await client.ask(Hall.getSceneActivities, { __funcID: 0, apk_id: 201, scene_id: 5, parameters, more: 1 });
  hall.handlers.getSceneActivities = handler;
  expect(handlerSpy).toHaveBeenCalledWith(
    expect.objectContaining({ fields: { apk_id: 201, scene_id: 5, parameters: { hall: '0' } } }),
  );
});

test('two handlers for the same message cause an error at startup', () => {
  // The same module is passed under two names, so key 5 is met a second time in `other`, which is
  // the name that the error gives.
  const handlerModule = { handlers: { 5: () => {} } };
  expect(() => mergeModules({ one: handlerModule, other: handlerModule }, 'handlers')).toThrow(
    'other: handlers has 5 twice',
  );
});

// Each function spoils a frame that would otherwise be valid. `fill` flips the lowest bit of byte
// 50 alone, as its end index is exclusive, and returns the frame. The oversized one has 1,048,577
// bytes, one more than 1 MiB. Code 1002 stands for a protocol error and 1009 for a message that is
// too big.
test.each<[string, (frame: Uint8Array) => Uint8Array, number]>([
  ['a wrong check byte closes the connection', (frame) => frame.fill(frame[50]! ^ 1, 50, 51), 1002],
  [
    'a frame that is shorter than its header says closes the connection',
    (frame) => frame.subarray(0, frame.length - 1),
    1002,
  ],
  ['an incomplete header closes the connection', (frame) => frame.subarray(0, 20), 1002],
  ['an oversized frame closes the connection', () => new Uint8Array(1024 * 1024 + 1), 1009],
])('the server disconnects a client that sends an invalid frame: %s', async (_, corrupt, code) => {
  const client = await Client.signedIn('spoiled');
  client.socket.send(corrupt(client.frame(Hall.getOwnUser, utf8Api.encodeUtf8('{"a":1}'), 1)));
  expect(await client.closed).toBe(code);
});

describe('steering', () => {
  test('a second login notifies the first connection and ends its session', async () => {
    const first = await Client.signedIn('twice');
    const second = await Client.signedIn('twice');
    // The notice must be read before the next `ask`, which would take it for its reply. The first
    // connection stays open, but its requests now get `ret: 0`.
    expect(await first.nextJson()).toMatchObject({ message: 4, callback: 0, client_id: expect.any(Number), reason: 1 });
    expect(await first.ask(Hall.getOwnUser)).toMatchObject({ ret: 0 });
    expect(await second.ask(Hall.getOwnUser)).toMatchObject({ ret: 1 });
  });

  test('the server sends push and table messages, and its login reply names the player’s desk', async () => {
    const client = await Client.signedIn('pushed');
    const { user_id } = client.session;

    // Texts in a push are escaped on the way out, so the space in `a b` arrives as `%20` and other
    // characters as `%u` with four hex digits.
    hall.push(user_id, Hall.broadcastReceived, { nick: '你好', content: 'a b' });
    expect(await client.nextJson()).toEqual({ message: 12101, callback: 0, nick: '%u4F60%u597D', content: 'a%20b' });
    hall.setPlace(user_id, { desk_id: 5, game_id: 4041 });
    // Logging in again on the same connection is allowed and reports the place set just before.
    // `room_id` wasn't given, so it is 0.
    expect(await client.ask(Hall.logIn, {})).toMatchObject({ desk_id: 5, game_id: 4041, room_id: 0 });
    hall.pushToTable(user_id, 4041503, Uint8Array.of(1, 2));
    // Table messages are binary: eight bytes come before the two that were sent, and the 5 among
    // them matches the desk set above.
    expect(await client.next()).toMatchObject({ tm: 2, body: Uint8Array.of(5, 0, 0, 0, 0, 0, 0, 0, 1, 2) });
  });

  test('muting a player’s connection stops its messages, and dropping it disconnects the player', async () => {
    const client = await Client.signedIn('silent');
    const { user_id } = client.session;

    hall.muteConnection(user_id);
    client.socket.send(client.frame(Hall.getOwnUser, new Uint8Array(0), 1));
    hall.push(user_id, Hall.balanceChanged, { change_type: 2, cur_value: 0 });
    // A websocket delivers in order, so once the pong is back, the server has received the request
    // sent before the ping. Unmuting earlier could let that request be answered after all.
    await new Promise((done) => client.socket.ping(undefined, undefined, done));
    await new Promise((done) => client.socket.once('pong', done));
    hall.muteConnection(user_id, false);
    // If the muted reply or the push had got through, it would be next in the queue, and `ask`
    // would fail on its message id.
    expect(await client.ask(Hall.getSubscriptions)).toMatchObject({ value: 0 });
    hall.dropConnection(user_id);
    // Code 1006 means that the connection ended without a close frame. The server may notice the
    // end a little later than the client, hence the wait below.
    expect(await client.closed).toBe(1006);
    await waitFor(() => expect(hall.isOnline(user_id)).toBe(false));
  });

  test('a ban ends the session and refuses the next login', async () => {
    const client = await Client.signedIn('banned');
    const { user_id, user_name: account, reg_type: regType, user_pwd: userPwd } = client.session;

    hall.ban(user_id, '作弊', seconds() + 60);
    expect(await client.nextJson()).toMatchObject({ message: 4, reason: 2 });
    // Only the session has ended; the connection stays open.
    expect(await client.ask(Hall.getOwnUser)).toMatchObject({ ret: 0 });

    // Uses the right password, so that the refusal can come from the ban alone. `msg` is itself
    // JSON in a text and has to be parsed once more.
    const reply = await api(1001, 1, { account, regType, userPwd, loginType: '1' });
    expect(reply.status).toBe(15);
    expect(JSON.parse(reply.msg)).toEqual({ ban_info: '作弊', ban_time: seconds() + 60 });
  });
});

describe('HTTP API', () => {
  test('signing in again requires the password of the last login and returns new tokens', async () => {
    const { user_id, qe_token, user_pwd: userPwd } = await signIn('again');
    const form = { account: 'again', regType: 'guest', loginType: '1' };
    // With `loginType` 1 the password is compared. A wrong one is refused, and the right one keeps
    // the player and password but replaces the token.
    expect(await api(1001, 1, { ...form, userPwd: 'other' })).toMatchObject({ status: 1002 });
    const { data } = await api(1001, 1, { ...form, userPwd });
    expect(data).toMatchObject({ user_id, user_pwd: userPwd });
    expect(data.qe_token).not.toBe(qe_token);
  });

  test('a phone number signs in with its SMS code, which works only once', async () => {
    const tel = '13800138000';
    expect(await api(1001, 3, { tel })).toMatchObject({ status: 0 });
    const form = { account: tel, regType: 'phone', telCode: hall.smsCodes.get(tel) };
    // The wrong code comes first to show that a failed try doesn't use up the right one. After one
    // successful sign-in the same code is refused.
    expect(await api(1001, 1, { ...form, telCode: '0' })).toMatchObject({ status: 1011 });
    expect(await api(1001, 1, form)).toMatchObject({ status: 0 });
    expect(await api(1001, 1, form)).toMatchObject({ status: 1011 });
  });

  // Binding takes two steps: `tel_login` trades the SMS code for a `unionId`, and task 16 then
  // takes that id as `account`, together with the guest's own id and token.
  async function bindPhone(guest: string, phone: string) {
    const { user_id: userId, auth_token: token } = await signIn(guest);
    await api(1001, 3, { tel: phone });
    const form = new URLSearchParams({ tel: phone, telCode: hall.smsCodes.get(phone)! });
    const { data } = await fetchJson(`${hall.address}/account/v1/app/tel_login`, `${form}`);
    return { userId, reply: await api(1001, 16, { userId, token, account: data.unionId, phone }) };
  }

  // Asks for a new code each time, because a used one doesn't work again.
  async function signInByPhone(phone: string) {
    await api(1001, 3, { tel: phone });
    return api(1001, 1, { account: phone, regType: 'phone', telCode: hall.smsCodes.get(phone) });
  }

  test('a player who has bound a phone number gets back to their account with it', async () => {
    const { userId, reply } = await bindPhone('guest with a phone', '13900139000');
    expect(reply).toMatchObject({ status: 0 });
    expect(await signInByPhone('13900139000')).toMatchObject({ status: 0, data: { user_id: userId } });
  });

  test('a phone number can’t be bound if it already signs in to another account, or without its SMS code', async () => {
    // This sign-in gives the number an account of its own, so binding it to a different guest must
    // fail even with a correct code.
    await signInByPhone('13700137000');
    expect((await bindPhone('another guest', '13700137000')).reply).toMatchObject({ status: 1011 });

    const { user_id: userId, auth_token: token } = await signIn('a guest without a code');
    const phone = '13600136000';
    // Skips `tel_login` and makes up the account id from the number, which must not pass for a
    // confirmed one.
    expect(await api(1001, 16, { userId, token, account: `phone-${phone}`, phone })).toMatchObject({ status: 1011 });
  });

  test('refuses an empty account, a wrong signature and an invalid token', async () => {
    expect(await api(1001, 1, { account: '', regType: 'guest' })).toMatchObject({ status: 1011 });
    // The fields are fine here and just the signing key differs, so the signature alone causes the
    // refusal.
    expect(await api(1001, 1, { account: 'a', regType: 'guest' }, 'another key')).toMatchObject({ status: 1011 });
    expect(await api(1001, 5, { userId: 500001, token: 'x', card: '1', true_name: 'x' })).toMatchObject({
      status: 1002,
    });
  });
});

test('a request whose body is null causes no server error', async () => {
  // `null` is valid JSON but has no fields to read. It is packed by hand since `api` can only send
  // a record.
  const body = JSON.stringify(Array.from(xorBytes(utf8Api.encodeUtf8('null'), BODY_MASK)));
  expect((await fetch(config.HTTPREGISTER, { method: 'POST', body })).status).toBe(200);
});

test.each([201, 500])(
  'the server has every configuration table for clients from distribution channel %i',
  async (apkId) => {
    // Follows the chain from the version to the list of bundles, then to the list of hashes and
    // last to a table, where every step needs a value from the one before.
    const version = (await fetchJson(`${config.CHECK_VER}?t=1`)).cfg_0;
    const bundles = await fetchJson(`${config.REMOTE_RES}ver${version}.json`);
    const hashes = await fetchJson(`${config.REMOTE_RES}ab_config/ab_config.${bundles.ab_config}`);
    // An address that ends in `_` gets the channel's number, and the part after `//` is the
    // table's name: for channel 201, one ending in `//onoff_` gives `onoff_201`.
    const files = configHelper.needInitLoadConfigArr.map(
      ([, address]) => address.replace(/_$/, `_${apkId}`).split('//')[1]!,
    );

    // Comparing the missing names with an empty list makes a failure show which tables are absent.
    expect(files.filter((file) => !hashes[file])).toEqual([]);
    expect(await fetchJson(`${config.REMOTE_RES}ab_config/onoff_${apkId}.${hashes[`onoff_${apkId}`]}.txt`)).toBeTypeOf(
      'object',
    );

    // The hash is part of the file's name, so a wrong one must not deliver the current table.
    expect((await fetch(`${config.REMOTE_RES}ab_config/onoff_${apkId}.0123456789.txt`)).status).toBe(404);
    expect(await fetchJson(`${config.CDN_PROJ}/test/apk_${apkId}/config.json?t=1`)).toMatchObject({ update: 0 });
  },
);

/** Uses `request` because `fetch` would normalize the path before sending it. */
const statusOf = (path: string) =>
  new Promise((done) => request(hall.address, { path }, (reply) => done(reply.resume().statusCode)).end());

// `secret.txt` does exist where the paths with `..` lead, so their 404 shows that the server
// refuses to leave its folders, also if the dots or the slash are encoded. A lone `%` can't be
// decoded and gets 400.
test.each([
  ['/', 200],
  ['/index.html?x=1', 200],
  ['/none.js', 404],
  ['/art/cat.svg', 200],
  ['/art/', 404],
  ['/../secret.txt', 404],
  ['/art/../secret.txt', 404],
  ['/art/..%2fsecret.txt', 404],
  ['/%2e%2e/secret.txt', 404],
  ['/%', 400],
])('an HTTP request for %s gets status %i', async (path, status) => {
  expect(await statusOf(path)).toBe(status);
});

test('the server allows pages of other origins to send their request headers', async () => {
  // Browsers send such an `OPTIONS` request before a `POST` with these headers, and drop the
  // `POST` unless the reply allows them. The server returns the names it was asked for.
  const asked = { 'Access-Control-Request-Headers': 'content-type,use-sign' };
  const { ok, headers } = await fetch(config.HTTPREGISTER, { method: 'OPTIONS', headers: asked });
  const allowed = ['origin', 'headers'].map((name) => headers.get(`Access-Control-Allow-${name}`));
  expect([ok, ...allowed]).toEqual([true, '*', 'content-type,use-sign']);
});

test('pages of other origins can use the hall, but can’t read the files of the page', async () => {
  const originsOf = async (path: string) =>
    (await fetch(hall.address + path)).headers.get('Access-Control-Allow-Origin');
  // Without this header a browser doesn't let scripts of other origins read the reply, so it must
  // be on the API but not on the page's files or images.
  expect(await Promise.all(['/version', '/client.js', '/art/cat.svg'].map(originsOf))).toEqual(['*', null, null]);
});

test('an unchanged image is not sent again', async () => {
  const { headers } = await fetch(`${hall.address}/art/cat.svg`);
  expect(headers.get('Content-Type')).toBe('image/svg+xml');
  const again = await fetch(`${hall.address}/art/cat.svg`, { headers: { 'If-None-Match': headers.get('ETag') ?? '' } });
  expect(again.status).toBe(304);
});

// The first two names stay the same when their content changes, so the browser has to ask again
// each time. A name with a hash may be kept for 31,536,000 seconds, which is 365 days.
test.each([
  ['/', 'no-cache'],
  ['/client.js', 'no-cache'],
  ['/assets/hall-B1D5-GMW.js', 'max-age=31536000, immutable'],
])('%s has the cache header "%s", so that two versions of the client never mix', async (path, cacheControl) => {
  expect((await fetch(hall.address + path)).headers.get('Cache-Control')).toBe(cacheControl);
});

test('the server takes another port if its own is in use, and players survive a restart', async () => {
  const { user_id } = await signIn('lasting');
  // Has to happen before the second server reads the same file, or the new player would be missing
  // there.
  hall.players.save();

  const other = new HallServer({ playersFile });
  // Asks for the port that the first server still holds, which forces the second one to move to
  // another.
  await other.start(Number(new URL(hall.address).port));
  expect(other.address).not.toBe(hall.address);
  expect(other.players.findAccount('guest', 'lasting')?.user_id).toBe(user_id);
  await other.stop();
});

test('a damaged players file is renamed and a new one is started', () => {
  const file = join(folder, 'half.json');
  // The JSON breaks off in the middle, as after an interrupted write. The old text must survive
  // under the new name, and the original path must be usable again after `save`.
  writeFileSync(file, '[{"user_id": 5000');

  const players = new HallServer({ playersFile: file }).players;
  players.createPlayer('guest', 'next');
  players.save();
  expect(readFileSync(`${file}.damaged`, 'utf8')).toBe('[{"user_id": 5000');
  expect(new HallServer({ playersFile: file }).players.findAccount('guest', 'next')).toBeDefined();
});
