import { app } from '../app.ts';
import type { Vec2 } from '../math.ts';
import type { Node } from '../Node.ts';
import { Signal } from '../Signal.ts';
import { covers, hits } from './hits.ts';
import { type TouchEvent, tell, watches } from './listenTouch.ts';
import { Touch } from './Touch.ts';

interface Running {
  touch: Touch;
  /** Who gets it, also when they move to another parent meanwhile. */
  takers: Node[];
}

/**
 * Brings touches from the screen to the nodes. The topmost node that listens takes a touch to its end; those around
 * it that only watch hear of it too, and may claim it. What no node takes goes to `free`: the hand of a 3D table.
 */
class Touches {
  readonly free = new Signal<[event: TouchEvent, touch: Touch]>();
  private readonly running = new Map<number, Running>();

  /** x and y in screen pixels from the upper left. */
  start(id: number, x: number, y: number): void {
    this.cancel(id);
    const touch = new Touch(id, toDesign(x, y));
    const running: Running = { touch, takers: [] };
    this.running.set(id, running);
    for (const node of this.hitsAt(touch.point)) {
      // A second finger on something already pressed is not a second press.
      if (this.isTaken(node, running)) return;
      const watchers = watchersAround(node, running.takers);
      running.takers.push(node, ...watchers);
      touch.passed = false;
      tell(node, 'start', touch);
      const { passed } = touch;
      for (const watcher of watchers) tell(watcher, 'start', touch);
      if (!passed) break;
    }
    if (!running.takers.length) this.free.emit('start', touch);
  }

  move(id: number, x: number, y: number): void {
    const running = this.running.get(id);
    if (!running) return;
    running.touch.moveTo(toDesign(x, y));
    if (!running.takers.length) this.free.emit('move', running.touch);
    for (const node of [...running.takers]) {
      if (!running.takers.includes(node)) continue;
      tell(node, 'move', running.touch);
      this.giveToOwner(running);
    }
  }

  end(id: number, x: number, y: number): void {
    const running = this.running.get(id);
    if (!running) return;
    this.move(id, x, y);
    this.finish(running, (node) => (node.activeInTree && covers(node, running.touch.point) ? 'end' : 'cancel'));
  }

  cancel(id: number): void {
    const running = this.running.get(id);
    if (running) this.finish(running, () => 'cancel');
  }

  private finish({ touch, takers }: Running, eventFor: (node: Node) => TouchEvent): void {
    this.running.delete(touch.id);
    if (!takers.length) this.free.emit(eventFor(app.scene.canvas), touch);
    for (const node of takers) if (node.isValid) tell(node, eventFor(node), touch);
  }

  private giveToOwner(running: Running): void {
    const { owner } = running.touch;
    if (!owner || running.takers.length < 2) return;
    const others = running.takers.filter((node) => node !== owner);
    running.takers = [owner];
    for (const node of others) if (node.isValid) tell(node, 'cancel', running.touch);
  }

  private isTaken(node: Node, besides: Running): boolean {
    for (const running of this.running.values()) if (running !== besides && running.takers.includes(node)) return true;
    return false;
  }

  private *hitsAt(point: Vec2): Generator<Node> {
    if (yield* hits(app.persistent, point)) return;
    yield* hits(app.scene.canvas, point);
  }
}

export const touches = new Touches();

function watchersAround(node: Node, known: Node[]): Node[] {
  const watchers: Node[] = [];
  for (let up = node.parent; up; up = up.parent) if (watches(up) && !known.includes(up)) watchers.push(up);
  return watchers;
}

function toDesign(x: number, y: number): Vec2 {
  const { width, height } = app.screen;
  return { x: (x - width / 2) / app.scale, y: (height / 2 - y) / app.scale };
}
