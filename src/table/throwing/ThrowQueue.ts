import { D } from '../../core/config/D.ts';
import type { Component } from '../../engine/Component.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import type { View } from '../protocol/seats.ts';
import { THROWN_PICTURES } from './things.ts';
import { animateThrows, FLYING_NODE_NAMES, flightSeconds } from './throwThing.ts';

/** While more thrown items than this are visible, the next throw waits. */
const MAX_FLYING = 20;
/** Time between two throws, in seconds. */
const THROW_INTERVAL = 0.1;
/** Delay between the hit of a thrown item and its effect on the player's charm, in seconds. */
const HIT_SECONDS = 2;

interface Throw {
  from: View;
  to: View;
  goodsId: number;
}

/** Shows the items that players throw at each other. If there are many at once, they follow one after another. */
export class ThrowQueue {
  private queue: Throw[] = [];
  private isThrowing = false;

  /** `headOf` returns the position of the portrait at a seat, or undefined if there is no such seat. */
  constructor(
    private readonly form: Component,
    private readonly headOf: (view: View) => readonly [x: number, y: number] | undefined,
  ) {}

  add(from: View, to: View, goodsId: number): void {
    this.queue.push({ from, to, goodsId });
    if (!this.isThrowing) this.throwNext();
  }

  /** Drops the throws that are still waiting. Items already in flight still land. */
  clear(): void {
    this.queue = [];
  }

  /** Called when the window with the players has closed, which also cancels the timer for the next throw. */
  stop(): void {
    this.clear();
    this.isThrowing = false;
  }

  /** Starts the next throw, unless too many items are visible, and calls itself again until the queue is empty. */
  private throwNext(): void {
    if (this.queue.length === 0) {
      this.isThrowing = false;
      return;
    }

    const visibleItems = this.form.node.children.filter(({ name }) => FLYING_NODE_NAMES.includes(name));
    const hasRoom = visibleItems.length <= MAX_FLYING;
    if (hasRoom) this.throwItems(this.queue.shift()!);

    // The timer also runs after the last throw, so that a throw that is added right afterwards keeps its distance.
    this.isThrowing = true;
    this.form.scheduleOnce(() => this.throwNext(), THROW_INTERVAL);
  }

  private throwItems({ from, to, goodsId }: Throw): void {
    const start = this.headOf(from);
    const end = this.headOf(to);
    const itemName = THROWN_PICTURES[goodsId];
    if (!itemName || !start || !end) return;

    const count = D.shopGoods[goodsId]?.goods_nums || 1;
    animateThrows(this.form.node, itemName, start, end, count);

    const showCharm = () => showForm('uiGameUserCharm', to, goodsId);
    this.form.scheduleOnce(showCharm, flightSeconds(count) + HIT_SECONDS);
  }
}
