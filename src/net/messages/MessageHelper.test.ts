/*
 * Drives a real `MessageHelper` over a stubbed connection and a virtual clock, so that timeouts
 * and heartbeats pass without waiting. Outgoing frames are decoded into `sent`; incoming ones are
 * packed by `receive` and enter through `on_net_message`, to which the helper listens. A reply
 * copies the header of an earlier request and thereby carries its callback ID. Events that the
 * helper sends land in `received`. Each test starts signed in, away from any table, on connection
 * number 1.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { packFrame, xorBytes } from '../../core/wire/frame.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { HEAD_SIZE, MessageHead } from '../../core/wire/MessageHead.ts';
import { MessageEmpty } from '../../core/wire/messages.ts';
import { setSession } from '../../demo/setSession.ts';
import { RealClock, type Stop, setClock, VirtualClock } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { createRequest } from '../hall/hallBase.ts';
import { msgAutoCode } from '../hall/msgAutoCode.ts';
import { request } from '../request.ts';
import { MessageHelper } from './MessageHelper.ts';

const EVENTS = [EventName.on_deal_hallmsg, EventName.on_deal_gamemsg, EventName.on_net_tcptryconnect];
/**
 * The function objects are kept because `RemoveListener` needs the ones that were added. They read
 * `received` only when an event arrives, so they fill the fresh array from `beforeEach`.
 */
const listeners = EVENTS.map((name) => [name, (...args: unknown[]) => received.push([name, ...args])] as const);
let received: unknown[];
let sent: { head: MessageHead; body: Uint8Array }[];
let time: VirtualClock;
let messages: MessageHelper;
let stop: Stop;

beforeEach(() => {
  vi.spyOn(log, 'write').mockReturnValue();
  for (const [name, listener] of listeners) eventMananger.AddListener(name, listener);
  received = [];
  sent = [];
  // Must come before `wake`, which starts its timers on the current clock; otherwise `advance`
  // wouldn't move them.
  time = setClock(new VirtualClock());
  setSession({ loginState: true, netState: true, deskID: 0, matchID: 0, myUid: 500001 });
  globalData.setInBackground(false);

  const send = (frame: Uint8Array) => {
    const head = new MessageHead();
    head.decode(frame);
    sent.push({ head, body: xorBytes(frame, head.Check, HEAD_SIZE).subarray(HEAD_SIZE) });
  };

  hub.netHelper = { WsState: 1, send, close: (done: () => void) => done() } as any;
  messages = new MessageHelper();
  hub.msgHelper = messages;
  messages.setHallDecoder(msgAutoCode);
  stop = messages.wake();
  // Needs the listeners that `wake` has registered. It raises `connections` to 1 and starts the
  // measurement of silence.
  eventMananger.sendEvent(EventName.on_net_connect, 1);
});
afterEach(() => {
  stop();
  for (const [name, listener] of listeners) eventMananger.RemoveListener(name, listener);
  vi.restoreAllMocks();
});

/**
 * Keepalives are left out: the three-second timer adds them when a test moves the clock, and they
 * would shift the indexes that `respond` uses.
 */
const requests = () => sent.filter(({ head }) => head.FuncId !== 6);
const text = (content: string) => new TextEncoder().encode(content);
/**
 * `fields` may be a whole header, whose type then replaces the default `TM` of 1.
 */
const receive = (fields: Partial<MessageHead>, body: Uint8Array) =>
  eventMananger.sendEvent(
    EventName.on_net_message,
    packFrame(Object.assign(new MessageHead(), { TM: 1 }, fields), body),
  );
const respond = (at: number, content = '{"ret":1}') => receive(requests()[at]!.head, text(content));

