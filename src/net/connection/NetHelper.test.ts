/*
 * Checks the connection's life cycle on sockets driven by hand: nothing opens, fails or closes
 * until a test triggers the event, and no timer fires until it moves the virtual clock.
 * `NetHelper` creates its sockets through the stubbed global `WebSocket`, and each lands in
 * `HandSocket.all`, so the length of that list counts the attempts to connect. The connection's
 * events are collected in `received`. The retry dialog shows up as `question`, which holds the
 * handler of its button, and as `isShown`.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AppConfig } from '../../core/config/AppConfig.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { app } from '../../engine/app.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { NetHelper } from './NetHelper.ts';

/** A fake socket that does nothing on its own. The test triggers its events. */
class HandSocket {
  static all: HandSocket[] = [];
  readyState = 0;
  onopen = () => {};
  onclose = () => {};
  onerror = () => {};
  onmessage = (_message: { data: ArrayBuffer }) => {};
  /**
   * Only records the call. A test has to call `onclose` itself, which also makes it possible to
   * leave a closing unconfirmed.
   */
  close = vi.fn();
  send = vi.fn();

  constructor(readonly url: string) {
    HandSocket.all.push(this);
  }

  open() {
    this.readyState = 1;
    this.onopen();
  }
}

const EVENTS = [EventName.on_net_connect, EventName.on_net_disconnect, EventName.on_net_message];
const listeners = EVENTS.map((name) => [name, (value: unknown) => received.push([name, value])] as const);
let received: unknown[];
let time: VirtualClock;
let net: NetHelper;
let question: (() => void) | null;
let isShown = false;
const socket = (at = -1) => HandSocket.all.at(at)!;

