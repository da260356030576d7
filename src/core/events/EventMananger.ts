import type { Stop } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import type { EventKey, Events, Listener } from './Events.ts';

type AnyListener = (...args: any[]) => unknown;

/** A registered listener: a function, and the object on which it is called. */
interface Entry {
  callback: AnyListener;
  target: object | null;
}

/**
 * Event bus on which the parts of the client announce changes. Listeners are called synchronously, in the order in
 * which they were added.
 */
export class EventMananger {
  /** Lists are replaced instead of changed, so that a dispatch in progress keeps the old one. */
  readonly eventList = new Map<EventKey, readonly Entry[]>();

  /** Adds a listener and returns a function that removes it. */
  AddListener<Name extends EventKey>(name: Name, callback: Listener<Name>, target: object | null = null): Stop {
    const entries = this.eventList.get(name) ?? [];
    if (hasListener(entries, callback, target)) {
      log.error('same event listener type = ', name, ' listener= ', callback, ' this = ', target);
    } else {
      this.eventList.set(name, [...entries, { callback, target }]);
    }

    return () => this.RemoveListener(name, callback, target);
  }

  RemoveListener<Name extends EventKey>(name: Name, callback: Listener<Name>, target: object | null = null): void {
    const entries = this.eventList.get(name);
    if (!entries) return;

    const remainingEntries = entries.filter((entry) => entry.callback !== callback || entry.target !== target);
    if (remainingEntries.length) this.eventList.set(name, remainingEntries);
    else this.eventList.delete(name);
  }

  /** Calls all listeners for an event. If one throws an error, this is logged, and the others are still called. */
  sendEvent<Name extends EventKey>(name: Name, ...args: Events[Name]): void {
    const entries = this.eventList.get(name);
    if (!entries) return;

    for (const { callback, target } of entries) {
      // An earlier listener may have removed this one. A window must not receive events after it was closed.
      const currentEntries = this.eventList.get(name);
      const wasRemoved = currentEntries !== entries && !hasListener(currentEntries, callback, target);
      if (wasRemoved) continue;

      try {
        callback.apply(target, args);
      } catch (error) {
        log.error('eventmanager 检测到事件出了问题', name, error, typeof target, target);
      }
    }
  }

  /** Returns the number of listeners for an event. Only tests use it. */
  getEventListLength(name: EventKey): number {
    return this.eventList.get(name)?.length ?? 0;
  }
}

function hasListener(entries: readonly Entry[] | undefined, callback: AnyListener, target: object | null): boolean {
  return !!entries?.some((entry) => entry.callback === callback && entry.target === target);
}

export const eventMananger = new EventMananger();