test('each response reaches its callback once, and late ones are ignored', () => {
  const [first, second] = [vi.fn(), vi.fn()];
  messages.sendMsg(500001, 0, createRequest(Hall.getOwnUser), first);
  messages.sendMsg(500001, 0, createRequest(Hall.getUserDetails, { target_user_id: 7 }), second);
  // The function ID becomes 1000 × 4041 + 100 = 4041100. Without a callback, the callback ID is 0.
  messages.sendMsg(7, 4041, new MessageEmpty(1, 100));
  expect(requests().map(({ head }) => [head.Id, head.CallbackId, head.FuncId, head.RT, head.Key])).toEqual([
    [1, 1, 117001, 1, 500001],
    [2, 2, 117003, 1, 500001],
    [3, 0, 4041100, 1, 7],
  ]);

  // The second request is answered first, so matching can't depend on the order. After 5000 ms the
  // first one has failed with error 1, and the two late responses find no stored callback.
  respond(1, '{"ret":1,"name":"%u4F60"}');
  time.advance(5000);
  respond(0);
  respond(1);
  expect(second.mock.calls).toMatchObject([[{ ret: 1, name: '你' }]]);
  expect(first.mock.calls).toEqual([[{ __retErr: 1 }]]);
});

test('an empty response is reported with an error code of its own', () => {
  const callback = vi.fn();
  messages.sendMsg(0, 0, createRequest(Hall.getOwnUser), callback);
  respond(0, '');
  expect(callback).toHaveBeenCalledExactlyOnceWith({ __retErr: 2 });
});

test('while signed out, only login requests are sent', () => {
  setSession({ loginState: false });

  const callback = vi.fn();
  messages.sendMsg(0, 0, createRequest(Hall.getUserDetails, {}), callback);
  messages.sendMsg(0, 0, createRequest(Hall.logIn, {}), callback);
  expect(requests().map(({ head }) => head.FuncId)).toEqual([100001]);
  // Only the login was sent and has a time limit. The dropped request never runs its callback,
  // hence one call and not two.
  time.advance(5000);
  expect(callback).toHaveBeenCalledOnce();
});

test('a request with `keepForLogin` is sent again after each login until it gets a response', () => {
  const callback = vi.fn();
  const login = () => {
    // The connection has to be counted before the login event, because a kept request is skipped
    // if it was already sent on the current connection.
    eventMananger.sendEvent(EventName.on_net_connect, 1);
    eventMananger.sendEvent(EventName.on_sys_login);
  };

  setSession({ loginState: false });
  messages.sendMsg(0, 0, createRequest(Hall.reportInvitation, { act_id: 1 }), callback, 5, true);
  messages.sendMsg(0, 0, createRequest(Hall.reportInvitation, { act_id: 2 }), null, 5, true);
  setSession({ loginState: true });
  login();
  // A push message has callback ID 0 and must not remove a kept request. The one without a
  // callback would be lost here if it were stored under 0 instead of an ID of its own.
  receive({ FuncId: 17020 }, text('{}'));
  time.advance(10_000);
  login();
  // Two requests on each of two connections make four. Sending again assigns new callback IDs, so
  // responses 2 and 3 settle the kept requests, while response 0 carries a cleared ID and is
  // ignored.
  expect(requests()).toHaveLength(4);
  respond(2);
  respond(3);
  respond(0);
  login();
  expect(requests()).toHaveLength(4);
  expect(callback).toHaveBeenCalledExactlyOnceWith({ ret: 1 });

  messages.sendMsg(0, 0, createRequest(Hall.reportInvitation, { act_id: 3 }), callback, 5, true);
  eventMananger.sendEvent(EventName.on_account_change, 500001, 500002);
  login();
  expect(requests()).toHaveLength(5);

  // Sent at once on the current connection, so a login event without a new connection doesn't
  // repeat it.
  messages.sendMsg(0, 0, createRequest(Hall.reportInvitation, { act_id: 4 }), callback, 5, true);
  eventMananger.sendEvent(EventName.on_sys_login);
  expect(requests()).toHaveLength(6);
});

