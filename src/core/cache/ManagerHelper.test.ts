import { afterEach, beforeEach, expect, test } from 'vitest';
import { type Stop, useClock, VirtualClock } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { listen_method } from '../events/EventHelper.ts';
import { eventMananger } from '../events/EventMananger.ts';
import { EventName } from '../events/EventName.ts';
import { ManagerHelper } from './ManagerHelper.ts';

const console = log.write;
let time: VirtualClock;
let manager: Marked;
let stop: Stop;
/** Requests on their way; a test answers them. */
let requests: ((reply?: unknown) => void)[];
let heard: unknown[];
const fetch = (done: (reply?: unknown) => void) => void requests.push(done);
const ask = (maxAge?: number, hear = (reply: unknown) => void heard.push(reply)) =>
  manager.getData('Bag', 'getUserBag', fetch, hear, maxAge);

class Marked extends ManagerHelper {
  @listen_method('own event')
  own() {
    heard.push('own event');
  }

  ask(reply: () => Promise<unknown>) {
    return this.cached('Bag', 'asked', reply);
  }
}

beforeEach(() => {
  time = useClock(new VirtualClock());
  requests = [];
  heard = [];
  manager = new Marked();
  stop = manager.wake();
});
afterEach(() => {
  stop();
  log.write = console;
});

test.each([
  ['any age', 1000, -1, false],
  ['just young enough', 30, 30, false],
  ['too old', 30.001, 30, true],
  ['always anew', 0.001, 0, true],
])('%s: a reply %d s old, %d s allowed', (_, age, maxAge, again) => {
  ask();
  time.advance(500);
  requests[0]({ ret: 0 });
  time.advance(age * 1000);
  ask(maxAge);
  expect(requests).toHaveLength(again ? 2 : 1);
  expect(heard).toHaveLength(again ? 1 : 2);
});

test('who asks meanwhile shares the reply, unless he wants it anew; one that throws keeps it from nobody', () => {
  log.write = () => {};
  const order: string[] = [];
  for (const name of ['a', 'b', 'c']) {
    ask(-1, () => {
      order.push(name);
      if (name === 'a') throw new Error('broken');
    });
    time.advance(1);
  }
  ask(0);
  expect(requests).toHaveLength(2);
  requests[0]({ ret: 1 });
  expect(order).toEqual(['a', 'b', 'c']);
  expect(heard).toEqual([]);
});

test.each([[undefined], [null], [{ __retErr: 1 }]])('%o is handed on but not kept', (reply) => {
  ask();
  requests[0](reply);
  time.advance(1);
  ask();
  expect(heard).toEqual([reply]);
  expect(requests).toHaveLength(2);
});

test('a value of the manager itself is no reply', () => {
  manager.setMapData('Bag_getUserBag', { mine: true });
  ask();
  requests[0]({ ret: 1 });
  expect(manager.getMapData('Bag_getUserBag')).toMatchObject({ ret: 1 });
});

test('a disconnect makes replies outdated, drops callbacks and ends promises', async () => {
  ask();
  const promise = manager.getDataPromise('Bag', 'other', fetch);
  eventMananger.sendEvent(EventName.on_net_disconnect, 1);
  expect(await promise).toBeNull();
  requests[0]({ ret: 1 });
  expect(heard).toEqual([]);
  ask();
  expect(heard).toHaveLength(1);
  eventMananger.sendEvent(EventName.on_net_disconnect, 1);
  ask();
  expect(requests).toHaveLength(2);
  ask(600);
  expect(requests).toHaveLength(3);
});

test('a request that fails counts as unanswered', async () => {
  log.write = () => {};
  expect(await manager.ask(() => Promise.reject(new Error('broken')))).toBeNull();
  time.advance(1);
  expect(await manager.ask(async () => ({ ret: 1 }))).toMatchObject({ ret: 1 });
});

test('nothing of an earlier account is left, nor of its requests on their way', async () => {
  ask();
  requests[0]({ name: 'old' });
  time.advance(1);
  const promise = manager.getDataPromise('Bag', 'late', fetch);
  ask(0);
  eventMananger.sendEvent(EventName.on_account_change, 1, 2);
  for (const answer of requests.slice(1)) answer({ name: 'old' });
  expect(await promise).toBeNull();
  expect(heard).toHaveLength(1);
  expect(manager.getMapData('Bag_getUserBag')).toBeUndefined();
  expect(manager.getMapData('Bag_late')).toBeUndefined();
});

test('waking binds the marked methods of the subclass', () => {
  eventMananger.sendEvent('own event');
  stop();
  eventMananger.sendEvent('own event');
  expect(heard).toEqual(['own event']);
});
