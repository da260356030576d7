import { Component } from '../Component.ts';
import type { Stop } from '../clock.ts';
import { clamp, type Vec2 } from '../math.ts';
import type { Node } from '../Node.ts';
import { named } from '../registry.ts';
import { Signal } from '../Signal.ts';
import { listenTouch } from '../touch/listenTouch.ts';
import type { Touch } from '../touch/Touch.ts';
import { stopTweens, tween } from '../tween.ts';
import { sizeOf } from './UITransform.ts';

/** A finger has to go this far before it scrolls instead of pressing. */
const START = 8;
/** Part of the speed that is left after a second of gliding. */
const GLIDE = 0.1;
const SLOW = 20;
/** How much of a pull beyond the end is followed. */
const RUBBER = 0.4;

const AXES = ['x', 'y'] as const;

/**
 * Moves its content under the finger. The offset is the way scrolled from the left and from the top, so 0 0 shows
 * the beginning. The content hangs in the view, its parent.
 */
@named('ScrollView')
export class ScrollView extends Component {
  readonly scrolled = new Signal();
  content: Node | null = null;
  horizontal = false;
  vertical = true;
  inertia = true;
  bounce = true;
  private readonly at: Vec2 = { x: 0, y: 0 };
  private readonly speed: Vec2 = { x: 0, y: 0 };
  private state: 'still' | 'dragged' | 'gliding' | 'led' = 'still';
  private recent: Vec2 = { x: 0, y: 0 };
  private deaf: Stop = () => {};

  get offset(): Vec2 {
    return { ...this.at };
  }

  get maxOffset(): Vec2 {
    const { content } = this;
    if (!content?.parent) return { x: 0, y: 0 };
    const [inside, view] = [sizeOf(content), sizeOf(content.parent)];
    return { x: Math.max(0, inside.width - view.width), y: Math.max(0, inside.height - view.height) };
  }

  /** Under the finger, gliding or on the way to an offset. */
  get isScrolling(): boolean {
    return this.state !== 'still';
  }

  /** Goes to an offset, at once or in some seconds; beyond the ends it stops there. */
  scrollTo(offset: Vec2, seconds = 0): void {
    stopTweens(this.at);
    const end = this.maxOffset;
    const goal = { x: clamp(offset.x, 0, end.x), y: clamp(offset.y, 0, end.y) };
    if (seconds > 0) this.lead(goal, seconds);
    else {
      this.state = 'still';
      this.place(goal);
    }
  }

  scrollToTop(seconds = 0): void {
    this.scrollTo({ x: this.at.x, y: 0 }, seconds);
  }

  scrollToBottom(seconds = 0): void {
    this.scrollTo({ x: this.at.x, y: this.maxOffset.y }, seconds);
  }

  override onEnable(): void {
    this.place(this.at);
    this.deaf = listenTouch(this.node, {
      watch: true,
      start: () => this.hold(),
      move: (touch) => this.drag(touch),
      end: () => this.release(),
      cancel: () => this.release(),
    });
  }

  override onDisable(): void {
    this.deaf();
    stopTweens(this.at);
    this.state = 'still';
  }

  override lateUpdate(seconds: number): void {
    if (this.state === 'dragged') {
      // A finger that rests before it lets go throws nothing.
      for (const axis of AXES) {
        this.speed[axis] = 0.6 * this.speed[axis] + 0.4 * (this.recent[axis] / Math.max(seconds, 0.001));
        this.recent[axis] = 0;
      }
    } else if (this.state === 'gliding') {
      this.glide(seconds);
    } else if (this.state === 'still') {
      // Content that became shorter comes back into view.
      const end = this.maxOffset;
      if (this.at.x > end.x || this.at.y > end.y)
        this.place({ x: Math.min(this.at.x, end.x), y: Math.min(this.at.y, end.y) });
    }
  }

  private hold(): void {
    stopTweens(this.at);
    if (this.state !== 'still') this.state = 'still';
    this.speed.x = this.speed.y = 0;
  }

  private drag(touch: Touch): void {
    const { start, point, delta } = touch;
    if (this.state !== 'dragged') {
      const [across, along] = [Math.abs(point.x - start.x), Math.abs(point.y - start.y)];
      const mine = this.horizontal && this.vertical ? Math.max(across, along) : this.horizontal ? across : along;
      const other = this.horizontal && this.vertical ? 0 : this.horizontal ? along : across;
      if (touch.owner || mine < START || mine < other || !(this.horizontal || this.vertical)) return;
      touch.claim(this.node);
      this.state = 'dragged';
    }
    const end = this.maxOffset;
    const moved = { x: this.horizontal ? -delta.x : 0, y: this.vertical ? delta.y : 0 };
    for (const axis of AXES) {
      this.recent[axis] += moved[axis];
      const beyond = this.at[axis] < 0 || this.at[axis] > end[axis];
      if (beyond) moved[axis] *= RUBBER;
      moved[axis] += this.at[axis];
      if (!this.bounce) moved[axis] = clamp(moved[axis], 0, end[axis]);
    }
    this.place(moved);
  }

  private release(): void {
    if (this.state !== 'dragged') {
      this.comeBack();
      return;
    }
    this.state = 'gliding';
    if (!this.inertia) this.speed.x = this.speed.y = 0;
  }

  private glide(seconds: number): void {
    const end = this.maxOffset;
    const next = this.offset;
    for (const axis of AXES) {
      next[axis] += this.speed[axis] * seconds;
      const beyond = next[axis] < 0 || next[axis] > end[axis];
      this.speed[axis] *= (beyond ? GLIDE ** 6 : GLIDE) ** seconds;
      if (!this.bounce) next[axis] = clamp(next[axis], 0, end[axis]);
    }
    this.place(next);
    if (Math.hypot(this.speed.x, this.speed.y) > SLOW) return;
    this.state = 'still';
    this.comeBack();
  }

  /** Content pulled beyond an end springs back. */
  private comeBack(): void {
    const end = this.maxOffset;
    const goal = { x: clamp(this.at.x, 0, end.x), y: clamp(this.at.y, 0, end.y) };
    if (goal.x !== this.at.x || goal.y !== this.at.y) this.lead(goal, 0.25);
  }

  private lead(goal: Vec2, seconds: number): void {
    this.state = 'led';
    tween(this.at)
      .to(seconds, goal, { ease: 'cubicOut', step: () => this.place(this.at) })
      .call(() => {
        this.state = 'still';
      })
      .start();
  }

  private place({ x, y }: Vec2): void {
    this.at.x = x;
    this.at.y = y;
    const { content } = this;
    if (!content?.parent) return;
    const view = sizeOf(content.parent).box;
    const { width, height, anchorX, anchorY } = sizeOf(content);
    content.setPosition(view.x + width * anchorX - x, view.y + view.height - height * (1 - anchorY) + y);
    this.scrolled.emit();
  }
}
