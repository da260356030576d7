import { D } from '../../core/config/D.ts';
import type { Component } from '../../engine/Component.ts';
import { hub } from '../../hub.ts';
import type { View } from '../protocol/seats.ts';
import { THROWN_PICTURES } from './things.ts';
import { animateThrows, FLYING_NODE_NAMES, flightSeconds } from './throwThing.ts';

/**
 * The next throw waits while more items than this are in the air. The second value is the time between two throws, in
 * seconds.
 */
const [MAX_FLYING, THROW_INTERVAL] = [20, 0.1];
/** How long a hit is shown before its effect on the player's charm, in seconds. */
const HIT_TIME = 2;

/** Shows the items that players throw at each other. If there are many at once, they follow one after another. */
export class ThrowQueue {
  private queue: [from: View, to: View, goods: number][] = [];
  private isThrowing = false;

  /** `headOf` returns the position of the portrait at a seat, or undefined if there is no such seat. */
  constructor(
    private readonly form: Component,
    private readonly headOf: (view: View) => readonly [x: number, y: number] | undefined,
  ) {}

  add(from: View, to: View, goods: number): void {
    this.queue.push([from, to, goods]);
    if (!this.isThrowing) this.next();
  }

  /** Drops the throws that are still waiting. Items already in flight still land. */
  clear(): void {
    this.queue = [];
  }

  /** Called when the window has closed, which cancels everything it had scheduled. */
  stop(): void {
    this.clear();
    this.isThrowing = false;
  }

  private next(): void {
    const flyingCount = this.form.node.children.filter(({ name }) => FLYING_NODE_NAMES.includes(name)).length;
    const next = flyingCount > MAX_FLYING ? undefined : this.queue.shift();
    if (next) this.throwItems(...next);
    this.isThrowing = !!next || this.queue.length > 0;
    if (this.isThrowing) this.form.scheduleOnce(() => this.next(), THROW_INTERVAL);
  }

  private throwItems(from: View, to: View, goods: number): void {
    const [start, end] = [this.headOf(from), this.headOf(to)];
    const thing = THROWN_PICTURES[goods];
    if (!thing || !start || !end) return;
    const count = D.shopGoods[goods]?.goods_nums || 1;
    animateThrows(this.form.node, thing, start, end, count);
    const showCharm = () => hub.uiManager.getUiFrm('uiGameUserCharm', (form) => form.show(to, goods));
    this.form.scheduleOnce(showCharm, flightSeconds(count) + HIT_TIME);
  }
}