test.each([
  ['a table message from the player’s own desk is accepted', 7, 503, 7, true],
  ['a table message from another desk is ignored', 5, 503, 7, false],
  ['a table message from another desk is accepted if it requests a new login', 5, 77, 7, true],
  ['a table message from any desk is accepted while the player isn’t at a table', 5, 503, 0, true],
])('%s', (_, desk, operation, deskID, isAccepted) => {
  setSession({ deskID });
  messages.setGameDecoder({ DecodeMsg: (id, bytes) => ({ id, first: bytes[0], length: bytes.length }) });
  // The first eight bytes are the desk ID, lowest byte first. 4041503 is above 1,000,000 and
  // therefore a table message; its remainder by 1000 gives operation 503, and the decoder sees
  // only the last two bytes.
  receive({ TM: 2, FuncId: 4041000 + operation }, Uint8Array.of(desk, 0, 0, 0, 0, 0, 0, 0, 9, 8));
  const message = { id: operation, first: 9, length: 2 };
  expect(received).toEqual(isAccepted ? [[EventName.on_deal_gamemsg, operation, message]] : []);
});

test('a message that the table can’t decode is read as JSON, and broken messages are ignored', () => {
  messages.setGameDecoder({ DecodeMsg: () => undefined });
  // With a `TM` of 1, a body that the decoder doesn't know is read as JSON; with 2, the undefined
  // result would be passed on. The eight zeros are the desk ID.
  receive({ FuncId: 4041503 }, Uint8Array.of(0, 0, 0, 0, 0, 0, 0, 0, ...text('{"a":1}')));
  receive({ FuncId: 13008 }, text('{"a":'));
  eventMananger.sendEvent(EventName.on_net_message, new Uint8Array(20));
  receive({ FuncId: 13008 }, text('{"a":2}'));
  expect(received).toEqual([
    [EventName.on_deal_gamemsg, 503, { a: 1 }],
    [EventName.on_deal_hallmsg, 13008, expect.objectContaining({ a: 2 })],
  ]);
});

test.each([
  [{}, 15],
  [{ deskID: 5 }, 6],
  [{ matchID: 5 }, 6],
])('with %j, the connection counts as dead after %i seconds without a message', (place, seconds) => {
  setSession(place);
  time.advance(3000);
  expect([...sent[0]!.body]).toEqual([seconds, 0, 0, 0]);
  expect(messages.getMaxTime()).toBe(seconds * 1000);
  // A round trip of 20 ms gives a delay of 10. The four bytes are seconds, lowest byte first: 100
  // × 2^24 = 1677721600.
  time.advance(20);
  receive(sent[0]!.head, Uint8Array.of(0, 0, 0, 100));
  expect([globalData.netDelayTime, globalData.getServerTime()]).toEqual([10, 1677721600_000]);
  receive({ FuncId: 17020 }, text('{}'));
  // Silence begins at 3020 ms. With 15 seconds, this step ends at 18,020 ms, just before the check
  // at 18,100 ms that is the first to find the limit exceeded.
  time.advance(seconds * 1000);
  expect(received).not.toContainEqual([EventName.on_net_tcptryconnect]);
  time.advance(1000);
  expect(received).toContainEqual([EventName.on_net_tcptryconnect]);
});

test('messages received while the page was suspended are read before the connection counts as dead', () => {
  const now = time.now.bind(time);
  vi.spyOn(time, 'now').mockImplementation(() => now() + 60_000);
  time.advance(1000);
  // Arrives between the tick at 1000 ms and its check at 1100 ms, the gap that `READ_DELAY` leaves
  // for waiting messages.
  receive({ FuncId: 17020 }, text('{}'));
  time.advance(1000);
  expect(received).not.toContainEqual([EventName.on_net_tcptryconnect]);
});

