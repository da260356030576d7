import { clock } from '../clock.ts';
import type { Node } from '../Node.ts';
import { Signal } from '../Signal.ts';
import { blocksInput, covers, nodesAt, toDesign } from './hits.ts';
import { receivesEveryFinger, receivesInnerTouches, sendTouch, type TouchEvent } from './listenTouch.ts';
import { Touch } from './Touch.ts';

/** If a finger stays longer than this while another one acts, it only rests on the screen, in milliseconds. */
const LONGEST_TAP = 700;
/** How far a resting finger may slip, in design units. */
const REST_DISTANCE = 40;

interface ActiveTouch {
  touch: Touch;
  startTime: number;
  /** Whether another finger has touched the screen since. */
  isFollowed: boolean;
  /** The nodes that receive the touch, even if they move to another parent in the meantime. */
  receivers: Node[];
  /** The receiver that hasn't passed the touch on, so that no node below it receives the touch. */
  keeper: Node | null;
  /**
   * Whether the touch is also sent to the listeners of `Touches.free`, because every node under the finger has passed
   * it on.
   */
  free: boolean;
}

/**
 * Sends touches from the screen to the nodes. The topmost node that listens receives a touch until it ends; the nodes
 * below it only do if it passes the touch on. Nodes around it can watch the touch and claim it, for example to scroll a
 * list. A touch that no node has kept goes to `free`, which 3D tables use for the hand tiles. Each node, like `free`,
 * follows one finger at a time, so a second finger isn't a second press, unless a listener asks for every finger or the
 * first one has only rested there.
 */
class Touches {
  readonly free = new Signal<[event: TouchEvent, touch: Touch]>();
  private readonly active = new Map<number, ActiveTouch>();

  /**
   * Begins a touch. The nodes under the finger receive it one after another, the topmost first, until one of them keeps
   * it. x and y are in screen pixels, measured from the upper left corner. `millisecondsAgo` says how long ago the finger
   * touched the screen, if a busy page is notified late.
   */
  start(id: number, x: number, y: number, millisecondsAgo = 0): void {
    this.cancel(id);

    const touch = new Touch(id, toDesign(x, y));
    touch.time -= millisecondsAgo;
    const startTime = touch.time;
    const active: ActiveTouch = { touch, startTime, isFollowed: false, receivers: [], keeper: null, free: false };
    const otherTouches = [...this.active.values()];
    for (const other of otherTouches) {
      other.touch.isAlone = false;
      other.isFollowed = true;
    }
    this.active.set(id, active);

    for (const node of nodesAt(touch.point)) {
      // Most nodes follow only one finger at a time. A thumb that only rests there gives way to the next finger.
      const previous = otherTouches.find(({ keeper }) => keeper === node);
      if (previous && !receivesEveryFinger(node)) {
        if (!isResting(previous, startTime)) return;
        this.cancel(previous.touch.id);
        // The canceled touch has just marked this one as accompanied, but the other finger no longer does anything.
        touch.isAlone = true;
      }

      this.offer(node, active);
      if (active.keeper) return;
    }

    // No node has kept the touch, so it goes to the listeners of `free`, which also follow only one finger at a time. A
    // thumb that only rests on the table must not keep the other one from playing.
    const previous = otherTouches.find(({ free }) => free);
    if (previous && !previous.touch.isIdle() && !isResting(previous, startTime)) return;
    if (previous) this.cancelFree(previous);

    active.free = true;
    this.free.emit('start', touch);
  }

  /** Sends the movement of a finger to the nodes that receive its touch. */
  move(id: number, x: number, y: number, millisecondsAgo = 0): void {
    const active = this.active.get(id);
    if (!active) return;

    const { touch } = active;
    touch.time = clock.now() - millisecondsAgo;
    touch.moveTo(toDesign(x, y));
    // Platforms also report a move if only the pressure of the finger changes.
    if (!touch.delta.x && !touch.delta.y) return;

    for (const node of [...active.receivers]) {
      // An earlier receiver may have claimed the touch for itself.
      if (!active.receivers.includes(node)) continue;
      sendTouch(node, 'move', touch);
      this.giveToOwner(active);
    }

    if (active.free) this.free.emit('move', touch);
  }

