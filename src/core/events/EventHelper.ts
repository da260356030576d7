import type { Stop } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { eventMananger } from './EventMananger.ts';
import type { EventKey, Listener } from './Events.ts';

/** The field of a class that contains the names of its marked methods, by event. */
const MARKS_KEY = '__listenMethods__';

/** Only compiles for a method that accepts the arguments of the events. */
type ListenerDecorator<Name extends EventKey> = <Method extends Listener<Name>>(
  prototype: object,
  method: string,
  descriptor: TypedPropertyDescriptor<Method>,
) => void;
type MarkedClass = { [MARKS_KEY]?: Map<EventKey, string> };

/**
 * Decorator that marks a method as the handler of one or several events. A class has only one handler for each event.
 * The marks belong to this class alone: a subclass that marks methods of its own loses those of its base class. It has to
 * use `eventMananger.AddListener` instead.
 */
export function listen_method<Name extends EventKey>(names: Name | readonly Name[]): ListenerDecorator<Name> {
  const eventNames = typeof names === 'string' ? [names] : names;

  return (prototype, method) => {
    const markedClass = prototype.constructor as MarkedClass & { name: string };
    if (!Object.hasOwn(markedClass, MARKS_KEY)) {
      // Until a subclass has marks of its own, it reads those of its base class here.
      const lostMarks = markedClass[MARKS_KEY];
      if (lostMarks) {
        const advice = `${markedClass.name} has to use AddListener, because @listen_method removes inherited listeners:`;
        log.error(advice, ...lostMarks.keys());
      }
      markedClass[MARKS_KEY] = new Map();
    }

    const handlerNames = markedClass[MARKS_KEY]!;
    for (const name of eventNames) {
      if (handlerNames.has(name)) throw new Error(`${markedClass.name} has two handlers for ${name}`);
      handlerNames.set(name, method);
    }
  };
}

/** Registers the methods that an object has marked as event listeners, and removes them again. */
export const EventHelper = {
  /** Registers the object's marked methods as event listeners, and returns a function that removes them. */
  listen(object: object): Stop {
    for (const [name, method] of listenersOf(object)) eventMananger.AddListener(name, method, object);
    return () => EventHelper.unlisten(object);
  },

  unlisten(object: object): void {
    for (const [name, method] of listenersOf(object)) eventMananger.RemoveListener(name, method, object);
  },
};

/** Returns the events for which the object's class has marked a method, each with this method. */
function listenersOf(object: object): [EventKey, Listener][] {
  const handlerNames = (object.constructor as MarkedClass)[MARKS_KEY] ?? [];
  const methods = object as Record<string, Listener>;
  return Array.from(handlerNames, ([event, methodName]) => [event, methods[methodName]!]);
}