test('after a suspension the page sends a keepalive before it gives up the connection', () => {
  const now = time.now.bind(time);
  vi.spyOn(time, 'now').mockImplementation(() => now() + 60_000);
  // The regular keepalive isn't due until 3000 ms, so the one frame sent by now comes from the
  // check at 1100 ms.
  time.advance(1100);
  expect([sent.length, received]).toEqual([1, []]);
  time.advance(5000);
  expect(received).toEqual([[EventName.on_net_tcptryconnect]]);
});

test('a dead connection is noticed even after the device’s clock was set back', () => {
  const now = time.now.bind(time);
  // The last message now seems to lie an hour in the future. The negative silence must not put off
  // the detection by that hour.
  vi.spyOn(time, 'now').mockImplementation(() => now() - 3_600_000);
  time.advance(20_000);
  expect(received).toEqual([[EventName.on_net_tcptryconnect]]);
});

test('the client goes on sending keepalives even if the device’s clock is set back after an advertisement', () => {
  void messages.setKeepalive(60);
  const now = time.now.bind(time);
  vi.spyOn(time, 'now').mockImplementation(() => now() - 3_600_000);
  time.advance(3000);
  expect(sent).toHaveLength(2);
});

test('a response received while the page was suspended still counts', async () => {
  setClock(new RealClock());
  const response = new Promise((done) => messages.sendMsg(0, 0, createRequest(Hall.getOwnUser), done, 0.15));
  // Blocks the event loop for 200 ms, past the limit of 150 ms. The first timer, due after 50 ms,
  // runs late but still starts the second one of 100 ms, during which the response gets through.
  const end = Date.now() + 200;
  while (Date.now() < end);
  setTimeout(() => respond(0));
  expect(await response).toMatchObject({ ret: 1 });
});

test('in the background no keepalive is sent, and a dead connection is restored only when the page returns to the foreground', () => {
  const close = vi.spyOn(hub.netHelper, 'close');
  globalData.setInBackground(true);
  time.advance(17_000);
  expect(sent).toEqual([]);
  expect(close).toHaveBeenCalled();
  expect(received).toEqual([]);
});

test('the client can tell the server that it will send nothing for longer than usual, but not while signed out', async () => {
  const agreed = messages.setKeepalive(60);
  expect([...sent[0]!.body]).toEqual([60, 0, 0, 0]);
  expect(messages.getMaxTime()).toBe(60_000);
  receive(sent[0]!.head, Uint8Array.of(1, 0, 0, 0));
  expect(await agreed).toEqual({ serverTime: 1 });
  setSession({ loginState: false });
  // Has to resolve without a response or a timer, since nothing answers here and the clock stands
  // still.
  expect(await messages.setKeepalive(60)).toEqual({ __retErr: 1 });
});

test('the connection stays open during an advertisement that takes a few seconds to cover the game', () => {
  const close = vi.spyOn(hub.netHelper, 'close');
  void messages.setKeepalive(60);
  // The three-second timer fires once before the game is covered. The limit of 60 seconds has to
  // survive that, because 45 seconds in the background exceed the usual 15.
  time.advance(4000);
  globalData.setInBackground(true);
  time.advance(45_000);
  expect(close).not.toHaveBeenCalled();
});

test('a request always resolves, with null if there is no response', async () => {
  const refused = request(Hall.getUserDetails, { target_user_id: 7 }, { key: 7 });
  respond(0, '{"ret":0,"err_id":5}');
  expect(await refused).toEqual({ ret: 0, err_id: 5 });

  // The clock doesn't move before the `await`, so it is the disconnect that ends this request and
  // not its timeout of 20 seconds.
  const dropped = request(Hall.getOwnUser, {}, { timeout: 20 });
  eventMananger.sendEvent(EventName.on_net_disconnect, 1);
  expect(await dropped).toBeNull();

  const late = request(Hall.getOwnUser);
  time.advance(5000);
  expect(await late).toBeNull();
  setSession({ loginState: false });
  expect(await request(Hall.getOwnUser)).toBeNull();
  expect(requests()).toHaveLength(3);
});