  /** Ends a touch. */
  end(id: number, x: number, y: number, millisecondsAgo = 0): void {
    this.move(id, x, y, millisecondsAgo);
    this.finish(id, true);
  }

  cancel(id: number): void {
    this.finish(id, false);
  }

  /**
   * Sends the start of a touch to a node under the finger, and before that to its watchers: the nodes around it that
   * follow touches inside them, such as a list that can be scrolled. The node becomes the touch's keeper unless it
   * passes the touch on.
   */
  private offer(node: Node, active: ActiveTouch): void {
    const { touch, receivers } = active;
    // The node has already received this touch as the watcher of a node inside it.
    if (receivers.includes(node)) {
      active.keeper = node;
      return;
    }

    const watchers = watchersAround(node, receivers);
    for (const watcher of watchers) sendTouch(watcher, 'start', touch);

    // A watcher has claimed the touch, so the node doesn't receive it. For example, a touch that stops a gliding list
    // doesn't press anything in it.
    if (touch.owner) {
      receivers.push(...watchers);
      this.giveToOwner(active);
      return;
    }

    receivers.push(node, ...watchers);
    touch.passed = false;
    sendTouch(node, 'start', touch);
    const keepsTouch = !touch.passed || blocksInput(node);
    if (keepsTouch) active.keeper = node;

    // The node may have claimed the touch, too.
    this.giveToOwner(active);
  }

  /** Ends a touch, either because the finger was lifted or because the touch was canceled. */
  private finish(id: number, isLifted: boolean): void {
    const active = this.active.get(id);
    if (!active) return;

    this.active.delete(id);
    for (const other of this.active.values()) other.touch.isAlone = false;

    const { touch, isFollowed, receivers, free } = active;
    // A thumb that has rested on a button or a tile while another finger acted doesn't press it.
    const hasRested = isFollowed && isResting(active, touch.time);
    const isReleased = isLifted && !hasRested;
    for (const node of receivers) {
      const isReleasedOverNode = isReleased && node.activeInTree && covers(node, touch.point);
      sendTouch(node, isReleasedOverNode ? 'end' : 'cancel', touch);
    }

    if (free) this.free.emit(isReleased ? 'end' : 'cancel', touch);
  }

  /** If a node has claimed the touch, all other nodes lose it. */
  private giveToOwner(active: ActiveTouch): void {
    const { touch, receivers } = active;
    const { owner } = touch;
    if (!owner) return;

    active.keeper = owner;
    active.receivers = [owner];
    for (const node of receivers) {
      if (node !== owner) sendTouch(node, 'cancel', touch);
    }

    if (active.free) this.cancelFree(active);
  }

  private cancelFree(active: ActiveTouch): void {
    active.free = false;
    this.free.emit('cancel', active.touch);
  }
}

export const touches = new Touches();

/** Whether a finger has been in the same place for longer than a tap takes. */
function isResting({ touch: { start, point }, startTime }: ActiveTouch, now: number): boolean {
  const distance = Math.hypot(point.x - start.x, point.y - start.y);
  return now - startTime > LONGEST_TAP && distance < REST_DISTANCE;
}

/** Returns the nodes around this one that watch the touches on it, without those that already receive this touch. */
function watchersAround(node: Node, receivers: Node[]): Node[] {
  const watchers: Node[] = [];
  for (let ancestor = node.parent; ancestor; ancestor = ancestor.parent) {
    const isNewWatcher = receivesInnerTouches(ancestor) && !receivers.includes(ancestor);
    if (isNewWatcher) watchers.push(ancestor);
  }

  return watchers;
}
