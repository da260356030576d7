import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { log } from '../../engine/log.ts';
import { CallBackHelper } from './CallBackHelper.ts';
import { EventHelper, listen_method } from './EventHelper.ts';
import { EventMananger, eventMananger } from './EventMananger.ts';

const console = log.write;
let errors: unknown[][];
beforeEach(() => {
  errors = [];
  log.write = (_, parts) => errors.push(parts);
});
afterEach(() => {
  log.write = console;
});

test('calls listeners in order, continues after one that throws, and finishes nested events first', () => {
  const bus = new EventMananger();
  const heard: string[] = [];
  bus.AddListener('outer', (a, b) => {
    heard.push(`first ${a}${b}`);
    bus.sendEvent('inner');
  });
  bus.AddListener('outer', () => {
    throw new Error('broken');
  });
  bus.AddListener('outer', () => heard.push('last'));
  bus.AddListener('inner', () => heard.push('inner'));
  bus.sendEvent('outer', 1, 2);
  bus.sendEvent('nobody listens');
  expect(heard).toEqual(['first 12', 'inner', 'last']);
  expect(errors).toHaveLength(1);
  expect(errors[0].slice(0, 2)).toEqual(['eventmanager 检测到事件出了问题', 'outer']);
});

test('listeners added during a dispatch wait for the next one, and removed ones are skipped', () => {
  const bus = new EventMananger();
  const heard: string[] = [];
  const late = () => heard.push('late');
  const gone = () => heard.push('gone');
  const moved = () => heard.push('moved');
  const first = () => {
    heard.push('first');
    bus.RemoveListener('e', first);
    bus.RemoveListener('e', gone);
    bus.RemoveListener('e', moved);
    bus.AddListener('e', late);
    bus.AddListener('e', moved);
  };
  for (const listener of [first, gone, moved]) bus.AddListener('e', listener);
  bus.sendEvent('e');
  expect(heard.splice(0)).toEqual(['first', 'moved']);
  bus.sendEvent('e');
  expect(heard).toEqual(['late', 'moved']);
});

test('a listener is identified by its function and target, and the same pair is only added once', () => {
  const bus = new EventMananger();
  const heard: unknown[] = [];
  const [a, b] = [{}, {}];
  function listener(this: unknown) {
    heard.push(this);
  }
  for (const target of [a, b, a]) bus.AddListener('e', listener, target);
  expect(errors).toHaveLength(1);
  bus.sendEvent('e');
  expect(heard).toHaveLength(2);
  expect(heard[0]).toBe(a);
  expect(heard[1]).toBe(b);
  bus.RemoveListener('e', listener, a);
  expect(bus.getEventListLength('e')).toBe(1);
  bus.RemoveListener('e', listener, b);
  expect(bus.getEventListLength('e')).toBe(0);
});

test('marks only apply to the class that declares them, and overriding methods are bound', () => {
  const heard: string[] = [];
  class Base {
    @listen_method(['one', 'two'])
    run() {
      heard.push('base');
    }
  }
  class Plain extends Base {
    override run() {
      heard.push('override');
    }
  }
  class Marked extends Base {
    @listen_method('three')
    own() {
      heard.push('own');
    }
  }
  for (const [object, expected] of [
    [new Base(), ['base', 'base']],
    [new Plain(), ['override', 'override']],
    [new Marked(), ['own']],
    [{}, []],
  ] as const) {
    EventHelper.listen(object);
    for (const name of ['one', 'two', 'three']) eventMananger.sendEvent(name);
    EventHelper.unlisten(object);
    for (const name of ['one', 'two', 'three']) eventMananger.sendEvent(name);
    expect(heard.splice(0)).toEqual(expected);
  }
});

test('keeps callbacks under a given or an automatic key', () => {
  const callbacks = new CallBackHelper();
  const heard: string[] = [];
  expect(callbacks.saveCallback(null, (text) => heard.push(text))).toBe(1);
  expect(callbacks.saveCallback()).toBe(2);
  expect(
    callbacks.saveCallback('connect', () => callbacks.saveCallback('connect', () => heard.push('meanwhile'))),
  ).toBeNull();
  // The number may come back as text.
  callbacks.dealCallback('1', 'answer');
  callbacks.dealCallback('connect');
  callbacks.dealCallback('connect');
  expect(heard).toEqual(['answer', 'meanwhile']);
  expect(callbacks.containKey('connect')).toBe(false);

  const after = vi.fn();
  callbacks.saveCallback('k', () => {
    throw new Error('broken');
  });
  callbacks.saveCallback('k', after);
  expect(() => callbacks.dealCallback('k')).toThrow('broken');
  expect(callbacks.containKey('k')).toBe(true);
  callbacks.clearCallback(0);
  callbacks.dealCallback('k');
  expect(after).not.toHaveBeenCalled();
  expect(callbacks.saveCallback()).toBe(3);
});
