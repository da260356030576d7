/*
 * Tests the cache of server replies with a virtual clock and requests that are answered by hand.
 * `ask` goes through `getData`, and `fetch` only stores the callback in `requests`, so each test
 * decides when a reply arrives, in what order, and whether it comes after a disconnect or a change
 * of account. The length of `requests` shows what was really sent, and `received` what reached the
 * callers.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { flushPromises, type Stop, setClock, VirtualClock } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { listen_method } from '../events/EventHelper.ts';
import { eventMananger } from '../events/EventMananger.ts';
import { EventName } from '../events/EventName.ts';
import { ManagerHelper } from './ManagerHelper.ts';

const console = log.write;
let time: VirtualClock;
let manager: Marked;
let stop: Stop;
/** Callbacks of the pending requests. A test calls one to send its reply. */
let requests: ((reply?: unknown) => void)[];
let received: unknown[];
const fetch = (done: (reply?: unknown) => void) => void requests.push(done);
const ask = (maxAge?: number, onReply = (reply: unknown) => void received.push(reply)) =>
  manager.getData('Bag', 'getUserBag', fetch, onReply, maxAge);

/**
 * Has a decorated listener of its own, which is the case in which those of the base class must be
 * added separately. `ask` opens the protected `fetchCached` to the tests.
 */
class Marked extends ManagerHelper {
  @listen_method(EventName.on_refused)
  own() {
    received.push('own event');
  }

  ask(reply: () => Promise<unknown>) {
    return this.fetchCached('Bag', 'asked', reply);
  }
}

beforeEach(() => {
  time = setClock(new VirtualClock());
  requests = [];
  received = [];
  manager = new Marked();
  stop = manager.wake();
});
afterEach(() => {
  // The event manager is shared, so a manager that kept listening would react to the events of
  // later tests.
  stop();
  log.write = console;
});

test.each([
  ['uses a cached reply of any age if the maximum age is negative', 1000, -1, false],
  ['uses a cached reply that is just fresh enough', 30, 30, false],
  ['fetches again if the cached reply is too old', 30.001, 30, true],
  ['fetches again if the maximum age is 0', 0.001, 0, true],
  ['fetches again if the device’s clock was set back', -3600, 0, true],
])('when data is requested again, the manager %s (reply %d s old, maximum age %d s)', (_, age, maxAge, again) => {
  ask();
  // The reply takes half a second. Age counts from its arrival: counted from the request, the
  // reply of 30 s would be 30.5 s old and be fetched again.
  time.advance(500);
  requests[0]!({ ret: 0 });
  time.advance(age * 1000);
  ask(maxAge);
  expect(requests).toHaveLength(again ? 2 : 1);
  expect(received).toHaveLength(again ? 1 : 2);
});

test('requests made before a reply has arrived share it unless they require new data, and a callback that throws doesn’t affect the others', () => {
  log.write = () => {};

  const order: string[] = [];
  for (const name of ['a', 'b', 'c']) {
    ask(-1, () => {
      order.push(name);
      if (name === 'a') throw new Error('broken');
    });
    // Without this step, the requests would share a reply merely because they were made at the
    // same moment.
    time.advance(1);
  }

  ask(0);
  expect(requests).toHaveLength(2);
  // Answers the first request only. The callback of `ask(0)` waits for the second one, so
  // `received` stays empty.
  requests[0]!({ ret: 1 });
  expect(order).toEqual(['a', 'b', 'c']);
  expect(received).toEqual([]);
});

test.each([[undefined], [null], [{ __retErr: 1 }]])(
  'passes the reply %o to the callback but doesn’t cache it',
  (reply) => {
    ask();
    requests[0]!(reply);
    time.advance(1);
    ask();
    expect(received).toEqual([reply]);
    expect(requests).toHaveLength(2);
  },
);

test('data that a manager has stored under the key of a reply isn’t used as a cached reply', () => {
  manager.setMapData('Bag_getUserBag', { mine: true });
  ask();
  requests[0]!({ ret: 1 });
  // Not compared for equality, because the manager adds a mark to the reply when it caches it.
  expect(manager.getMapData('Bag_getUserBag')).toMatchObject({ ret: 1 });
});

test('a disconnect marks cached replies as outdated, drops callbacks and resolves promises with null', async () => {
  ask();

  const promise = manager.ask(() => new Promise(fetch));
  eventMananger.sendEvent(EventName.on_net_disconnect, 1);
  expect(await promise).toBeNull();
  // A late reply is still cached, with a new arrival time, but its callback is gone. The next
  // `ask` therefore gets it without a request.
  requests[0]!({ ret: 1 });
  expect(received).toEqual([]);
  ask();
  expect(received).toHaveLength(1);
  eventMananger.sendEvent(EventName.on_net_disconnect, 1);
  ask();
  expect(requests).toHaveLength(2);
  // The second disconnect has cleared the arrival time, so the reply still serves callers who
  // accept any age but not a limit of 600 s.
  ask(600);
  expect(requests).toHaveLength(3);
});

test('a failed request returns null and isn’t cached', async () => {
  log.write = () => {};
  expect(await manager.ask(() => Promise.reject(new Error('broken')))).toBeNull();
  time.advance(1);
  expect(await manager.ask(async () => ({ ret: 1 }))).toMatchObject({ ret: 1 });
});

test('a change of account clears cached replies and discards pending ones', async () => {
  ask();
  requests[0]!({ name: 'old' });
  time.advance(1);

  const promise = manager.ask(() => new Promise(fetch));
  ask(0);
  eventMananger.sendEvent(EventName.on_account_change, 1, 2);
  for (const answer of requests.slice(1)) answer({ name: 'old' });
  expect(await promise).toBeNull();
  // `fetchCached` handles its reply only after an `await`, so the late reply must get through
  // before the cache is checked.
  await flushPromises();
  expect(received).toHaveLength(1);
  expect(manager.getMapData('Bag_getUserBag')).toBeUndefined();
  expect(manager.getMapData('Bag_asked')).toBeUndefined();
});

test('wake() starts the event listeners that a subclass marks with a decorator, and returns a function that stops them', () => {
  eventMananger.sendEvent(EventName.on_refused);
  // `afterEach` calls this again, so stopping twice must do no harm.
  stop();
  eventMananger.sendEvent(EventName.on_refused);
  expect(received).toEqual(['own event']);
});
