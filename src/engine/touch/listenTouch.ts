import type { Stop } from '../clock.ts';
import { log } from '../log.ts';
import type { Node } from '../Node.ts';
import type { Touch } from './Touch.ts';

export type TouchEvent = 'start' | 'move' | 'end' | 'cancel';
export type TouchListener = Partial<Record<TouchEvent, (touch: Touch) => void>> & {
  /** Also receives touches on the nodes inside this one, and may claim them. */
  watch?: boolean;
  /**
   * Also receives other fingers while one is already on the node. For nodes that contain several things to touch, which
   * players do with two thumbs.
   */
  everyFinger?: boolean;
};

const listeners = new WeakMap<Node, TouchListener[]>();

/**
 * Adds a touch listener to a node and returns a function that removes it. `end` is sent when the finger is lifted over
 * the node, `cancel` when it is lifted elsewhere, has only rested there while another finger acted, or when another node
 * has claimed the touch.
 */
export function listenTouch(node: Node, listener: TouchListener): Stop {
  const nodeListeners = listeners.get(node);
  if (nodeListeners) nodeListeners.push(listener);
  else listeners.set(node, [listener]);

  return () => {
    // The list may be a new one, because `clearTouch` removes the old one.
    const currentListeners = listeners.get(node) ?? [];
    const index = currentListeners.indexOf(listener);
    if (index >= 0) currentListeners.splice(index, 1);
  };
}

/** Removes all touch listeners from a node. */
export function clearTouch(node: Node): void {
  listeners.delete(node);
}

export function hasTouchListener(node: Node): boolean {
  return !!listeners.get(node)?.length;
}

/** Whether the node also receives touches on the nodes inside it. */
export function receivesInnerTouches(node: Node): boolean {
  return listeners.get(node)?.some((listener) => listener.watch) ?? false;
}

/** Whether the node receives several fingers at a time. */
export function receivesEveryFinger(node: Node): boolean {
  return listeners.get(node)?.some((listener) => listener.everyFinger) ?? false;
}

/** Whether the node reacts when a finger is lifted over it. Listeners that only watch don't count. */
export function isTapped(node: Node): boolean {
  return listeners.get(node)?.some((listener) => listener.end && !listener.watch) ?? false;
}

/** Calls the node's listeners for this event. */
export function sendTouch(node: Node, event: TouchEvent, touch: Touch): void {
  for (const listener of [...(listeners.get(node) ?? [])]) {
    // An earlier listener may have destroyed the node or removed this listener.
    if (!node.isValid || !listeners.get(node)?.includes(listener)) continue;
    try {
      listener[event]?.(touch);
    } catch (error) {
      log.error(`touch ${event} of "${node.name}"`, error);
    }
  }
}
