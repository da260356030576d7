import { D } from '../../core/config/D.ts';
import type { Component } from '../../engine/Component.ts';
import { hub } from '../../hub.ts';
import type { View } from '../protocol/seats.ts';
import { THINGS } from './things.ts';
import { FLYING, flightOf, throwThing } from './throwThing.ts';

/** Maximum number of items in the air at once, and the time between two of them, in seconds. */
const [MOST, BETWEEN] = [20, 0.1];
/** How long a hit is shown before its effect on the player's charm, in seconds. */
const SEEN = 2;

/** Shows the items that players throw at each other. If there are many at once, they follow one after another. */
export class Throws {
  private waiting: [from: View, to: View, goods: number][] = [];
  private isThrowing = false;

  /** `headOf` returns the position of the portrait at a seat, or undefined if there is no such seat. */
  constructor(
    private readonly form: Component,
    private readonly headOf: (view: View) => readonly [x: number, y: number] | undefined,
  ) {}

  add(from: View, to: View, goods: number): void {
    this.waiting.push([from, to, goods]);
    if (!this.isThrowing) this.next();
  }

  /** Items already in flight still land. */
  clear(): void {
    this.waiting = [];
  }

  /** Called when the window has closed, which cancels everything it had scheduled. */
  stop(): void {
    this.clear();
    this.isThrowing = false;
  }

  private next(): void {
    const inTheAir = this.form.node.children.filter(({ name }) => FLYING.includes(name)).length;
    const next = inTheAir > MOST ? undefined : this.waiting.shift();
    if (next) this.fly(...next);
    this.isThrowing = !!next || this.waiting.length > 0;
    if (this.isThrowing) this.form.scheduleOnce(() => this.next(), BETWEEN);
  }

  private fly(from: View, to: View, goods: number): void {
    const [start, end] = [this.headOf(from), this.headOf(to)];
    const thing = THINGS[goods];
    if (!thing || !start || !end) return;
    const count = D.shopGoods[goods]?.goods_nums || 1;
    throwThing(this.form.node, thing, start, end, count);
    const tell = () => hub.uiManager.getUiFrm('uiGameUserCharm', (form) => form.show(to, goods));
    this.form.scheduleOnce(tell, flightOf(count) + SEEN);
  }
}
