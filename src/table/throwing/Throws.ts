import { D } from '../../core/config/D.ts';
import type { Component } from '../../engine/Component.ts';
import { hub } from '../../hub.ts';
import type { View } from '../protocol/seats.ts';
import { THINGS } from './things.ts';
import { FLYING, flightOf, throwThing } from './throwThing.ts';

/** So many things are seen at once at the most; seconds between two. */
const [MOST, BETWEEN] = [20, 0.1];
/** Seconds for which a hit is seen before it counts. */
const SEEN = 2;

/** What players throw at each other: of many things at once they follow each other. */
export class Throws {
  private waiting: [from: View, to: View, goods: number][] = [];
  private isThrowing = false;

  /** `headOf` tells where somebody's picture is, if there is such a place. */
  constructor(
    private readonly form: Component,
    private readonly headOf: (view: View) => readonly [x: number, y: number] | undefined,
  ) {}

  add(from: View, to: View, goods: number): void {
    this.waiting.push([from, to, goods]);
    if (!this.isThrowing) this.next();
  }

  /** What flies already arrives. */
  clear(): void {
    this.waiting = [];
  }

  /** The window is gone, and nothing that it has scheduled comes any more. */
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