beforeEach(() => {
  vi.spyOn(log, 'write').mockReturnValue();
  vi.stubGlobal('WebSocket', HandSocket);
  for (const [name, listener] of listeners) eventMananger.AddListener(name, listener);
  received = [];
  question = null;
  HandSocket.all = [];
  time = setClock(new VirtualClock());
  net = new NetHelper();

  const dialog = {
    show: () => (isShown = true),
    hide: () => (isShown = false),
    setOkClickListener: (ok: () => void) => (question = ok),
  };

  // Dialog methods that the tests don't care about do nothing. `getUiFrm` runs its callback at
  // once, so the dialog is there as soon as it is requested.
  const form = new Proxy(dialog, { get: (own: any, name) => own[name] ?? (() => {}) });
  Object.assign(hub, {
    uiManager: { getUiFrm: (_name: string, run: (form: any) => void) => run(form) },
    GControl: { init: async () => true, h5_ser_err: 0 },
    UiWaiting: { showWaiting: () => {}, hideWaiting: () => {} },
  });
});
afterEach(() => {
  for (const [name, listener] of listeners) eventMananger.RemoveListener(name, listener);
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

function openConnection(): HandSocket {
  net.connectServer('ws://a');
  socket().open();
  received = [];
  return socket();
}

test('when a connection opens, the login’s callback can send the first message', () => {
  const states: number[] = [];
  net.connectServer('ws://a', 2, (result) => {
    states.push(result, net.WsState);
    net.send(Uint8Array.of(1));
  });

  socket().open();
  expect(states).toEqual([1, 0]);
  expect(socket().send).toHaveBeenCalledWith(Uint8Array.of(1));
  expect([net.WsState, net.wantTo]).toEqual([1, 0]);
  socket().onmessage({ data: Uint8Array.of(5).buffer });
  expect(received).toEqual([
    [EventName.on_net_connect, 1],
    [EventName.on_net_message, Uint8Array.of(5)],
  ]);
});

const actions = {
  end: () => socket().onclose(),
  fail: () => socket().onerror(),
  close: () => net.close(() => received.push('done')),
  wait: () => time.advance(2000),
};

// The number is the reason: 1 for a lost connection, 2 for a requested closing. An error closes
// the socket without setting `wantTo` to `CLOSING`, so it counts as lost. 'done' comes first
// because `setState` runs the callback before it sends the event.
test.each<[string, (keyof typeof actions)[], unknown[]]>([
  ['a connection that the server closes ends with a single event', ['end'], [[EventName.on_net_disconnect, 1]]],
  [
    'a connection that fails with an error ends with a single event',
    ['fail', 'end'],
    [[EventName.on_net_disconnect, 1]],
  ],
  [
    'a connection that the client closes ends with a single event',
    ['close', 'end'],
    ['done', [EventName.on_net_disconnect, 2]],
  ],
  [
    'a connection whose server never confirms the closing still ends with a single event',
    ['close', 'wait'],
    ['done', [EventName.on_net_disconnect, 2]],
  ],
])('%s', (_, steps, expected) => {
  openConnection();
  for (const step of steps) actions[step]();
  expect(received).toEqual(expected);
  actions.end();
  time.advance(5000);
  expect(received).toEqual(expected);
  expect([net.WsState, net.wantTo]).toEqual([0, 0]);
});

test('nothing is sent on a connection that is closing or closed', () => {
  const old = openConnection();
  net.close();
  net.send(Uint8Array.of(1));
  old.onclose();
  net.send(Uint8Array.of(1));
  expect(old.send).not.toHaveBeenCalled();
});

test('replacing an open connection reports its end once, and a late message on the old connection closes that again', () => {
  const old = openConnection();
  const dropped = vi.fn();

  net.close(dropped);
  // `connectServer` discards the saved `dropped` callback and reports the old connection's end
  // itself, with reason 2, because the events of the old socket no longer count.
  net.connectServer('ws://b');
  old.onmessage({ data: new ArrayBuffer(1) });
  expect(old.close).toHaveBeenCalledTimes(2);
  old.onclose();
  // One second stays below the default limit of 2 seconds for opening, so the new attempt is still
  // running.
  time.advance(1000);
  expect([net.WsState, net.wantTo]).toEqual([0, 1]);
  socket().open();
  time.advance(5000);
  expect(received).toEqual([
    [EventName.on_net_disconnect, 2],
    [EventName.on_net_connect, 1],
  ]);
  expect(dropped).not.toHaveBeenCalled();
});

test('the addresses are tried in turn, starting with the first again after a success', () => {
  AppConfig.Server_Ip = ['ws://a', 'ws://b'];

  const done = vi.fn();
  net.TryConnect(done);
  time.advance(30_000);
  expect(socket().close).toHaveBeenCalled();
  socket().onclose();
  time.advance(499);
  expect(HandSocket.all).toHaveLength(1);
  time.advance(1);
  expect(socket().url).toBe('ws://b');
  socket().open();
  expect(done).toHaveBeenCalledOnce();
  net.TryConnect(done);
  expect(socket().url).toBe('ws://a');
});

test('if no address responds for a while, a dialog offers the player a retry, and closes once an address responds', () => {
  AppConfig.Server_Ip = ['ws://a'];

  const done = vi.fn();
  net.TryConnect(done);

  const failFor = (seconds: number) => {
    for (let i = 0; i < 2 * seconds; i++) {
      socket().onclose();
      time.advance(500);
    }
  };

  // 5 seconds are below the 8 seconds before the dialog, and the 10 reached by the second call are
  // above.
  failFor(5);
  expect(question).toBeNull();
  failFor(5);
  expect(question).not.toBeNull();
  // The network returns before the player has tapped a button.
  time.advance(2000);
  socket().open();
  expect([done.mock.calls.length, isShown]).toEqual([1, false]);
  AppConfig.Server_Ip = [];
  question = null;
  // Without an address, `TryConnect` asks at once instead of after 8 seconds.
  new NetHelper().TryConnect(done);
  expect(question).not.toBeNull();
});

test('if the first address doesn’t respond, tapping “retry” tries the second one', () => {
  AppConfig.Server_Ip = ['ws://a', 'ws://b'];
  net.TryConnect(vi.fn());
  time.advance(8000);
  question!();
  expect(socket().url).toBe('ws://b');
  time.advance(8000);
  // The index is now 1, and 1 + 1 is past the end of the two addresses, so this retry starts at 0
  // again.
  question!();
  expect(socket().url).toBe('ws://a');
});

test('while the servers are down, the client tries to connect less and less often, but soon after the device is online again', () => {
  AppConfig.Server_Ip = ['ws://a'];
  net.TryConnect(vi.fn());

  const countAttempts = (seconds: number) => {
    const before = HandSocket.all.length;
    for (let i = 0; i < 10 * seconds; i++) {
      socket().onclose();
      time.advance(100);
    }
    return HandSocket.all.length - before;
  };

  countAttempts(60);
  // After a minute, the pause has reached its maximum of 20 seconds, of which the random part
  // leaves at least 10. With the 500 milliseconds after a failure, attempts are at least 10.5
  // seconds apart, so at most 6 fit into 60 seconds.
  expect(countAttempts(60)).toBeLessThanOrEqual(6);

  // The phone has a network again, but the first attempt comes too early.
  const stop = net.wake();
  app.online.emit();
  // Being online again resets the pause to 2 seconds. The attempt made at once fails, and the next
  // follows after 0.5 + 2 seconds at the latest, which is within the 3 seconds.
  expect(countAttempts(3)).toBeGreaterThan(0);
  stop();
});

test('an attempt to connect is aborted after 30 seconds, or after 10 seconds while a dialog offers the player a retry', () => {
  // With 0, the pause takes its full length of 2000 milliseconds. Together with the 500 after a
  // failure, this is exactly the 2500 after which the next attempt starts below.
  vi.spyOn(Math, 'random').mockReturnValue(0);
  AppConfig.Server_Ip = ['ws://a'];
  net.TryConnect(vi.fn());

  const closeCounts = [30_000, 10_000].map((ms) => {
    const { close } = socket();
    time.advance(ms - 1);

    const before = close.mock.calls.length;
    time.advance(1);

    const counts = [before, close.mock.calls.length];
    socket().onclose();
    time.advance(2500);

    return counts;
  });

  expect(closeCounts).toEqual([
    [0, 1],
    [0, 1],
  ]);
});

test('if an attempt to connect hangs because there is no network, a dialog offers the player a retry, and the client connects as soon as the network is back', () => {
  AppConfig.Server_Ip = ['ws://a'];

  const stop = net.wake();
  const done = vi.fn();

  net.TryConnect(done);
  time.advance(8000);
  expect([question, HandSocket.all.length]).toEqual([expect.any(Function), 1]);
  // `connectServer` closes the hanging attempt before it opens another, so the player doesn't have
  // to wait for the limit of 30 seconds.
  app.online.emit();
  expect(HandSocket.all).toHaveLength(2);
  expect(socket(0).close).toHaveBeenCalled();
  socket().open();
  expect([done.mock.calls.length, isShown]).toEqual([1, false]);
  // Once connected, `isConnecting` is false, so this event must not replace the working
  // connection.
  app.online.emit();
  expect(HandSocket.all).toHaveLength(2);
  stop();
});

test('tapping “retry” in the dialog of an earlier login neither runs that login’s callback nor closes a connection that is already open', () => {
  const [old, current] = [vi.fn(), vi.fn()];
  AppConfig.Server_Ip = [];
  net.TryConnect(old);
  AppConfig.Server_Ip = ['ws://a'];
  net.TryConnect(current);
  // The handler reads `onConnected` when it is tapped, so the old dialog continues the newer
  // login. It opens a second socket because no connection is open yet; the later tap finds one and
  // does nothing.
  question!();
  socket().open();
  question!();
  expect([old.mock.calls.length, current.mock.calls.length, HandSocket.all.length]).toEqual([0, 1, 2]);
  expect(net.WsState).toBe(1);
});

test('closing the connection also aborts an attempt to connect, and the attempt’s callback never runs', () => {
  AppConfig.Server_Ip = ['ws://a', 'ws://b'];

  const [done, closed] = [vi.fn(), vi.fn()];
  net.close(closed);
  expect([closed.mock.calls.length, net.wantTo]).toEqual([1, 0]);
  net.TryConnect(done);
  net.close(closed);
  expect(closed).toHaveBeenCalledTimes(2);
  expect(socket().close).toHaveBeenCalled();
  // By now `wantTo` is `CLOSING` and no connection was open, so `setState` neither runs the
  // attempt's callback nor sends an event.
  socket().onclose();
  time.advance(60_000);
  expect(HandSocket.all).toHaveLength(1);
  expect([done.mock.calls, received]).toEqual([[], []]);
});
