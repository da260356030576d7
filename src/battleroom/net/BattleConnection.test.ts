/*
 * Drives a BattleConnection through sign-in, lost connections, refusals and logout without a
 * network or real waiting. Before each test, a new connection is attached to a mocked owner, which
 * makes it load the mocked files and open its first fake socket. The tests then play the server:
 * they pass texts or packed messages to the newest socket and move the virtual clock until
 * heartbeats and retries are due.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { schema, schemaText } from '../../../localhall/battleroom/schema.ts';
import { setSession } from '../../demo/setSession.ts';
import { files } from '../../engine/assets/files.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { BattleConnection } from './BattleConnection.ts';
import { pack } from './frames.ts';

/** A fake socket that the tests control. */
class FakeSocket {
  static all: FakeSocket[] = [];
  readyState = 1;
  onopen = () => {};
  onclose = () => {};
  onmessage = (_message: { data: ArrayBuffer | string }) => {};
  /**
   * Only records the call. `onclose` doesn't follow by itself, so a test that needs a confirmed
   * close calls it.
   */
  close = vi.fn();
  send = vi.fn();

  constructor(readonly url: string) {
    FakeSocket.all.push(this);
  }
}

const encoded = (text: string) => Buffer.from(text).toString('base64');
const owner = { onSignedIn: vi.fn(), onDisconnected: vi.fn(), onMessage: vi.fn(), onRejected: vi.fn() };
const platform = '{"ip":"first.test","port2":7,"version":"3","pass":"123"}';
/**
 * Serves this text as the schema, and the platform settings for every other path.
 */
const serveSchema = (text: string) =>
  vi.spyOn(files, 'text').mockImplementation(async (path) => (path.includes('lumoproto') ? text : platform));
let time: VirtualClock;
let battleConnection: BattleConnection;

beforeEach(async () => {
  time = setClock(new VirtualClock());
  FakeSocket.all = [];
  vi.clearAllMocks();
  vi.stubGlobal('WebSocket', FakeSocket);
  serveSchema(schemaText);
  setSession({ myUid: 42 });

  const userManager = { getLocalUserData: () => ({ gold_bean: 500 }) };
  Object.assign(hub, { userManager, msgHelper: { getHeadToken: () => 77 } });
  battleConnection = new BattleConnection();
  // Attaching starts to connect at once, so the clock, the files, the session and the fake
  // WebSocket have to be in place before.
  battleConnection.attach(owner);
  // The files load asynchronously; the first socket is opened only after that.
  await time.pass(10);
});
afterEach(() => battleConnection.detach(owner));

/** Opens the newest socket, which then receives this text. */
function openSocket(text: string): FakeSocket {
  // Looked up before the message arrives, because a ticket makes the connection open another
  // socket immediately.
  const socket = FakeSocket.all.at(-1)!;
  socket.onopen();
  socket.onmessage({ data: text });
  return socket;
}
/**
 * The encoded parts are the ticket's sub and uid, then the host and port for the second
 * connection.
 */
const TICKET = `200 ${encoded('sub 9 second.test 8')}`;

test('requests a ticket on the first connection and signs in with it on the second', () => {
  const first = openSocket(TICKET);
  const greeting = Buffer.from(first.send.mock.calls[0]![0], 'base64').toString();

  expect(first.url).toBe('wss://first.test:7/tt');
  // `toMatchObject` would accept additional fields, so the names are compared separately.
  expect(Object.keys(JSON.parse(greeting)).join()).toBe('server,pass,channel,os,sdk,gold,version,user,token');
  expect(JSON.parse(greeting)).toMatchObject({ pass: '123', gold: 500, version: '3', user: '?42', token: 77 });

  const second = openSocket('200 OK');
  expect(second.url).toBe('wss://second.test:8/tt');
  expect(second.send).toHaveBeenCalledWith(`${encoded('9')}@${encoded('resk_saas')}#${encoded('sub')}:1`);
  expect(owner.onSignedIn).toHaveBeenCalledOnce();
});

test('a connection on which the server no longer responds is replaced', async () => {
  openSocket(TICKET);

  const second = openSocket('200 OK');
  for (let k = 0; k < 10; k++) {
    await time.pass(5000);
    second.onmessage({ data: Uint8Array.from(pack(schema, 'C2s_Rsp_Xintiao', { time: 1 })).buffer });
  }

  expect(owner.onDisconnected).not.toHaveBeenCalled();
  // Heartbeats go out after 5, 10 and 15 seconds of silence. The one due at 20 finds three
  // unanswered and closes the socket instead, which leaves time for the retry.
  await time.pass(25_000);
  expect(owner.onDisconnected).toHaveBeenCalledOnce();
  // The ticket is kept when a signed-in connection drops, so a single text is enough to sign in
  // again.
  openSocket('200 OK');
  expect(owner.onSignedIn).toHaveBeenCalledTimes(2);
});

