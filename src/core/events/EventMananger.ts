import type { Stop } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';

export type Listener = (...args: any[]) => unknown;

interface Entry {
  callback: Listener;
  target: object | null;
}

/**
 * Event bus on which the parts of the client announce changes. Listeners are called synchronously, in the order in
 * which they were added.
 */
export class EventMananger {
  /** Lists are replaced instead of changed, so that a dispatch in progress keeps the old one. */
  readonly eventList = new Map<string, readonly Entry[]>();

  /** Adds a listener and returns a function that removes it. */
  AddListener(name: string, callback: Listener, target: object | null = null): Stop {
    const entries = this.eventList.get(name) ?? [];
    if (holds(entries, callback, target)) {
      log.error('same event listener type = ', name, ' listener= ', callback, ' this = ', target);
    } else {
      this.eventList.set(name, [...entries, { callback, target }]);
    }
    return () => this.RemoveListener(name, callback, target);
  }

  RemoveListener(name: string, callback: Listener, target: object | null = null): void {
    const entries = this.eventList.get(name);
    if (!entries) return;
    const left = entries.filter((entry) => entry.callback !== callback || entry.target !== target);
    if (left.length) this.eventList.set(name, left);
    else this.eventList.delete(name);
  }

  sendEvent(name: string, ...args: unknown[]): void {
    const entries = this.eventList.get(name);
    if (!entries) return;
    for (const { callback, target } of entries) {
      // A window that was closed by an earlier listener must not receive the event any more.
      const current = this.eventList.get(name);
      if (current !== entries && !holds(current, callback, target)) continue;
      try {
        callback.apply(target, args);
      } catch (error) {
        log.error('eventmanager 检测到事件出了问题', name, error, typeof target, target);
      }
    }
  }

  getEventListLength(name: string): number {
    return this.eventList.get(name)?.length ?? 0;
  }
}

function holds(entries: readonly Entry[] | undefined, callback: Listener, target: object | null): boolean {
  return !!entries?.some((entry) => entry.callback === callback && entry.target === target);
}

export const eventMananger = new EventMananger();
