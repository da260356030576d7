/*
 * Checks the order, removal and error handling of the event bus, the inheritance of marked
 * handlers, and the keyed callback store. The bus tests each create their own bus, but the
 * decorator test goes through the shared `eventMananger` and therefore has to remove its listeners
 * again. Around each test `log.write` is swapped for a collector, so logged errors can be counted
 * in `errors`.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { log } from '../../engine/log.ts';
import { CallBackHelper } from './CallBackHelper.ts';
import { EventHelper, listen_method } from './EventHelper.ts';
import { EventMananger, eventMananger } from './EventMananger.ts';
import { EventName } from './EventName.ts';

const EVENT = EventName.on_sys_hide;
const [SECOND_EVENT, THIRD_EVENT] = [EventName.on_sys_show, EventName.on_refused] as const;

const originalWrite = log.write;
let errors: unknown[][];
beforeEach(() => {
  errors = [];
  log.write = (_, parts) => errors.push(parts);
});
afterEach(() => {
  log.write = originalWrite;
});

test('calls listeners in order, continues after one that throws, and finishes nested events first', () => {
  const [outer, inner] = [EventName.on_account_change, EVENT] as const;
  const bus = new EventMananger();
  const received: string[] = [];

  bus.AddListener(outer, (a, b) => {
    received.push(`first ${a}${b}`);
    // This nested dispatch runs to its end before the outer one continues, so 'inner' is received
    // before 'last'.
    bus.sendEvent(inner);
  });

  bus.AddListener(outer, () => {
    throw new Error('broken');
  });

  bus.AddListener(outer, () => received.push('last'));
  bus.AddListener(inner, () => received.push('inner'));
  bus.sendEvent(outer, 1, 2);
  bus.sendEvent(SECOND_EVENT);
  expect(received).toEqual(['first 12', 'inner', 'last']);
  expect(errors).toHaveLength(1);
  // Only the message and the event name are compared; the error and the target follow them.
  expect(errors[0]!.slice(0, 2)).toEqual(['eventmanager 检测到事件出了问题', outer]);
});

test('listeners added during a dispatch wait for the next one, and removed ones are skipped', () => {
  const bus = new EventMananger();
  const received: string[] = [];
  const late = () => received.push('late');
  const gone = () => received.push('gone');
  const moved = () => received.push('moved');
  const first = () => {
    received.push('first');
    bus.RemoveListener(EVENT, first);
    bus.RemoveListener(EVENT, gone);
    bus.RemoveListener(EVENT, moved);
    bus.AddListener(EVENT, late);
    // The running dispatch still walks the old list and looks up function and target in the new
    // one. `moved` is found there again and runs, `gone` is not, and `late` was never in the old
    // list.
    bus.AddListener(EVENT, moved);
  };

  for (const listener of [first, gone, moved]) bus.AddListener(EVENT, listener);
  bus.sendEvent(EVENT);
  expect(received.splice(0)).toEqual(['first', 'moved']);
  bus.sendEvent(EVENT);
  expect(received).toEqual(['late', 'moved']);
});

test('a listener is identified by its function and target, and the same pair is only added once', () => {
  const bus = new EventMananger();
  const received: unknown[] = [];
  const [a, b] = [{}, {}];

  function listener(this: unknown) {
    received.push(this);
  }

  // The third pass repeats the pair of the first, so it is logged as an error and not added.
  for (const target of [a, b, a]) bus.AddListener(EVENT, listener, target);
  expect(errors).toHaveLength(1);
  bus.sendEvent(EVENT);
  expect(received).toHaveLength(2);
  expect(received[0]).toBe(a);
  expect(received[1]).toBe(b);
  bus.RemoveListener(EVENT, listener, a);
  expect(bus.getEventListLength(EVENT)).toBe(1);
  bus.RemoveListener(EVENT, listener, b);
  expect(bus.getEventListLength(EVENT)).toBe(0);
});

test('a subclass keeps the event listeners of its base class and can override them, unless it marks listeners of its own', () => {
  const received: string[] = [];
  class Base {
    @listen_method([EVENT, SECOND_EVENT])
    run() {
      received.push('base');
    }
  }

  class Plain extends Base {
    override run() {
      received.push('override');
    }
  }

  class Marked extends Base {
    @listen_method(THIRD_EVENT)
    own() {
      received.push('own');
    }
  }

  // Decorators run while the class is being defined, so the error is logged before any object
  // exists.
  expect(errors).toEqual([[expect.stringContaining('Marked has to use AddListener'), EVENT, SECOND_EVENT]]);

  // `Plain` has no marks of its own and reads those of `Base`, but the method is looked up by name
  // on the object, which finds the override.
  for (const [object, expected] of [
    [new Base(), ['base', 'base']],
    [new Plain(), ['override', 'override']],
    [new Marked(), ['own']],
    [{}, []],
  ] as const) {
    EventHelper.listen(object);
    for (const name of [EVENT, SECOND_EVENT, THIRD_EVENT]) eventMananger.sendEvent(name);
    EventHelper.unlisten(object);
    // A listener that survived `unlisten` would add its text a second time here.
    for (const name of [EVENT, SECOND_EVENT, THIRD_EVENT]) eventMananger.sendEvent(name);
    expect(received.splice(0)).toEqual(expected);
  }
});

test('keeps callbacks under a given or an automatic key', () => {
  const callbacks = new CallBackHelper();
  const received: string[] = [];

  expect(callbacks.saveCallback(null, (text) => received.push(text))).toBe(1);
  expect(callbacks.saveCallback()).toBe(2);
  expect(
    callbacks.saveCallback('connect', () => callbacks.saveCallback('connect', () => received.push('meanwhile'))),
  ).toBeNull();

  // A number that was used as a key can also be passed as text.
  callbacks.dealCallback('1', 'answer');
  callbacks.dealCallback('connect');
  // The callback saved while the first one ran is kept for this second call.
  callbacks.dealCallback('connect');
  expect(received).toEqual(['answer', 'meanwhile']);
  expect(callbacks.containKey('connect')).toBe(false);

  const after = vi.fn();
  callbacks.saveCallback('k', () => {
    throw new Error('broken');
  });

  callbacks.saveCallback('k', after);
  // The error reaches the caller before `after` has run, and the key remains.
  expect(() => callbacks.dealCallback('k')).toThrow('broken');
  expect(callbacks.containKey('k')).toBe(true);
  callbacks.clearCallback(0);
  callbacks.dealCallback('k');
  expect(after).not.toHaveBeenCalled();
  // Clearing does not reset the automatic keys: 1 and 2 were handed out above, so 3 follows.
  expect(callbacks.saveCallback()).toBe(3);
});
