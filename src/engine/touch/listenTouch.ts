import type { Stop } from '../clock.ts';
import { log } from '../log.ts';
import type { Node } from '../Node.ts';
import type { Touch } from './Touch.ts';

export type TouchEvent = 'start' | 'move' | 'end' | 'cancel';
export type TouchListener = Partial<Record<TouchEvent, (touch: Touch) => void>> & {
  /** Also hears of touches that nodes below it take, and may claim one. */
  watch?: boolean;
};

const listeners = new WeakMap<Node, TouchListener[]>();

/** `end` comes when the finger is lifted over the node, `cancel` when elsewhere. */
export function listenTouch(node: Node, listener: TouchListener): Stop {
  const list = listeners.get(node);
  if (list) list.push(listener);
  else listeners.set(node, [listener]);
  return () => {
    const now = listeners.get(node);
    const at = now?.indexOf(listener) ?? -1;
    if (at >= 0) now!.splice(at, 1);
  };
}

/** Takes all listeners off a node. */
export function clearTouch(node: Node): void {
  listeners.delete(node);
}

export function listens(node: Node): boolean {
  return !!listeners.get(node)?.length;
}

/** Whether it wants to hear of touches that nodes below it take. */
export function watches(node: Node): boolean {
  return listeners.get(node)?.some((listener) => listener.watch) ?? false;
}

/** Whether it wants to know when a finger is lifted over it. */
export function isTapped(node: Node): boolean {
  return listeners.get(node)?.some((listener) => listener.end && !listener.watch) ?? false;
}

export function tell(node: Node, event: TouchEvent, touch: Touch): void {
  for (const listener of [...(listeners.get(node) ?? [])]) {
    // The one before may have destroyed the node or taken this one away.
    if (!node.isValid || !listeners.get(node)?.includes(listener)) continue;
    try {
      listener[event]?.(touch);
    } catch (error) {
      log.error(`touch ${event} of "${node.name}"`, error);
    }
  }
}
