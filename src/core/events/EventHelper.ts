import type { Stop } from '../../engine/clock.ts';
import { eventMananger, type Listener } from './EventMananger.ts';

const MARKS = '__listenMethods__';
type Marked = { [MARKS]?: Map<string, string> };

/**
 * Marks the method that handles an event, or several; for each event a class has one. The marks belong to the class
 * alone: a subclass that marks a method of its own no longer has those of its base.
 */
export function listen_method(names: string | readonly string[]) {
  return (prototype: object, method: string): void => {
    const owner = prototype.constructor as Marked & { name: string };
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
  /** What it returns unbinds them again. */
  listen(object: object): Stop {
    for (const [name, method] of marked(object)) eventMananger.AddListener(name, method, object);
    return () => EventHelper.unlisten(object);
  },

  unlisten(object: object): void {
    for (const [name, method] of marked(object)) eventMananger.RemoveListener(name, method, object);
  },
};

function marked(object: object): [string, Listener][] {
  const marks = (object.constructor as Marked)[MARKS] ?? [];
  return Array.from(marks, ([name, method]) => [name, (object as Record<string, Listener>)[method]]);
}
