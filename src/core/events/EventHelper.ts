import type { Stop } from '../../engine/clock.ts';
import { eventMananger, type Listener } from './EventMananger.ts';

const MARKS = '__listenMethods__';
type MarkedClass = { [MARKS]?: Map<string, string> };

/**
 * Decorator that marks a method as the handler of one or several events. A class has only one handler for each event.
 * The marks belong to this class alone: a subclass that marks methods of its own loses those of its base class.
 */
export function listen_method(names: string | readonly string[]) {
  return (prototype: object, method: string): void => {
    const owner = prototype.constructor as MarkedClass & { name: string };
    if (!Object.hasOwn(owner, MARKS)) owner[MARKS] = new Map();
    const marks = owner[MARKS]!;
    for (const name of [names].flat()) {
      if (marks.has(name)) throw new Error(`${owner.name} hears ${name} twice`);
      marks.set(name, method);
    }
  };
}

/** Binds and unbinds all marked methods of an object. */
export const EventHelper = {
  /** Binds the marked methods and returns a function that unbinds them. */
  listen(object: object): Stop {
    for (const [name, method] of listenersOf(object)) eventMananger.AddListener(name, method, object);
    return () => EventHelper.unlisten(object);
  },

  unlisten(object: object): void {
    for (const [name, method] of listenersOf(object)) eventMananger.RemoveListener(name, method, object);
  },
};

function listenersOf(object: object): [string, Listener][] {
  const marks = (object.constructor as MarkedClass)[MARKS] ?? [];
  return Array.from(marks, ([name, method]) => [name, (object as Record<string, Listener>)[method]]);
}