test('the time left for a choice stays correct when a busy page receives messages late', async () => {
  openSocket(TICKET);

  const second = openSocket('200 OK');
  const start = time.now() / 1000;
  await time.pass(12_000);

  // These replies belong to the heartbeats sent 0, 5 and 10 seconds after signing in, but all
  // arrive at second 12. A deadline at 16 is then 4 seconds away; measured by its arrival, the
  // first reply would give 16.
  for (const beat of [0, 5, 10]) {
    second.onmessage({
      data: Uint8Array.from(pack(schema, 'C2s_Rsp_Xintiao', { time: Math.floor(start + beat) })).buffer,
    });
    expect(battleConnection.secondsUntil(Math.floor(start) + 16)).toBe(4);
  }
});

test('a client whose ticket is no longer accepted requests a new one', async () => {
  openSocket(TICKET);
  openSocket('200 OK').onclose();

  // The ticket survives the loss of a signed-in connection and is tried again. A close before
  // signing in discards it, so the next attempt goes back to the first server.
  for (const url of ['wss://second.test:8/tt', 'wss://first.test:7/tt']) {
    await time.pass(1100);
    expect(FakeSocket.all.at(-1)!.url).toBe(url);
    FakeSocket.all.at(-1)!.onclose();
  }
});

test('unexpected texts don’t interrupt the connection unless they are refusals', () => {
  openSocket(TICKET);
  const second = openSocket('please wait');
  expect(second.close).not.toHaveBeenCalled();

  for (const text of ['200 OK', 'please wait']) second.onmessage({ data: text });
  expect(second.close).not.toHaveBeenCalled();
  expect(owner.onSignedIn).toHaveBeenCalledOnce();

  second.onmessage({ data: '404 unknown ticket' });
  expect(second.close).toHaveBeenCalledOnce();
});

test("messages are encoded as the server's schema describes them", async () => {
  battleConnection.detach(owner);
  serveSchema(`
    syntax = "proto2";
    package gameProtos;
    message Package { required int32 type = 4; required int32 session = 2; optional bool req = 7; }
    message Goods { optional int64 num = 1; required string id = 5; }
    message S2c_Sync_goods { repeated Goods goods_list = 3; }
    message C2s_Exchange_card { repeated int32 cards = 9; }
    message C2s_Xintiao {}`);
  // A connection keeps the schema it has loaded, so only a new instance reads the changed one.
  battleConnection = new BattleConnection();
  battleConnection.attach(owner);
  await time.pass(10);
  openSocket(TICKET);
  const socket = openSocket('200 OK');

  const message = Buffer.from('00052088041000' + '1a0508062a0137', 'hex');
  socket.onmessage({ data: Uint8Array.from(message).buffer });
  // This schema declares `id` as a string and has no `endtime`, yet the owner receives the number
  // 7 and a 0.
  expect(owner.onMessage).toHaveBeenCalledWith('S2c_Sync_goods', { goods_list: [{ id: 7, num: 6, endtime: 0 }] });

  battleConnection.send('C2s_Exchange_card', { cards: [3, 4] });
  const sent = Buffer.from(socket.send.mock.lastCall![0]).toString('hex');
  expect(sent).toBe('000720a80110003801' + '48034804');
});

test('an attempt to connect that gets no response is followed by another one', async () => {
  for (let k = 1; k < 4; k++) {
    expect(FakeSocket.all).toHaveLength(k);
    // Heartbeats are counted even before signing in, so a silent attempt is closed after 20
    // seconds, and exactly one new socket follows within 24.
    await time.pass(24_000);
  }

  openSocket(TICKET);
  openSocket('200 OK');
  expect(owner.onSignedIn).toHaveBeenCalledOnce();
});

test('no new connection is opened after a logout, even if the server doesn’t confirm that the old one was closed', async () => {
  openSocket(TICKET);
  openSocket('200 OK');
  battleConnection.logout();
  // This exceeds the retry delay of one second, so a retry that was still pending would open a
  // third socket.
  await time.pass(5000);
  expect(FakeSocket.all).toHaveLength(2);
});
